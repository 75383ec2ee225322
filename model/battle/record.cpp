#include "model/battle/record.h"

#include <algorithm>
#include <limits>

#include "engine/lookUp.h"

std::uint32_t wholePoints(std::int64_t amount) {
    return static_cast<std::uint32_t>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<std::uint32_t>::max()));
}

void BattleRound::addAddBufInfo(std::uint8_t pos, std::uint8_t buffID) {
    // The screen adds before it removes: a buff that ends and comes again in one action would vanish.
    std::erase_if(removeBufInfoAry, [&](const BufInfo& info) { return info.Pos == pos && info.bufId == buffID; });
    addBufInfoAry.push_back({pos, buffID});
}

void BattleRound::addDotInfo(std::uint8_t pos, std::int64_t hurt) {
    if (hurt > 0) dotInfoAry.push_back({pos, wholePoints(hurt)});
}

void BattleRound::addHotInfo(std::uint8_t pos, std::int64_t addHp) { hotInfoAry.push_back({pos, wholePoints(addHp)}); }

void BattleRound::addAngerChange(std::uint8_t pos, int anger) {
    const auto shown = static_cast<std::uint8_t>(std::clamp(anger, 0, 255));
    if (AngerChange* change = engine::lookUp(angerChangeAry, pos, &AngerChange::Pos))
        change->CurAnger = shown;
    else
        angerChangeAry.push_back({pos, shown});
}

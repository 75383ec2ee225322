#include "model/battle/record.h"

#include <algorithm>
#include <limits>

#include "engine/lookUp.h"
#include "model/enumerations.h"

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

void applyAction(BattleData& record, const BattleRound& action) {
    auto& fighters = record.mobilesInfoAry;
    const auto join = [&](const auto& newcomers) {
        for (const auto& newcomer : newcomers)
            if (newcomer && newcomer->Pos < fighters.size()) fighters[newcomer->Pos] = newcomer;
    };
    // Whoever has fallen stays down.
    const auto change = [&](std::size_t pos, std::int64_t hp) {
        Mobile* const fighter = pos < fighters.size() ? fighters[pos].get() : nullptr;
        if (fighter && fighter->CurHP > 0)
            fighter->CurHP = std::clamp<std::int64_t>(fighter->CurHP + hp, 0, fighter->HP);
    };

    join(action.juQingPartnerAry);
    for (const DotInfo& dot : action.dotInfoAry) change(dot.Pos, -std::int64_t{dot.hurt});
    for (const HealInfo& hot : action.hotInfoAry) change(hot.Pos, hot.addHp);
    const Mobile* const actor = action.attackPos < fighters.size() ? fighters[action.attackPos].get() : nullptr;
    const int sign = actor && actor->ZhiYe == ZhiYe::NaiMa ? 1 : -1;
    for (const BeAttackInfo& hit : action.beAttackInfoAry) {
        if (sign > 0 || !(hit.stateValue & HitState::dodged)) change(hit.Pos, sign * std::int64_t{hit.hurt});
        change(action.attackPos, -std::int64_t{hit.blockValue});
    }
    for (const HealInfo& help : action.assistInfoAry) change(help.Pos, help.addHp);
    for (const AngerChange& anger : action.angerChangeAry)
        if (anger.Pos < fighters.size() && fighters[anger.Pos]) fighters[anger.Pos]->CurAnger = anger.CurAnger;
    join(action.helpPartnerAry);
}

#include "model/battle/record.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/lookUp.h"
#include "model/battle/fight.h"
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
    // Whoever has fallen stays down. Answers whether he lives.
    const auto change = [&](std::size_t pos, std::int64_t hp, bool evenFallen = false, std::int64_t least = 0) {
        Mobile* const fighter = pos < fighters.size() ? fighters[pos].get() : nullptr;
        if (fighter && (fighter->CurHP > 0 || evenFallen))
            fighter->CurHP = std::clamp<std::int64_t>(fighter->CurHP + hp, least, fighter->HP);
        return fighter && fighter->CurHP > 0;
    };

    join(action.juQingPartnerAry);
    const bool acts = change(action.attackPos, 0);
    for (const DotInfo& dot : action.dotInfoAry) change(dot.Pos, -std::int64_t{dot.hurt});
    // The list doesn't tell when a heal came. The actor's side gets it once he has struck, he himself even if that has
    // cost him his life. The other side gets the last breath of who falls; a buff may have made the blows harder only
    // after that, so that one which seems to be too much wasn't.
    const auto heal = [&](bool actorsSide) {
        for (const HealInfo& hot : action.hotInfoAry)
            if ((isLeft(hot.Pos) == isLeft(action.attackPos)) == actorsSide)
                change(hot.Pos, hot.addHp, !actorsSide || (acts && hot.Pos == action.attackPos));
    };
    const bool heals = acts && fighters[action.attackPos]->ZhiYe == ZhiYe::NaiMa;
    bool anyFell = false;
    for (const BeAttackInfo& hit : action.beAttackInfoAry) {
        const std::int64_t hurt = !heals && (hit.stateValue & HitState::dodged) ? 0 : hit.hurt;
        const bool lives = change(hit.Pos, heals ? hurt : -hurt, false, -hurt);
        change(action.attackPos, -std::int64_t{hit.blockValue});
        if (!lives && !std::exchange(anyFell, true)) heal(false);
    }
    if (!anyFell) heal(false);
    heal(true);
    for (const HealInfo& help : action.assistInfoAry) change(help.Pos, help.addHp);
    for (const AngerChange& anger : action.angerChangeAry)
        if (anger.Pos < fighters.size() && fighters[anger.Pos]) fighters[anger.Pos]->CurAnger = anger.CurAnger;
    join(action.helpPartnerAry);
}

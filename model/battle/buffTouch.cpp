/*
 * Carries out what a buff does to fighters and to the action's record. Changes of life, anger and
 * buffs go to the fight first and are then told in the record, so that both stay in step.
 * setAnger() and give() also work before the first action, when there is no record to write to.
 */
#include "model/battle/buffTouch.h"

#include <algorithm>

#include "engine/lookUp.h"

Fight::Fighters BuffTouch::allFriends() const {
    Fight::Fighters found;
    const std::size_t first = isLeft(carrier.Pos) ? 1 : 7;
    for (std::size_t pos = first; pos < first + 6; ++pos)
        if (BattleMobilerData* fighter = fight.fighterAt(pos)) found.push_back(fighter);
    return found;
}

// The pointers lead into the action's own list and hold only until another hit is added to it, as
// strikeAgain() does.
std::vector<BeAttackInfo*> BuffTouch::hits() const {
    std::vector<BeAttackInfo*> found;
    if (actor().ZhiYe == ZhiYe::NaiMa) return found;
    for (BeAttackInfo& hit : action->beAttackInfoAry)
        if (fighterOf(hit).CurHP > 0) found.push_back(&hit);
    return found;
}

std::int64_t BuffTouch::total() const {
    std::int64_t sum = 0;
    for (const BeAttackInfo& hit : action->beAttackInfoAry) sum += hit.hurt;
    return sum;
}

void BuffTouch::strikeHarder(BeAttackInfo& hit, std::int64_t more) const {
    fight.BeInjured(fighterOf(hit), more);
    hit.hurt = wholePoints(hit.hurt + more);
}

void BuffTouch::hurt(BattleMobilerData& fighter, std::int64_t amount) const {
    fight.BeInjured(fighter, amount);
    action->addDotInfo(fighter.Pos, amount);
}

void BuffTouch::heal(BattleMobilerData& fighter, std::int64_t amount, bool isSeen) const {
    // The outer max keeps life above the full: with HP 100, CurHP 120 and 30 to heal, he stays at
    // 120.
    fighter.CurHP = std::max(fighter.CurHP, std::min<std::int64_t>(fighter.CurHP + amount, fighter.HP));
    if (isSeen || fight.isToldLater_) action->addHotInfo(fighter.Pos, amount);
}

void BuffTouch::setAnger(int anger) const {
    carrier.StartCastValue = anger;
    if (action) action->addAngerChange(carrier.Pos, anger);
}

void BuffTouch::give(BattleMobilerData& fighter, BuffType::Value type, int rounds) const {
    fight.giveBuff(fighter, {type, rounds}, action, 0);
}

void BuffTouch::cleanse(BuffType::Value type) const {
    const BattleBuff* held = engine::lookUp(carrier.BuffTable, type);
    if (!held) return;
    // Read before the erase, which destroys what held points to.
    const bool shown = held->followsShownBuff;
    carrier.BuffTable.erase(type);

    // What came in this action never shows.
    const auto isIt = [&](const BufInfo& info) { return info.Pos == carrier.Pos && info.bufId == type; };
    const bool isNew = std::erase_if(action->addBufInfoAry, isIt) > 0;
    // If the new buff replaced one that the screen still shows, the removal must be told all the
    // same.
    if (!isNew || shown) action->addRemoveBufInfo(carrier.Pos, type);
}

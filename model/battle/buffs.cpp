/*
 * Keeps each fighter's table of buffs: adds them, lets them act at the stages of an action, counts
 * them down and clears them at death. Skills and talents come through giveBuff(), which stores the
 * buff with AddBuff() and tells the record. checkBuff() then looks up the rule of each kind and
 * runs its touch when the stage fits. Arrival numbers tell old buffs from new ones, within a pass
 * and within an action.
 */
#include <algorithm>

#include "engine/lookUp.h"
#include "model/battle/buffTouch.h"

// A buff replaces one of its kind. Nothing that it did is undone when it goes.
BattleBuff* Fight::AddBuff(BattleMobilerData& carrier, BattleBuff buff, BattleRound* action) {
    // arrivalsBeforeAction_ is the count when the action began: if it is 5, a buff with number 3
    // is already on the screen and one with number 6 isn't. The mark is handed on through several
    // replacements in one action.
    if (const BattleBuff* before = engine::lookUp(carrier.BuffTable, buff.BuffType)) {
        buff.followsShownBuff = before->followsShownBuff || before->arrival <= arrivalsBeforeAction_;
        carrier.BuffTable.erase(buff.BuffType);
    }
    const BuffRule* rule = buffRule(buff.BuffType);
    if (!rule) return nullptr;
    buff.arrival = ++buffArrivals_;
    // install works on the local copy, so what it changes there is stored below. If it refuses,
    // the buff that was replaced is gone all the same.
    if (BuffTouch touch{*this, carrier, buff, action}; rule->install && !rule->install(touch)) return nullptr;
    return &(carrier.BuffTable[buff.BuffType] = buff);
}

void Fight::giveBuff(BattleMobilerData& carrier, const BattleBuff& buff, BattleRound* action, std::int64_t damage) {
    // DotHurt is set only after install: 250 damage at a modulus of 30 gives 75.
    if (BattleBuff* kept = AddBuff(carrier, buff, action)) kept->DotHurt = damage * kept->BufferModulus / 100;
    if (action) action->addAddBufInfo(carrier.Pos, buff.BuffType);
}

// Lets a fighter's buffs act at a stage of the action, and counts down those of the actor at its end.
Fight::BuffEffects Fight::checkBuff(BattleMobilerData& carrier, BuffTouchStage::Value stage, BattleRound& action) {
    BuffEffects effects;
    const bool lived = carrier.CurHP > 0;
    const std::uint32_t newest = buffArrivals_;
    std::uint8_t type = 0;
    // Touches may add buffs and take others away.
    for (auto next = carrier.BuffTable.begin(); next != carrier.BuffTable.end();
         next = carrier.BuffTable.upper_bound(type)) {
        type = next->first;
        BattleBuff& buff = next->second;
        // Buffs that arrive during this pass don't act in it and lose no round.
        if (buff.arrival > newest) continue;
        if (stage == BuffTouchStage::AfterAttack) --buff.RemainRounds;
        const BuffRule& rule = *buffRule(type);
        // At the end of the last round the count has just fallen to 0, yet the buff still acts
        // once before it is removed.
        if (rule.stage == stage && rule.touch && (buff.RemainRounds != 0 || stage == BuffTouchStage::AfterAttack)) {
            BuffTouch touch{*this, carrier, buff, &action};
            rule.touch(touch);
            effects.set(touch.answer);
        }
        if (buff.RemainRounds == 0) {
            action.addRemoveBufInfo(carrier.Pos, type);
            carrier.BuffTable.erase(type);
        }
        if (lived && carrier.CurHP <= 0) break;
    }
    // Dead() clears the table, so it must wait until the loop is over.
    if (lived && carrier.CurHP <= 0) Dead(carrier, action);
    return effects;
}

void Fight::Dead(BattleMobilerData& fighter, BattleRound& action) {
    // His life is already 0, so lived is false in this pass and Dead() can't call itself again.
    checkBuff(fighter, BuffTouchStage::Dead, action);
    fighter.BuffTable.clear();
}

// Those of a skill for the actor's own side. Each target's own comes with the hit.
void Fight::giveSkillBuffs(const Turn& turn, BuffTouchStage::Value stage) {
    if (!turn.skill || !turn.skill->buffID || turn.skill->buffJieDian != stage) return;
    const bool left = isLeft(turn.attacker.Pos);
    Fighters receivers;
    switch (turn.skill->buffTarget) {
        case SkillBuffTarget::Actor:
            receivers = {&turn.attacker};
            break;
        case SkillBuffTarget::MostWounded:
            if (BattleMobilerData* wounded = mostWounded(left)) receivers = {wounded};
            break;
        case SkillBuffTarget::Friends:
            receivers = living(left);
            if (receivers.size() > turn.skill->buffNumber)
                receivers = randomBeAttackerPos(std::move(receivers), turn.skill->buffNumber);
            break;
    }
    if (!receivers.empty()) checkBuffProbability(*turn.skill, receivers, turn.action, 0);
}

// One roll for all.
void Fight::checkBuffProbability(const SkillRow& skill, const Fighters& fighters, BattleRound& action,
                                 std::int64_t damage) {
    // Without a buff nothing is drawn. At a buffgailv of 30, a draw of 30 still passes and 31
    // doesn't.
    if (!skill.buffID || draw(100) > skill.buffgailv) return;
    const BattleBuff buff{skill.buffID, skill.buffHuiHe, skill.buffXishuValue, skill.buffXishuValue2};
    for (BattleMobilerData* fighter : fighters) giveBuff(*fighter, buff, &action, damage);
}

void Fight::checkTianFuBuffProbability(const BattleMobilerData& owner, BattleMobilerData& receiver,
                                       TianFuTouchType::Value trigger, BattleRound* action, std::int64_t damage) {
    constexpr int actsInBattle = 2, wholeBattle = 255;
    for (const TianFuRow* talent : owner.tianfu) {
        // The trigger is tested before the draw, so talents that wait for another one don't use up
        // a draw.
        if (talent->type != actsInBattle || talent->atktime != trigger || draw(100) >= talent->buffgailv) continue;
        // At one action a round and the default 30 rounds, 255 never counts down to 0.
        const int rounds = talent->huihe ? talent->huihe : wholeBattle;
        giveBuff(receiver, {talent->buffid, rounds, talent->buffxishu, talent->buffxishu2}, action, damage);
    }
}

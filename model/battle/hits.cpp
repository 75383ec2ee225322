/*
 * Works out what an action does to its targets, one after another. For each, the buffs that
 * precede a hit act first, then the strike or heal, then the attacker's talents, and the hit is
 * recorded before the buffs that answer it. Amounts stay in a fine unit until cut() turns them
 * into whole points, and only those touch a fighter's life.
 */
#include <algorithm>

#include "model/battle/fight.h"

namespace {

// Amounts are reckoned in hundred-thousandths of a point, exactly, and cut to whole points at the end.
constexpr std::int64_t point = 100'000;
// Fine enough that the tenths, hundredths and halves taken below all divide without remainder.
constexpr std::int64_t percent = point / 100, tenth = point / 10;

std::uint32_t cut(std::int64_t amount) { return wholePoints(amount / point); }

}  // namespace

void Fight::CacleHurt(const Turn& turn, const Fighters& targets) {
    BattleMobilerData& attacker = turn.attacker;
    BattleRound& action = turn.action;
    const bool heals = attacker.ZhiYe == ZhiYe::NaiMa;

    // Once per action, whatever the number of targets. From 0, two actions without his own skill
    // lead to 4, and the third uses it.
    attacker.StartCastValue = turn.skill && !turn.IsFaBaoSkill ? 0 : attacker.StartCastValue + 2;
    action.addAngerChange(attacker.Pos, attacker.StartCastValue);

    std::int64_t healing = attacker.Attack * point;
    // Drawn once, so each target is offered the same amount, while strike() draws anew for each.
    if (heals && turn.skill)
        healing = attacker.Attack * percent * random_.between(turn.skill->xiShu, turn.skill->xiShu2);

    for (BattleMobilerData* target : targets) {
        BeAttackInfo hit{target->Pos};
        const BuffEffects effects = checkBuff(*target, BuffTouchStage::BeAttack, action);
        if (heals)
            heal(attacker, healing, *target, hit);
        else if (!effects[BuffEffect::ImmunityPAtk])
            strike(turn, *target, hit);

        const auto talents = [&](TianFuTouchType::Value trigger) {
            checkTianFuBuffProbability(attacker, *target, trigger, &action, hit.hurt);
        };
        if (turn.skill && turn.skill->buffTarget == SkillBuffTarget::EachHit) talents(TianFuTouchType::SkillAttack);
        if (turn.skill) talents(TianFuTouchType::NormalAttack);
        talents(TianFuTouchType::AllAttack);

        // hitOnCarrier() reads the last entry, so the hit must be in the list before the target's
        // buffs act. They change that copy, not hit.
        action.beAttackInfoAry.push_back(hit);
        checkBuff(*target, heals ? BuffTouchStage::AfterBeHealed : BuffTouchStage::AfterBeAttack, action);
        // If the buffs above have killed him, Dead() has already cleared his table, and this
        // second call finds nothing to do.
        if (target->CurHP <= 0) Dead(*target, action);
    }
}

void Fight::strike(const Turn& turn, BattleMobilerData& target, BeAttackInfo& hit) {
    BattleMobilerData& attacker = turn.attacker;
    if (!lands(attacker, target)) {
        hit.stateValue = HitState::dodged;
        return;
    }
    const std::int64_t luck = draw(4);  // tenths of the attack that get through any defence
    std::int64_t attack = attacker.Attack * point;
    if (turn.skill) attack = attacker.Attack * percent * random_.between(turn.skill->xiShu, turn.skill->xiShu2);
    std::int64_t amount = attack - target.Defense * point;
    // An attack of 300 against Defense 280 leaves 20, but with a luck of 3 at least 90 gets
    // through.
    std::int64_t least = attack / 10 * luck;
    if (turn.beAttackerOfFaBao) {
        // Hits of the player count 6 percent each, from the eleventh on 4.
        const std::int64_t hits = turn.faBaoHurtRate;
        // Twelve hits give 60 + 8 = 68 percent.
        amount = amount / 100 * (6 * std::min<std::int64_t>(hits, 10) + 4 * std::max<std::int64_t>(hits - 10, 0));
        least = least / 100 * (hits <= 10 ? 6 : 4);
    }
    amount = blockedOrCritical(attacker, target, std::max(amount, least), hit.stateValue);
    if (hit.stateValue == HitState::blocked) {
        // The attacker suffers half of what the target's blow would leave, or luck tenths of the
        // target's attack if that is more: Attack 100 against Defense 40 gives 30, above the 20 of
        // a luck of 2.
        const std::int64_t counter = (target.Attack - attacker.Defense) * point / 2;
        hit.blockValue = cut(std::max(counter, target.Attack * tenth * luck));
        BeInjured(attacker, hit.blockValue);
    }
    hit.hurt = cut(amount);
    BeInjured(target, hit.hurt);
    if (turn.skill && turn.skill->buffTarget == SkillBuffTarget::EachHit)
        checkBuffProbability(*turn.skill, {&target}, turn.action, hit.hurt);
}

// One more hit, which nobody answers and which doesn't count for the damage of the wave.
void Fight::strikeAgain(const BattleMobilerData& attacker, BattleMobilerData& target, BattleRound& action) {
    BeAttackInfo hit{target.Pos, HitState::dodged};
    if (lands(attacker, target)) {
        hit.stateValue = 0;
        const std::int64_t least = attacker.Attack * tenth * draw(4);
        const std::int64_t amount = std::max((attacker.Attack - target.Defense) * point, least);
        hit.hurt = cut(blockedOrCritical(attacker, target, amount, hit.stateValue));
        target.CurHP = std::max<std::int64_t>(target.CurHP - hit.hurt, 0);
    }
    // This becomes the last entry, so hitOnCarrier() means this hit from now on.
    action.beAttackInfoAry.push_back(hit);
}

bool Fight::lands(const BattleMobilerData& attacker, const BattleMobilerData& target) {
    // Hit 9500 against Dodge 500 lands on draws below 9000.
    return draw(10'000) < attacker.Hit - target.Dodge;
}

std::int64_t Fight::blockedOrCritical(const BattleMobilerData& attacker, const BattleMobilerData& target,
                                      std::int64_t amount, std::uint8_t& state) {
    // Block comes first, and a blocked hit doesn't draw for a critical one.
    if (draw(10'000) < target.Block) {
        state = HitState::blocked;
        return amount / 2;
    }
    if (draw(10'000) < attacker.Critical) {
        state = HitState::critical;
        return amount * 3 / 2;
    }
    return amount;
}

void Fight::heal(const BattleMobilerData& healer, std::int64_t amount, BattleMobilerData& target, BeAttackInfo& hit) {
    if (draw(10'000) < healer.Critical) {
        hit.stateValue = HitState::critical;
        amount = amount * 3 / 2;
    }
    // Some buffs leave somebody above his full life.
    const std::int64_t missing = std::max<std::int64_t>(target.HP - target.CurHP, 0);
    // At 950 of 1000 life, a heal of 80 is recorded as 50.
    hit.hurt = cut(std::min(amount, missing * point));
    target.CurHP += hit.hurt;
}

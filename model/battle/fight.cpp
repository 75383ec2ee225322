/*
 * Runs a battle from its line-up to its result and writes each step into record_. The constructor
 * places and prepares the fighters and opens the first round; toEnd() then calls getAttacker(),
 * Battle() and CreateNewRound() until battleResult is set, after which these three do nothing
 * more. Battle() fixes the skill, lets buffs act, picks targets, deals the hits and last checks
 * who is left. Draws come from random_, so one that is added, dropped or moved changes the rest of
 * the fight.
 */
#include "model/battle/fight.h"

#include <algorithm>
#include <cmath>

#include "engine/lookUp.h"
#include "model/partnerValues.h"

// A monster with HP 10000 and Attack 100 rates the root of 1000000, which is 1000, times 1.2:
// 1200. The product is taken in double because it can pass 32 bits.
static std::uint32_t powerOf(const BattleMobilerData& fighter) {
    // Most strike hard and soon fall. Rated like partners, they would scare off those who nearly beat them.
    if (fighter.MobileType == MobileType::Monster)
        return static_cast<std::uint32_t>(std::sqrt(static_cast<double>(fighter.HP) * fighter.Attack) * 1.2);
    const auto rating = [](int value) { return static_cast<std::uint16_t>(value); };
    return combatPower({fighter.HP, static_cast<std::uint32_t>(fighter.Attack),
                        static_cast<std::uint32_t>(fighter.Defense), rating(fighter.Hit), rating(fighter.Dodge),
                        rating(fighter.Critical), rating(fighter.Block)});
}

Fight::Fight(const std::vector<Fighter>& fighters, engine::Random& random, int roundLimit, Fighter assistant)
    : random_(random), roundLimit_(roundLimit), assistant_(std::move(assistant)) {
    // Fighters without a valid place are left out, and of two with the same place the later one
    // stays.
    for (const Fighter& fighter : fighters)
        if (fighter->Pos >= 1 && fighter->Pos < record_.mobilesInfoAry.size())
            record_.mobilesInfoAry[fighter->Pos] = fighter;
    for (std::size_t pos = 1; pos < record_.mobilesInfoAry.size(); ++pos)
        if (BattleMobilerData* fighter = fighterAt(pos)) {
            (isLeft(pos) ? record_.leftBattlePower : record_.rightBattlePower) += powerOf(*fighter);
            prepare(*fighter);
        }
    // Monsters are few, and strike with their whole strength until the last: who loses to them was the weaker one.
    const Fighters foes = living(false);
    // Three monsters with a power of 900 together get 600 more, 1500 in all; a single one with 900
    // gets 1800 more.
    if (!foes.empty() && foes.front()->MobileType == MobileType::Monster)
        record_.rightBattlePower += 2 * record_.rightBattlePower / static_cast<std::uint32_t>(foes.size());
    CreateNewRound();
    checkEnd(!living(true).empty());
}

void Fight::prepare(BattleMobilerData& fighter) {
    fighter.CurHP = fighter.HP;
    checkTianFuBuffProbability(fighter, fighter, TianFuTouchType::StartBattle, nullptr, 0);
    // Talents may have changed StartCastValue, and without an action setAnger() records nothing,
    // so the shown value is copied last, capped to its 8 bits.
    fighter.CurAnger = static_cast<std::uint8_t>(std::min(fighter.StartCastValue, 255));
}

// pos must lie within the array; an empty place gives nullptr.
BattleMobilerData* Fight::fighterAt(std::size_t pos) const {
    // Only the constructor and the assistant's entry put fighters there.
    return static_cast<BattleMobilerData*>(record_.mobilesInfoAry[pos].get());
}

Fight::Fighters Fight::living(bool left) const {
    Fighters found;
    for (std::size_t pos = left ? 1 : 7; pos <= (left ? 6 : 12); ++pos)
        if (BattleMobilerData* fighter = fighterAt(pos); fighter && fighter->CurHP > 0) found.push_back(fighter);
    return found;
}

void Fight::CreateNewRound() {
    if (record_.battleResult) return;
    // roundIndex_ counts the rounds opened: with a limit of 30, the thirty-first call ends the
    // fight.
    if (roundIndex_ == roundLimit_) {
        record_.battleResult = BattleResult::Lose;
        return;
    }
    ++roundIndex_;
    lastAttackPos_ = leftAttackPos_ = 0;
    rightAttackPos_ = 6;
    record_.battleRoundAry.emplace_back();
}

BattleMobilerData* Fight::getAttacker() {
    if (record_.battleResult) return nullptr;
    const bool leftsTurn = lastAttackPos_ == 0 || lastAttackPos_ > 6;
    // If the side whose turn it is has nobody left for this round, the other goes on: places 1 and
    // 2 against 7, 8 and 9 act as 1, 7, 2, 8, 9. The search only moves forward, so whoever returns
    // to life behind it waits for the next round.
    for (const bool left : {leftsTurn, !leftsTurn}) {
        std::uint8_t& last = left ? leftAttackPos_ : rightAttackPos_;
        for (std::uint8_t pos = last + 1; pos <= (left ? 6 : 12); ++pos)
            if (BattleMobilerData* fighter = fighterAt(pos); fighter && fighter->CurHP > 0) {
                lastAttackPos_ = last = pos;
                return fighter;
            }
    }
    return nullptr;
}

std::uint16_t Fight::CheckFaBao(const BattleMobilerData& attacker) {
    // With enough anger Battle() takes his own skill and ignores any treasure.
    if (attacker.StartCastValue >= angerForSkill || attacker.ZhiYe == ZhiYe::NaiMa) return 0;
    if (attacker.CheckHadBuff(BuffType::Dizzy)) return 0;  // the player would swipe for nothing
    for (const auto& [itemID, skill] : attacker.FaBaoSkills)
        if (draw(100) <= skill->gailv) return itemID;
    return 0;
}

void Fight::Battle(BattleMobilerData& attacker, std::uint16_t faBaoID, std::uint8_t targetPos, int hits) {
    if (record_.battleResult) return;
    BattleRound& action = record_.battleRoundAry.back().emplace_back();
    action.attackPos = attacker.Pos;
    // Must be set before the first buff acts, since later arrivals count as new in this action.
    arrivalsBeforeAction_ = buffArrivals_;

    Turn turn{attacker, action};
    // Chosen before the buffs act, so anger that they give or take now doesn't turn this action
    // into a skill.
    if (attacker.StartCastValue >= angerForSkill) {
        turn.skill = attacker.Skill;
    } else if (const auto* skill = engine::lookUp(attacker.FaBaoSkills, faBaoID)) {
        turn.skill = *skill;
        turn.IsFaBaoSkill = true;
    }

    const BuffEffects effects = checkBuff(attacker, BuffTouchStage::BeforeAttack, action);
    // Holds for the whole action: an attacker who falls to a counter below still counts as having
    // acted.
    const bool acts = attacker.CurHP > 0 && !effects[BuffEffect::SkipRound];
    if (effects[BuffEffect::OnlyNormalAtk] && !turn.IsFaBaoSkill) turn.skill = nullptr;
    if (turn.skill) action.skillId = turn.skill->skillId;
    if (acts) {
        if (turn.IsFaBaoSkill && targetPos > 0 && targetPos < record_.mobilesInfoAry.size()) {
            BattleMobilerData* target = fighterAt(targetPos);
            if (target && target->CurHP > 0) turn.beAttackerOfFaBao = target;
            turn.faBaoHurtRate = hits;
        }
        giveSkillBuffs(turn, BuffTouchStage::BeforeAttack);
        const Fighters targets = selectBeAttackerForRound(turn);
        if (!targets.empty()) CacleHurt(turn, targets);
    }
    // Also for one who had to skip, so that his buffs count down.
    checkBuff(attacker, BuffTouchStage::AfterAttack, action);
    if (acts) {
        if (turn.skill && !turn.IsFaBaoSkill) checkBuff(attacker, BuffTouchStage::SkillAttack, action);
        giveSkillBuffs(turn, BuffTouchStage::AfterAttack);
    }

    // The assistant comes too late for a side that has just lost its last.
    const bool leftLives = !living(true).empty();
    if (acts) letAssistantIn(action);
    checkEnd(leftLives);
}

void Fight::letAssistantIn(BattleRound& action) {
    if (!assistant_) return;
    // The highest place with a fallen fighter is taken; places that were empty from the start are
    // passed over.
    for (std::uint8_t pos = 6; pos >= 1; --pos) {
        const BattleMobilerData* fighter = fighterAt(pos);
        if (!fighter || fighter->CurHP > 0) continue;
        assistant_->Pos = pos;
        prepare(*assistant_);
        record_.replaced = std::exchange(record_.mobilesInfoAry[pos], assistant_);
        // Moved only after the copy above. assistant_ is then empty, so nobody comes a second
        // time.
        action.helpPartnerAry.push_back(std::move(assistant_));
        return;
    }
}

// The left side is asked first: if both sides have fallen, the left has lost.
void Fight::checkEnd(bool leftLives) {
    if (!leftLives)
        record_.battleResult = BattleResult::Lose;
    else if (living(false).empty())
        record_.battleResult = BattleResult::Win;
}

void Fight::BeInjured(BattleMobilerData& fighter, std::int64_t amount) {
    fighter.CurHP = std::max<std::int64_t>(fighter.CurHP - amount, 0);
    // Also the part that was more than he had left.
    if (!isLeft(fighter.Pos)) record_.totalHurtValueOfSelf += static_cast<std::uint64_t>(amount);
}

const BattleData& Fight::toEnd() {
    isToldLater_ = true;
    while (!record_.battleResult) {
        // Each fighter returned has used up his turn, so every round runs out and the round limit
        // ends the fight at the latest.
        if (BattleMobilerData* attacker = getAttacker())
            Battle(*attacker, CheckFaBao(*attacker));
        else
            CreateNewRound();
    }
    return record_;
}

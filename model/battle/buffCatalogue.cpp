/*
 * Holds one table of rules that says at which stage of a fight a kind of buff acts and by which
 * function. The functions get a BuffTouch with the buff, its carrier and the current action, and
 * change fighters and recorded hits through it. Rules with a fourth entry act when the buff
 * arrives and have no function for the stage. Conditions, classes and fields are template
 * arguments, so that one function serves several rules and still fits a plain function pointer.
 * buffRule finds a rule by its type, which ties the table to the order of the types.
 */
#include <algorithm>

#include "model/battle/buffTouch.h"

namespace {

using Touch = void (*)(BuffTouch&);

// Only records the answer; skipping the round or ignoring the hit is up to whoever runs the touch.
template <BuffEffect::Value Answer>
void answer(BuffTouch& touch) {
    touch.answer = Answer;
}

// What happens at the first touch only.
template <Touch Then>
void once(BuffTouch& touch) {
    // The flag is set before Then runs and stays with the buff, so later touches do nothing. The
    // rules with raise depend on it: they act before an attack and change the fighter's own value,
    // which would otherwise grow each turn. With a share of a tenth, 1000 would become 1100, then
    // 1210.
    if (!std::exchange(touch.buff.isTouchEffect, true)) Then(touch);
}

// ---- Conditions. Life is that before the hit.

struct Duel {
    // Life of the buff's carrier, whether he strikes or is struck. The opponent is the target in
    // the first case and the actor in the second.
    std::int64_t life;
    const BattleMobilerData& opponent;
    std::int64_t opponentLife;
};
using Condition = bool (*)(const Duel&);

bool always(const Duel&) { return true; }
// Both comparisons are strict: at equal life neither this nor againstStronger holds.
bool againstWeaker(const Duel& duel) { return duel.opponentLife < duel.life; }
bool againstStronger(const Duel& duel) { return duel.opponentLife > duel.life; }
bool againstBurning(const Duel& duel) { return duel.opponent.CheckHadBuff(BuffType::Burning); }
template <ZhiYe::Value Class>
bool against(const Duel& duel) {
    return duel.opponent.ZhiYe == Class;
}

// ---- Attacks

template <Condition When>
void strikeHarder(BuffTouch& touch) {
    for (BeAttackInfo* hit : touch.hits()) {
        const BattleMobilerData& target = touch.fighterOf(*hit);
        // The hurt is already off the target's CurHP and is added back for the comparison. A
        // target left with 300 after a hit of 200 counts as 500, so he is stronger than a carrier
        // with 400.
        if (When({touch.carrier.CurHP, target, target.CurHP + hit->hurt}))
            touch.strikeHarder(*hit, touch.share(hit->hurt));
    }
}

void strikeHarderIfWounded(BuffTouch& touch) {
    const std::int64_t life = touch.carrier.HP;
    // BufferModulus is the percentage of full life that must be lost. With 50 and a full life of
    // 1000, the carrier strikes harder from 500 downwards. Multiplying instead of dividing avoids
    // rounding.
    if ((life - touch.carrier.CurHP) * 100 >= touch.buff.BufferModulus * life) strikeHarder<always>(touch);
}

void makeCritical(BuffTouch& touch) {
    for (BeAttackInfo* hit : touch.hits()) {
        // A hit that already has a state keeps it and gets no extra hurt.
        if (hit->stateValue != 0) continue;
        hit->stateValue = HitState::critical;
        // Half of the hurt comes on top: a hit of 100 gets 50 more, one of 101 also 50.
        touch.strikeHarder(*hit, hit->hurt / 2);
    }
}

void strikeAgain(BuffTouch& touch) {
    Fight::Fighters targets;
    // The targets are gathered before the first new blow, so that this loop doesn't depend on the
    // list of hits while more blows are dealt.
    for (const BeAttackInfo* hit : touch.hits()) targets.push_back(&touch.fighterOf(*hit));
    for (BattleMobilerData* target : targets) touch.strikeAgain(*target);
}

void setTargetsOnFire(BuffTouch& touch) {
    for (const BeAttackInfo* hit : touch.hits())
        if (touch.chance() <= touch.buff.BufferModulus) touch.give(touch.fighterOf(*hit), BuffType::Burning, 2);
}

void setActorOnFire(BuffTouch& touch) {
    // Here the one who struck burns, not a target: the rule runs after the carrier has been
    // attacked.
    if (touch.chance() <= touch.buff.BufferModulus) touch.give(touch.actor(), BuffType::Burning, 2);
}

// ---- Defence

void takeBack(BuffTouch& touch) {
    BeAttackInfo& hit = touch.hitOnCarrier();
    // Never more than the hit itself: hurt is unsigned and would wrap around below zero. From a
    // hit of 100, a share of 30 leaves 70 and gives the carrier 30 life back; a share of 120
    // counts as 100.
    const std::uint32_t back = std::min(wholePoints(touch.share(hit.hurt)), hit.hurt);
    touch.carrier.CurHP += back;
    hit.hurt -= back;
}

template <Condition When>
void softenHit(BuffTouch& touch) {
    const BattleMobilerData& actor = touch.actor();
    const std::int64_t life = touch.carrier.CurHP + touch.hitOnCarrier().hurt;
    // A carrier who has fallen gets nothing back, or softening the hit could raise him again. His
    // life before the hit is compared with what the actor has now.
    if (touch.carrier.CurHP > 0 && When({life, actor, actor.CurHP})) takeBack(touch);
}

template <BuffType::Value... Types>
void cleanse(BuffTouch& touch) {
    (touch.cleanse(Types), ...);
}

void maybeWakeUp(BuffTouch& touch) {
    if (touch.carrier.CheckHadBuff(BuffType::Dizzy) && touch.chance() >= touch.buff.BufferModulus)
        touch.cleanse(BuffType::Dizzy);
}

void wakeUpAndTakeBack(BuffTouch& touch) {
    touch.cleanse(BuffType::Dizzy);
    takeBack(touch);
}

template <std::int64_t BattleMobilerData::*Value, ZhiYe::Value Class>
void raise(BuffTouch& touch) {
    // Writes to the fighters' own values, and nothing here takes the gain away again. The rules
    // therefore wrap it in once.
    for (BattleMobilerData* fighter : touch.allFriends())
        if (fighter->ZhiYe == Class) fighter->*Value += touch.share(fighter->*Value);
}

// ---- Life

void burn(BuffTouch& touch) { touch.hurt(touch.carrier, touch.buff.DotHurt); }

void healMostWounded(BuffTouch& touch) {
    // There may be nobody to heal; then the pointer is null and nothing happens.
    if (BattleMobilerData* wounded = touch.mostWounded()) touch.heal(*wounded, touch.share(touch.total()));
}

void healMostWoundedByNormalAttack(BuffTouch& touch) {
    // Skill 0 is the normal attack. This rule stands at AfterAttack, not at SkillAttack like the
    // other healing by total, so it must tell the two apart itself.
    if (touch.action->skillId == 0) healMostWounded(touch);
}

void healAll(BuffTouch& touch) {
    for (BattleMobilerData* fighter : touch.friends()) touch.heal(*fighter, touch.share(touch.total()));
}

void healCarrier(BuffTouch& touch) { touch.heal(touch.carrier, touch.share(touch.total())); }

void feedOnFallen(BuffTouch& touch) {
    BattleMobilerData& carrier = touch.carrier;
    std::int64_t gain = 0;
    // Each fallen target adds a share of the carrier's full life, and the sum is healed in one go:
    // two fallen at a share of 100 give one heal of 200.
    for (const BeAttackInfo& hit : touch.action->beAttackInfoAry)
        if (touch.fighterOf(hit).CurHP <= 0) gain += touch.share(carrier.HP);
    if (gain > 0) touch.heal(carrier, gain, false);
}

void loseHealing(BuffTouch& touch) {
    BeAttackInfo& heal = touch.hitOnCarrier();
    // The healing has already reached CurHP, so it is taken off again. The entry is cleared as
    // well, or the action would still tell of life that the carrier doesn't have.
    touch.carrier.CurHP -= heal.hurt;
    heal.hurt = 0;
    heal.stateValue = 0;
}

// ---- Last deeds

void healFriendsWithLastBreath(BuffTouch& touch) {
    for (BattleMobilerData* fighter : touch.friends()) touch.heal(*fighter, touch.share(touch.carrier.Attack));
}

void dragAllAlong(BuffTouch& touch) {
    for (BattleMobilerData* foe : touch.foes()) {
        // Measured by the foe's own Attack, not by the carrier's: the stronger he strikes, the
        // more he loses.
        touch.hurt(*foe, touch.share(foe->Attack));
        // BufferModulus2 is the chance to stun. The fallen are sorted out first, so no chance is
        // drawn for them; swapping the two tests would change the sequence of draws.
        if (foe->CurHP <= 0 || touch.chance() > touch.buff.BufferModulus2) continue;
        // Each misses his next turn. The one of whoever acts now still counts down.
        touch.give(*foe, BuffType::Dizzy, foe == &touch.actor() ? 2 : 1);
    }
}

void dragFirstAlong(BuffTouch& touch) {
    const Fight::Fighters foes = touch.foes();
    // The list may be empty, and front() needs at least one foe.
    if (!foes.empty()) touch.hurt(*foes.front(), touch.share(foes.front()->Attack));
}

// ---- Anger

void cool(BuffTouch& touch) {
    const int anger = touch.carrier.StartCastValue;
    // Takes two points only if something remains: 4 becomes 2 and 3 becomes 1, while 2 and 1 stay.
    touch.setAnger(anger > 2 ? anger - 2 : anger);
}

bool angerUp(BuffTouch& touch) {
    touch.setAnger(touch.carrier.StartCastValue + static_cast<int>(touch.buff.BufferModulus));
    return true;
}

bool angerDown(BuffTouch& touch) {
    // HuNu shields its carrier from this loss; false tells that nothing was changed.
    if (touch.carrier.CheckHadBuff(BuffType::HuNu)) return false;
    // Stops at zero: anger 1 less 2 gives 0, not -1.
    touch.setAnger(std::max(touch.carrier.StartCastValue - static_cast<int>(touch.buff.BufferModulus), 0));
    return true;
}

// ---- What happens as it arrives

bool healAndAnger(BuffTouch& touch) {
    // The heal is measured by the Attack of the action's actor, so there must be an action. The
    // fallen aren't healed.
    if (!touch.action || touch.carrier.CurHP <= 0) return false;
    touch.heal(touch.carrier, touch.share(touch.actor().Attack));
    touch.setAnger(touch.carrier.StartCastValue + 2);
    return true;
}

bool stunAndCool(BuffTouch& touch) {
    // Like healAndAnger, it does nothing and returns false if the buff arrives outside an action.
    if (!touch.action) return false;
    touch.give(touch.carrier, BuffType::Dizzy, 1);
    touch.setAnger(std::max(touch.carrier.StartCastValue - static_cast<int>(touch.buff.BufferModulus), 0));
    return true;
}

using enum BuffTouchStage::Value;

// In the order of BuffType. Buffs of one fighter act in this order, too.
constexpr BuffRule rules[] = {
    {BuffType::Burning, BeforeAttack, burn},
    {BuffType::Dizzy, BeforeAttack, answer<BuffEffect::SkipRound>},
    {BuffType::WuDi, BeAttack, answer<BuffEffect::ImmunityPAtk>},
    {BuffType::ZhongDu, BeforeAttack, burn},
    {BuffType::JinMo, BeforeAttack, answer<BuffEffect::OnlyNormalAtk>},
    {BuffType::JinNu, AfterAttack, cool},
    {BuffType::NuQiUp, BeforeAttack, nullptr, angerUp},
    {BuffType::NuQiDown, BeforeAttack, nullptr, angerDown},
    {BuffType::QiangXi, AfterAttack, strikeHarder<always>},
    {BuffType::JianRen, AfterBeAttack, softenHit<always>},
    {BuffType::YaZhi, AfterAttack, strikeHarder<againstWeaker>},
    {BuffType::BuQu, AfterAttack, strikeHarder<againstStronger>},
    {BuffType::MieShi, AfterBeAttack, softenHit<againstWeaker>},
    {BuffType::YiZhi, AfterBeAttack, softenHit<againstStronger>},
    {BuffType::JinGu, AfterAttack},  // only shown
    {BuffType::KangYun, AfterBeAttack, maybeWakeUp},
    {BuffType::ShiXue, AfterBeAttack, strikeHarderIfWounded},
    {BuffType::XiXue, SkillAttack, healMostWounded},
    {BuffType::WuYi, SkillAttack, healAll},
    {BuffType::ZiYu, SkillAttack, healCarrier},
    {BuffType::QiangShi, AfterAttack, feedOnFallen},
    {BuffType::FengXian, Dead, healFriendsWithLastBreath},
    {BuffType::KangYong, AfterBeAttack, softenHit<against<ZhiYe::YongShi>>},
    {BuffType::KangXia, AfterBeAttack, softenHit<against<ZhiYe::XiaShi>>},
    {BuffType::KangShu, AfterBeAttack, softenHit<against<ZhiYe::ShuShi>>},
    {BuffType::KeYong, AfterAttack, strikeHarder<against<ZhiYe::YongShi>>},
    {BuffType::KeXia, AfterAttack, strikeHarder<against<ZhiYe::XiaShi>>},
    {BuffType::KeShu, AfterAttack, strikeHarder<against<ZhiYe::ShuShi>>},
    {BuffType::LiYong, BeforeAttack, once<raise<&BattleMobilerData::Attack, ZhiYe::YongShi>>},
    {BuffType::LiXia, BeforeAttack, once<raise<&BattleMobilerData::Attack, ZhiYe::XiaShi>>},
    {BuffType::LiShu, BeforeAttack, once<raise<&BattleMobilerData::Attack, ZhiYe::ShuShi>>},
    {BuffType::GuYong, BeforeAttack, once<raise<&BattleMobilerData::Defense, ZhiYe::YongShi>>},
    {BuffType::GuXia, BeforeAttack, once<raise<&BattleMobilerData::Defense, ZhiYe::XiaShi>>},
    {BuffType::GuShu, BeforeAttack, once<raise<&BattleMobilerData::Defense, ZhiYe::ShuShi>>},
    {BuffType::Batter, SkillAttack, strikeAgain},
    {BuffType::ShouXiu, AfterAttack, once<strikeHarder<always>>},
    {BuffType::DouShan, BeAttack},  // only shown
    {BuffType::TongGui, Dead, dragAllAlong},
    {BuffType::JieShu, AfterBeAttack, cleanse<BuffType::Dizzy, BuffType::JinMo, BuffType::JinNu>},
    {BuffType::ShenYou, BeforeAttack, nullptr, healAndAnger},
    {BuffType::GuXin, AfterBeAttack, cleanse<BuffType::JinMo, BuffType::JinNu>},
    {BuffType::GuBen, AfterBeAttack, wakeUpAndTakeBack},
    {BuffType::NuJin, AfterAttack},             // only shown
    {BuffType::HuNu, AfterBeAttack, takeBack},  // and no angerDown
    {BuffType::TuXi, BeforeAttack, nullptr, stunAndCool},
    {BuffType::BaoLie, AfterAttack, makeCritical},
    {BuffType::FengXue, AfterBeHealed, loseHealing},
    {BuffType::GuiYuan, Dead, dragFirstAlong},
    {BuffType::YanRe, AfterAttack, strikeHarder<againstBurning>},
    {BuffType::YanFu, AfterBeAttack, setActorOnFire},
    {BuffType::YanYang, AfterAttack, setTargetsOnFire},
    {BuffType::YuanHu, AfterAttack, healMostWoundedByNormalAttack},
};

// buffRule takes type - 1 as the index, so row i must hold type i + 1. A row inserted at the wrong
// place would give other buffs' rules to all types behind it; the check turns that into a compile
// error. A type missing at the end isn't noticed here, and buffRule returns null for it.
constexpr bool inOrder() {
    for (std::size_t i = 0; i < std::size(rules); ++i)
        if (rules[i].type != i + 1) return false;
    return true;
}
static_assert(inOrder());

}  // namespace

// Type 1 is the first row. Zero and types beyond the table give null, so callers must test the
// result. The functions in a rule can be null too, as in the rows that are only shown.
const BuffRule* buffRule(std::uint8_t type) {
    return type >= 1 && type <= std::size(rules) ? &rules[type - 1] : nullptr;
}

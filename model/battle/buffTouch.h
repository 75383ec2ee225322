#pragma once
#include "model/battle/fight.h"

// A buff at the moment at which it acts, and all that buffs can do.
struct BuffTouch {
    Fight& fight;
    BattleMobilerData& carrier;
    BattleBuff& buff;
    BattleRound* action;  // none before the first
    BuffEffect::Value answer = BuffEffect::UnKnow;

    std::int64_t share(std::int64_t amount) const { return amount * buff.BufferModulus / 100; }
    std::int64_t chance() const { return fight.draw(100); }

    BattleMobilerData& actor() const { return *fight.fighterAt(action->attackPos); }
    BattleMobilerData& fighterOf(const BeAttackInfo& hit) const { return *fight.fighterAt(hit.Pos); }
    Fight::Fighters friends() const { return fight.living(isLeft(carrier.Pos)); }
    Fight::Fighters allFriends() const;  // also the fallen
    Fight::Fighters foes() const { return fight.living(!isLeft(carrier.Pos)); }
    BattleMobilerData* mostWounded() const { return fight.mostWounded(isLeft(carrier.Pos)); }

    // The hits of the action on fighters who still stand. What a healer gives his friends is none.
    std::vector<BeAttackInfo*> hits() const;
    BeAttackInfo& hitOnCarrier() const { return action->beAttackInfoAry.back(); }  // in passes of the target
    std::int64_t total() const;                                                    // of hits, or of what a healer gave

    void strikeHarder(BeAttackInfo& hit, std::int64_t more) const;
    void strikeAgain(BattleMobilerData& target) const { fight.strikeAgain(carrier, target, *action); }
    void hurt(BattleMobilerData& fighter, std::int64_t amount) const;
    void heal(BattleMobilerData& fighter, std::int64_t amount, bool isSeen = true) const;
    void setAnger(int anger) const;
    void give(BattleMobilerData& fighter, BuffType::Value type, int rounds) const;
    void cleanse(BuffType::Value type) const;
};

// What a buff of one kind does, and when. One that refuses to come answers false.
struct BuffRule {
    BuffType::Value type;
    BuffTouchStage::Value stage;
    void (*touch)(BuffTouch&) = nullptr;
    bool (*install)(BuffTouch&) = nullptr;
};
// nullptr if no buff has this number.
const BuffRule* buffRule(std::uint8_t type);

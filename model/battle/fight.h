#pragma once
#include <bitset>
#include <memory>
#include <vector>

#include "engine/random.h"
#include "model/battle/battleMobilerData.h"
#include "model/battle/record.h"
#include "model/enumerations.h"

inline constexpr int BattleRoundLimit = 30;

// Places 1 to 6 are on the left, the player's side, and 7 to 12 on the right.
constexpr bool isLeft(std::size_t pos) { return pos <= 6; }

// A fight that is reckoned action by action, as toEnd() does it. The same fighters and the same seed give the same
// fight: every draw has its place in the order.
//
//   fight.cpp          rounds, whose turn it is, one action, the end
//   targets.cpp        whom an action strikes or heals
//   hits.cpp           what a hit or heal does
//   buffs.cpp          how buffs come, count down and go
//   buffCatalogue.cpp  what each buff does
//   fighters.cpp       fighters as the game tables make them
class Fight {
public:
    using Fighter = std::shared_ptr<BattleMobilerData>;
    using Fighters = std::vector<BattleMobilerData*>;
    // The assistant comes once somebody on the left has fallen.
    Fight(const std::vector<Fighter>& fighters, engine::Random& random, int roundLimit = BattleRoundLimit,
          Fighter assistant = nullptr);

    const BattleData& record() const { return record_; }
    const BattleData& toEnd();

    // The next to act in this round, nullptr once all have had their turn. The left side begins, the sides take turns.
    BattleMobilerData* getAttacker();
    // The item of the treasure that fires in place of a normal attack, 0 for none.
    std::uint16_t CheckFaBao(const BattleMobilerData& attacker);
    // Adds his action to the record. Of a treasure the player may have chosen a target, and hit it some times.
    void Battle(BattleMobilerData& attacker, std::uint16_t faBaoID = 0, std::uint8_t targetPos = 0, int hits = 0);
    // Past the last round there is none: the fight is lost.
    void CreateNewRound();

private:
    friend struct BuffTouch;
    using BuffEffects = std::bitset<8>;  // by BuffEffect

    // One action while it is reckoned.
    struct Turn {
        BattleMobilerData& attacker;
        BattleRound& action;
        const SkillRow* skill = nullptr;  // none for a normal attack
        bool IsFaBaoSkill = false;
        BattleMobilerData* beAttackerOfFaBao = nullptr;  // chosen by the player
        int faBaoHurtRate = 0;                           // how often he hit it
    };
    static constexpr int angerForSkill = 4;

    // --- fight.cpp
    BattleMobilerData* fighterAt(std::size_t pos) const;
    Fighters living(bool left) const;
    void prepare(BattleMobilerData& fighter);
    void letAssistantIn(BattleRound& action);
    void checkEnd(bool leftLives);
    void BeInjured(BattleMobilerData& fighter, std::int64_t amount);
    std::int64_t draw(std::int64_t highest) { return random_.between(1, highest); }

    // --- targets.cpp
    Fighters selectBeAttackerForRound(const Turn& turn);
    Fighters randomBeAttackerPos(Fighters from, std::size_t count);
    BattleMobilerData* mostWounded(bool left) const;

    // --- hits.cpp
    void CacleHurt(const Turn& turn, const Fighters& targets);
    void strike(const Turn& turn, BattleMobilerData& target, BeAttackInfo& hit);
    void strikeAgain(const BattleMobilerData& attacker, BattleMobilerData& target, BattleRound& action);
    void heal(const BattleMobilerData& healer, std::int64_t amount, BattleMobilerData& target, BeAttackInfo& hit);
    bool lands(const BattleMobilerData& attacker, const BattleMobilerData& target);
    std::int64_t blockedOrCritical(const BattleMobilerData& attacker, const BattleMobilerData& target,
                                   std::int64_t amount, std::uint8_t& state);

    // --- buffs.cpp
    BattleBuff* AddBuff(BattleMobilerData& carrier, BattleBuff buff, BattleRound* action);
    void giveBuff(BattleMobilerData& carrier, const BattleBuff& buff, BattleRound* action, std::int64_t damage);
    BuffEffects checkBuff(BattleMobilerData& carrier, BuffTouchStage::Value stage, BattleRound& action);
    void Dead(BattleMobilerData& fighter, BattleRound& action);
    void giveSkillBuffs(const Turn& turn, BuffTouchStage::Value stage);
    void checkBuffProbability(const SkillRow& skill, const Fighters& fighters, BattleRound& action,
                              std::int64_t damage);
    void checkTianFuBuffProbability(const BattleMobilerData& owner, BattleMobilerData& receiver,
                                    TianFuTouchType::Value trigger, BattleRound* action, std::int64_t damage);

    engine::Random& random_;
    BattleData record_;
    const int roundLimit_;
    Fighter assistant_;
    int roundIndex_ = 0;
    std::uint8_t lastAttackPos_ = 0, leftAttackPos_ = 0, rightAttackPos_ = 6;
    std::uint32_t buffArrivals_ = 0, arrivalsBeforeAction_ = 0;
    bool isToldLater_ = false;  // whoever is shown it knows everybody's life from the record alone
};

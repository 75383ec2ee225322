#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/packet.h"
#include "model/battle/mobile.h"

// A fight as it is shown, action by action. Rules, server and scripts write it; the battle scene plays it.

namespace HitState {
enum Value : std::uint8_t { dodged = 2, blocked = 4, critical = 8 };  // flags
}

// As an amount can stand in a record.
std::uint32_t wholePoints(std::int64_t amount);

struct BeAttackInfo {
    std::uint8_t Pos = 0;
    std::uint8_t stateValue = 0;   // HitState
    std::uint32_t hurt = 0;        // what a healer gives back, if he acts
    std::uint32_t blockValue = 0;  // what the actor takes from a target that blocked
};
struct HealInfo {
    std::uint8_t Pos = 0;
    std::uint32_t addHp = 0;
};
struct DotInfo {
    std::uint8_t Pos = 0;
    std::uint32_t hurt = 0;
};
struct BufInfo {
    std::uint8_t Pos = 0;
    std::uint8_t bufId = 0;  // BuffType
};
struct AngerChange {
    std::uint8_t Pos = 0;
    std::uint8_t CurAnger = 0;  // the new value, shown after the action
};

// What one fighter does in his turn. These lists travel as they stand here.
struct BattleAction {
    std::uint8_t attackPos = 0;
    std::uint16_t skillId = 0;  // 0 for a normal attack
    // In the order in which they are shown. One place may stand there twice: two hits on one target.
    engine::List<std::uint8_t, BeAttackInfo> beAttackInfoAry;
    engine::List<std::uint8_t, HealInfo> assistInfoAry;  // of a skill that only supports
    engine::List<std::uint8_t, BufInfo> addBufInfoAry, removeBufInfoAry;
    engine::List<std::uint8_t, DotInfo> dotInfoAry;   // taken from buffs
    engine::List<std::uint8_t, HealInfo> hotInfoAry;  // given by buffs
};

// A line that somebody says.
struct BattleTalk {
    std::string dialog;
    std::uint8_t weizhi = 0;  // 0 on the left
    std::uint16_t image = 0;  // the talker's picture in avatar/, 0 for none
    std::string music;        // his voice; empty if he has none
    std::uint8_t seconds = 10;
};

struct BattleRound : BattleAction {
    // Who comes onto the field at his place once the action is over.
    std::vector<std::shared_ptr<Mobile>> helpPartnerAry;
    engine::List<std::uint8_t, AngerChange> angerChangeAry;  // one entry for a place

    // Of stories only: what is said before the action, and who comes onto the field then.
    std::vector<BattleTalk> talks;
    std::vector<std::shared_ptr<Mobile>> juQingPartnerAry;

    void addAddBufInfo(std::uint8_t pos, std::uint8_t buffID);
    void addRemoveBufInfo(std::uint8_t pos, std::uint8_t buffID) { removeBufInfoAry.push_back({pos, buffID}); }
    void addDotInfo(std::uint8_t pos, std::int64_t hurt);
    void addHotInfo(std::uint8_t pos, std::int64_t addHp);
    void addAngerChange(std::uint8_t pos, int anger);
};

struct BattleData {
    std::uint8_t battleResult = 0;  // 0 while the fight goes on
    std::uint32_t leftBattlePower = 0, rightBattlePower = 0;
    // By place, 1 to 12; nobody stands at 0. While a fight is reckoned, CurHP has already taken all hits. In one that a
    // packet or a story tells, whoever shows a hit takes it from there.
    std::array<std::shared_ptr<Mobile>, 13> mobilesInfoAry;
    std::shared_ptr<Mobile> replaced;  // while a fight is reckoned: who began where the assistant stands now
    std::vector<std::vector<BattleRound>> battleRoundAry;  // the actions of each round
    std::uint64_t totalHurtValueOfSelf = 0;                // dealt to the right side
};

// For a fight that a packet or a story tells: its fighters get what an action does to them, and whom it brings stands
// on his place.
void applyAction(BattleData& record, const BattleRound& action);

#pragma once
#include "engine/packet.h"
#include "model/battle/record.h"
#include "model/netPacketID.h"

namespace packet {

// A fight that the server has fought, from the first action to the last.
struct BattleInfo {
    static constexpr auto packetID = netPacketID::BattleInfoPacketID;
    struct Fighter {
        std::uint8_t MobileType = 0;
        std::uint16_t MobileItemID = 0;
        std::uint8_t Pos = 0;
        std::uint32_t HP = 0;
        std::uint16_t AtkSpeed = 0;
        std::uint8_t xingJi = 0;
        std::uint8_t CurAnger = 0;
        std::uint32_t LastHP = 0;
    };
    struct HelpPartner {
        std::uint16_t MobileItemID = 0;
        std::uint8_t Pos = 0;
        std::uint32_t HP = 0;
        std::uint16_t AtkSpeed = 0;
        std::uint8_t CurAnger = 0;
    };
    struct Action {
        BattleAction action;
        engine::List<std::uint8_t, HelpPartner> helpPartnerAry;
        engine::List<std::uint8_t, AngerChange> angerChangeAry;
    };
    std::uint8_t battleResult = 0;
    std::uint32_t leftBattlePower = 0, rightBattlePower = 0;
    engine::List<std::uint8_t, Fighter> mobilesInfoAry;
    engine::List<std::uint8_t, engine::List<std::uint8_t, Action>> battleRoundAry;
};

BattleInfo battleInfoOf(const BattleData& battle);
BattleData battleDataOf(const BattleInfo& info);

// What the player gains by such a fight.
struct PVPDropInfo {
    static constexpr auto packetID = netPacketID::PVPDropInfoPacketID;
    struct Drop {
        std::uint8_t type = 0;  // GetGameItemType
        std::uint16_t itemID = 0;
        std::uint16_t number = 0;
    };
    Drop drop, second;  // of type 0 if there is none
};

}  // namespace packet

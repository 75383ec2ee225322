#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// What client and server tell each other of the campaign. A stage that can be fought on the client is: only how it
// ended travels.
namespace packet {

// How a fight ended. The server answers a won one with what it brings; a lost one costs nothing.
struct PlayInstance {
    static constexpr auto packetID = netPacketID::PlayInstancePacketID;
    std::uint16_t instanceID = 0;
    std::uint8_t difficulty = 0;  // 1 to 3
    std::uint8_t result = 0;      // BattleResult
    std::uint32_t hurt = 0;       // what the foes of the last wave took
    bool operator==(const PlayInstance&) const = default;
};

// Sub-chapters of which something has been played.
struct InstanceList {
    static constexpr auto packetID = netPacketID::InstanceListPacketID;
    struct Row {
        std::uint8_t sceneID = 0, childId = 0;
        std::uint8_t remainTimes = 0;      // nobody reads it
        std::uint8_t starChestRecord = 0;  // a bit for each chest that was claimed
        std::uint16_t starCount = 0;
    };
    engine::List<std::uint8_t, Row> scenes;
};

// A partner who came by a fight. He is the player's already.
struct DropPartner {
    std::uint32_t partnerID = 0;
    std::uint16_t templateID = 0;
};

struct InstanceSettlement {
    static constexpr auto packetID = netPacketID::InstanceSettlementPacketID;
    std::uint16_t instanceID = 0;
    std::uint8_t stars = 0;
    engine::List<std::uint8_t, std::uint16_t> drops;  // rows of instancedropinfo.xml
    engine::List<std::uint8_t, DropPartner> partners;
};

// Which prize the player's lot holds.
struct TurnOverCard {
    static constexpr auto packetID = netPacketID::TurnOverCardPacketID;
    std::uint8_t unused = 0;
    std::uint16_t prizeID = 0;  // a row of fanpai.xml
};

// The newest stage won.
struct OpenInstance {
    static constexpr auto packetID = netPacketID::OpenInstance;
    std::uint16_t instanceID = 0;
};

struct InstanceStarList {
    static constexpr auto packetID = netPacketID::InstanceStarListID;
    struct Row {
        std::uint16_t instanceID = 0;
        std::uint8_t starBits = 0;  // a bit for each difficulty that was won
        std::uint8_t usedTimes = 0, buyTimes = 0;
    };
    engine::List<std::uint16_t, Row> stages;
};

struct MopUpInstance {
    static constexpr auto packetID = netPacketID::InstanceMopUpPacketID;
    std::uint16_t instanceID = 0;
    std::uint8_t difficulty = 0, runs = 0;
};
struct InstanceMoppedUp {
    static constexpr auto packetID = netPacketID::InstanceMopUpPacketID;
    struct Run {
        engine::List<std::uint8_t, std::uint16_t> drops;
        engine::List<std::uint8_t, DropPartner> partners;
    };
    engine::List<std::uint8_t, Run> runs;
};

// Opens a chest of stars. What lies in it comes as any gain does; InstanceList tells that it is open.
struct ReceiveStarAward {
    static constexpr auto packetID = netPacketID::ReceiveStarAwardPacketID;
    std::uint8_t sceneID = 0, childId = 0, chest = 0;  // 1 to 3
};

// The fight itself comes as BattleInfo.
struct YaoQianShuBattle {
    static constexpr auto packetID = netPacketID::YaoQianShuBattlePacketID;
    std::uint8_t unused = 0;
};
struct YaoQianShuFought {
    static constexpr auto packetID = netPacketID::YaoQianShuBattlePacketID;
    std::uint32_t hurt = 0, copper = 0;
};

struct ResetBattleTimes {
    static constexpr auto packetID = netPacketID::ResetBattleTimesPacketID;
    std::uint16_t instanceID = 0;
};

}  // namespace packet

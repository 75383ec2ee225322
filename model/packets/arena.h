#pragma once
#include <string>
#include <vector>

#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// Whom the player may challenge, and himself among them. The server tells it anew after each fight.
struct QueryBattlePlayers {
    static constexpr auto packetID = netPacketID::BattlePlayerListPacketID;
    std::uint8_t unused = 0;
};
struct BattlePlayers {
    static constexpr auto packetID = netPacketID::BattlePlayerListPacketID;
    struct Row {
        std::uint64_t playerID = 0;
        std::string playerName;
        std::uint32_t rank = 0;
        std::uint16_t headImageID = 0;  // a partner's template
        std::string lineUp;             // see model/lineUpText.h
        std::uint16_t lv = 0;
    };
    std::uint32_t areaRank = 0;  // the player's own
    engine::List<std::uint8_t, Row> players;
};

// Answered by the fight, or by the list as it is.
struct StartBattle {
    static constexpr auto packetID = netPacketID::StartBattlePacketID;
    std::uint64_t playerID = 0;
};

// The best of the arena.
struct QueryHeroes {
    static constexpr auto packetID = netPacketID::HeroListPacketID;
    std::uint8_t unused = 1;
};
struct Heroes {
    static constexpr auto packetID = netPacketID::HeroListPacketID;
    struct Row {
        std::uint64_t playerID = 0;
        std::string playerName;
        std::uint32_t rank = 0;
        std::uint16_t lv = 0;
        std::uint32_t power = 0;
        std::string guideName;  // his guild
        std::string lineUp;
    };
    engine::List<std::uint8_t, Row> players;
    std::string ownGuideName;  // as in the record of his guild
};

// Whoever stands on one of these ranks at the next settlement gets ingots; and who stood there last time.
struct QueryLuckyRanks {
    static constexpr auto packetID = netPacketID::AreaLuckRankPacketID;
    std::uint8_t unused = 0;
};
struct LuckyRanks {
    static constexpr auto packetID = netPacketID::AreaLuckRankPacketID;
    struct Rank {
        std::uint32_t rank = 0;
        std::uint8_t yuanBaoCount = 0;
    };
    struct Winner {
        std::uint32_t rank = 0;
        std::string name;
        std::uint8_t yuanBaoCount = 0;
    };
    engine::List<std::uint8_t, Rank> ranks;
    engine::List<std::uint8_t, Winner> winners;
};

// The rank whose daily award the player may claim.
struct AreaSettlement {
    static constexpr auto packetID = netPacketID::AreaSettlementPacketID;
    std::uint32_t rank = 0;
};
struct ClaimAreaAward {
    static constexpr auto packetID = netPacketID::ReceiveAreaAwardPacketID;
    std::uint8_t unused = 0;
};

}  // namespace packet

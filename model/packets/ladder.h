#pragma once
#include <string>

#include "engine/packet.h"
#include "model/netPacketID.h"

// Line-ups travel as texts: see model/lineUpText.h.
namespace packet {

// The player's place and his wins of today. The challengers come with the answer.
struct QueryFSBInfo {
    static constexpr auto packetID = netPacketID::FSBInfoPakcetID;
    std::uint8_t unused = 0;
};
struct FSBInfo {
    static constexpr auto packetID = netPacketID::FSBInfoPakcetID;
    std::uint8_t winTimes = 0;
    std::uint8_t winRate = 0;         // in percent
    std::uint8_t winAwardRecord = 0;  // a bit for each chest that he has opened, from the lowest
    std::uint32_t Rank = 0;
};

// Asks for others; the answer is the same list if he can't have any.
struct RefreshChallengers {
    static constexpr auto packetID = netPacketID::FSB_ChallengerListPakcetID;
    std::uint8_t unused = 0;
};
struct Challengers {
    static constexpr auto packetID = netPacketID::FSB_ChallengerListPakcetID;
    struct Row {
        std::uint64_t PlayerID = 0;
        std::string PlayerName;
        std::uint32_t Rank = 0;
        std::uint16_t headImg = 0;  // a partner's template
        std::string lineUp;
        std::uint8_t post = 0;  // a row of official.xml
        std::uint8_t strengthType = 0;
        std::uint8_t isBeated = 0;
        std::uint16_t lv = 0;
        std::uint8_t winRate = 0;
        std::uint32_t power = 0;
    };
    std::uint32_t ownRank = 0;
    engine::List<std::uint8_t, Row> challengers;
};

// Of a challenger or a week enemy. Answered by the fight, or by the challengers as they are.
struct ChallengeFSB {
    static constexpr auto packetID = netPacketID::FSB_ChallengePakcetID;
    std::uint64_t playerID = 0;
};

// The best of the ladder.
struct QueryFSBHeroes {
    static constexpr auto packetID = netPacketID::FSB_HeroListPakcetID;
    std::uint8_t unused = 0;
};
struct FSBHeroes {
    static constexpr auto packetID = netPacketID::FSB_HeroListPakcetID;
    struct Row {
        std::string playerName;
        std::uint32_t rank = 0;
        std::string lineUp;
        std::uint8_t guanzhi = 0;  // a row of official.xml
        std::uint16_t lv = 0;
        std::uint32_t power = 0, lingQi = 0;
        std::string guideName;  // his guild
    };
    engine::List<std::uint8_t, Row> players;
};

// Who has beaten the player this week. Told anew after a revenge.
struct QueryWeekEnemies {
    static constexpr auto packetID = netPacketID::FSBWeekEnemyPakcetID;
    std::uint8_t unused = 0;
};
struct WeekEnemies {
    static constexpr auto packetID = netPacketID::FSBWeekEnemyPakcetID;
    struct Row {
        std::uint64_t PlayerID = 0;
        std::string name, lineUp;
        std::uint32_t power = 0;
        std::uint16_t leve = 0;
    };
    engine::List<std::uint8_t, Row> enemies;
};

struct ClaimWinAward {
    static constexpr auto packetID = netPacketID::ReceiveWinAwardPakcetID;
    std::uint8_t chest = 0;  // from 1
};
struct ClaimSalary {
    static constexpr auto packetID = netPacketID::ReceiveSalaryPakcetID;
    std::uint8_t unused = 0;
};

struct BuyFSBTool {
    static constexpr auto packetID = netPacketID::BuyFSBToolsPakcetID;
    std::uint8_t index = 0;  // FSBToolIndex
};
struct FSBToolBought {
    static constexpr auto packetID = netPacketID::BuyFSBToolsPakcetID;
    std::uint8_t index = 0;
    std::uint32_t endTime = 0;  // in server time
};
struct FSBTools {
    static constexpr auto packetID = netPacketID::FSBToolsInfoPakcetID;
    struct Tool {
        std::uint8_t index = 0;
        std::uint32_t endTime = 0;
    };
    engine::List<std::uint8_t, Tool> tools;
};

// Who leads the ladder.
struct FSBChampion {
    static constexpr auto packetID = netPacketID::FSBChampionInfoPacketID;
    std::uint16_t headImg = 0;
    std::string name;
};

}  // namespace packet

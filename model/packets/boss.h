/*
 * Declares the messages of the fight against the shared boss, from looking at him and entering to
 * striking, boosting and the ranking. A request and its answer can carry the same packetID, so the
 * ID alone doesn't tell which struct to read; the direction has to be known too. Requests without
 * a parameter hold one unused byte.
 */
#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The boss whom all players of a server strike together.
namespace packet {

struct RequestWB {
    static constexpr auto packetID = netPacketID::WBInfoPacketID;
    std::uint8_t unused = 0;
};
struct WBInfo {
    static constexpr auto packetID = netPacketID::WBInfoPacketID;
    std::uint32_t untilStart = 0;  // seconds
    std::string lastKillPlayer, maxHurtPlayers;
    std::uint16_t bossLv = 0;
    std::uint32_t remainHP = 0, maxHP = 0;
};

struct EnterWB {
    static constexpr auto packetID = netPacketID::EnterWBPacketID;
    std::uint8_t unused = 0;
};
struct WBEntered {
    static constexpr auto packetID = netPacketID::EnterWBPacketID;
    std::uint16_t rank = 0;      // 0 for somebody who hasn't struck yet
    // Sixteen bits hold at most 65535 seconds, a little over 18 hours; untilStart in WBInfo has
    // 32.
    std::uint16_t timeLeft = 0;  // seconds
    std::uint16_t attackTimes = 0;
    std::uint32_t totalHurt = 0;
    std::uint8_t guWuVale = 0;  // percent
};

// The fight follows its answer.
struct KillWB {
    static constexpr auto packetID = netPacketID::KillWBPacketID;
    std::uint8_t unused = 0;
};
struct ReviveWB {  // the same without waiting, for ingots
    static constexpr auto packetID = netPacketID::RevivePacketID;
    std::uint8_t unused = 0;
};
struct WBStruck {
    // Shares its ID with KillWB. ReviveWB has an ID of its own, which no answer here uses.
    static constexpr auto packetID = netPacketID::KillWBPacketID;
    std::uint16_t rank = 0;
    std::uint32_t hurt = 0, remainHP = 0;
};
// Like WBStruck, but with the striker's name in place of a rank.
struct BroadcastHurt {
    static constexpr auto packetID = netPacketID::BroadcastHurtPacketID;
    std::string playerName;
    std::uint32_t hurt = 0, remainHP = 0;
};
struct EndWB {
    static constexpr auto packetID = netPacketID::EndWBPacketID;
    std::string killer;  // "" if time was up
};

struct WBGuWu {
    static constexpr auto packetID = netPacketID::WBGuWuPacketID;
    enum Kind : std::uint8_t { forCoins = 1, forIngots = 2 };
    std::uint8_t kind = forCoins;
};
struct WBGuWuAnswer {
    static constexpr auto packetID = netPacketID::WBGuWuPacketID;
    // There is no flag for failure, so the receiver has to compare with the value it had: 20
    // before and 20 after means that nothing was gained.
    std::uint8_t guWuVale = 0;  // as before if it failed
};

struct RequestHurtRank {
    static constexpr auto packetID = netPacketID::HurtRankPacketID;
    std::uint8_t unused = 0;
};
struct HurtRank {
    static constexpr auto packetID = netPacketID::HurtRankPacketID;
    struct Row {
        std::uint64_t playerID = 0;
        std::string playerName, guildName;
        std::uint16_t lv = 0;
        std::uint32_t hurtValue = 0;
    };
    // A row holds no rank; it follows from the order, so the third row is rank 3. Sorting the list
    // otherwise would change what it says.
    engine::List<std::uint8_t, Row> rows;  // the best first
};

}  // namespace packet

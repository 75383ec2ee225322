#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The tower, whose layers are climbed by fights.
namespace packet {

struct RequestDTTInfo {
    static constexpr auto packetID = netPacketID::DengTianTaInfoPacketID;
    std::uint8_t unused = 0;
};
// Also the answer to a fight, before it shows, and with DTTWipeOutInfo to all other requests.
struct DTTInfo {
    static constexpr auto packetID = netPacketID::DengTianTaInfoPacketID;
    std::uint16_t maxLayer = 0, currLayer = 0;
};

struct ChallengeDTT {
    static constexpr auto packetID = netPacketID::DengTianTaChallengePacketID;
    std::uint8_t layer = 0;
};
struct ResetDTT {
    static constexpr auto packetID = netPacketID::DengTianTaResetPacketID;
    std::uint8_t unused = 0;
};

// Climbs by itself through layers that the player has won before.
struct WipeOutDTT {
    static constexpr auto packetID = netPacketID::DengTianTaWipeOutPacketID;
    std::uint16_t trageLayer = 0;
};
struct DTTWipeOutInfo {
    static constexpr auto packetID = netPacketID::DengTianTaWipeOutInfoPacketID;
    std::uint32_t endTime = 0;  // in server time; 0 if no such climb runs
};
// Ends it at once, or makes a whole one, for ingots.
struct QuickWipeOutDTT {
    static constexpr auto packetID = netPacketID::DengTianTaQuickWipeOutPacketID;
    std::uint8_t unused = 0;
};

struct RequestDTTRanking {
    static constexpr auto packetID = netPacketID::DengTianTaRankPacketID;
    std::uint8_t unused = 0;
};
struct DTTRanking {
    static constexpr auto packetID = netPacketID::DengTianTaRankPacketID;
    struct Row {
        std::uint64_t playerId = 0;
        std::uint16_t layer = 0;
        std::string playerName, guideName;
        std::uint16_t lv = 0;
    };
    std::uint16_t rank = 0;  // the player's own
    engine::List<std::uint8_t, Row> players;
};

}  // namespace packet

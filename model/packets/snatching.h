#pragma once
#include <string>
#include <vector>

#include "engine/packet.h"
#include "model/netPacketID.h"

// What became of a snatch.
namespace SnatchResult {
enum Value : std::uint8_t {
    got = 1,
    failed = 2,  // the fight was won, or there was none
    lost = 3,
    truce = 4,       // he can't be snatched from now
    lastShard = 5,   // he has only one
    truceOfAll = 6,  // nobody can
};
}

// Rows whose count is an earlier member of the packet: other fields stand between the two.
template <auto Count, class Row>
struct Counted : std::vector<Row> {
    using std::vector<Row>::vector;
};
template <class Packet, class Number, Number Packet::*Count, class Row>
struct engine::packetCode::Code<Counted<Count, Row>> {
    static void write(PacketWriter& writer, const void* field, const void* packet) {
        for (const Row& row : *static_cast<const Counted<Count, Row>*>(field)) Code<Row>::write(writer, &row, packet);
    }
    static void read(PacketReader& reader, void* field, const void* packet) {
        auto& rows = *static_cast<Counted<Count, Row>*>(field);
        rows.assign(static_cast<const Packet*>(packet)->*Count, {});
        for (Row& row : rows) Code<Row>::read(reader, &row, packet);
    }
};

namespace packet {

// Who has this shard of a treasure.
struct QueryTreasurePlayers {
    static constexpr auto packetID = netPacketID::TreasurePlayerListPacketID;
    std::uint8_t guided = 0;  // the tutorial leads to it
    std::uint16_t shardID = 0;
    std::uint8_t opening = 0;  // 0: the player wants others
};
struct TreasurePlayers {
    static constexpr auto packetID = netPacketID::TreasurePlayerListPacketID;
    struct Row {
        std::uint64_t playerID = 0;  // below 1 << 32 for those whom the game puts there
        std::string playerName;
        std::uint32_t fight = 0;
        std::uint16_t playerLvl = 0;
        std::string lineUp;  // see model/lineUpText.h
    };
    std::uint16_t shardID = 0;
    engine::List<std::uint8_t, Row> players;
};

// The fight itself comes as BattleInfo, after its result.
struct RobTreasure {
    static constexpr auto packetID = netPacketID::RobTreasurePacketID;
    std::uint16_t shardID = 0;
    std::uint64_t playerID = 0;
    std::uint8_t guided = 0;
};
struct TreasureRobbed {
    static constexpr auto packetID = netPacketID::RobTreasurePacketID;
    std::uint8_t result = 0;  // SnatchResult
};

struct SnatchTen {
    static constexpr auto packetID = netPacketID::SnatchTenPacketID;
    std::uint16_t shardID = 0;
};
struct SnatchedTen {
    static constexpr auto packetID = netPacketID::SnatchTenPacketID;
    std::uint8_t attempts = 0;
    std::uint16_t shardID = 0;                                // 0 if it wasn't got
    Counted<&SnatchedTen::attempts, std::uint16_t> prizeIDs;  // rows of fanpai.xml
};

struct CompoundTreasure {
    static constexpr auto packetID = netPacketID::TreasureCompoundPacketID;
    std::uint8_t unused = 0;
    std::uint16_t treasureID = 0;
};
struct TreasureCompounded {
    static constexpr auto packetID = netPacketID::TreasureCompoundPacketID;
    std::uint16_t treasureID = 0;
    std::uint32_t unused = 0;
};

// While a truce lasts, nobody can snatch from the player.
struct Protect {
    static constexpr auto packetID = netPacketID::ProtectPacketID;
    enum Kind : std::uint16_t { token = 1, ingots = 2 };
    std::uint16_t kind = 0;
};
struct Protected {
    static constexpr auto packetID = netPacketID::ProtectPacketID;
    std::uint32_t endTime = 0;
};

// How many the player has of each shard: all of them after login, then one by one.
struct TreasureShreds {
    static constexpr auto packetID = netPacketID::TreasureShredPacketID;
    struct Row {
        std::uint16_t shardID = 0;
        std::uint8_t count = 0;
    };
    engine::List<std::uint8_t, Row> shreds;
};
struct UpdateTreasureShred {
    static constexpr auto packetID = netPacketID::UpdateTreasureShredPacketID;
    std::uint16_t shardID = 0;
    std::uint8_t count = 0;
    std::uint8_t gained = 0;  // the player is told
};

// Treasures that take time to compose.
struct CompositeInfo {
    static constexpr auto packetID = netPacketID::CompoisteInfoPacketID;
    struct Timer {
        std::uint16_t itemID = 0;
        std::uint32_t endTime = 0, protectEndTime = 0;
    };
    engine::List<std::uint8_t, Timer> timers;
};
struct CompleteCompose {
    static constexpr auto packetID = netPacketID::ComposeCompletePacketID;
    std::uint16_t itemID = 0;
};
struct ComposeCompleted {
    static constexpr auto packetID = netPacketID::ComposeCompletePacketID;
    std::uint16_t itemID = 0;
    std::uint32_t endTime = 0;  // of the next one; 0 if nothing is left
};

}  // namespace packet

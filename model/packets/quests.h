/*
 * Carries the tasks of the day with their chests, and a separate set of targets with awards of
 * their own. Queries fetch the progress; a claim names one chest or target and is answered under
 * the same packetID with what is claimed now.
 */
#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// How far the player is with each task of the day.
struct QueryDailyTasks {
    static constexpr auto packetID = netPacketID::MeiRiRenwuPacketID;
    std::uint8_t unused = 0;
};
struct DailyTasks {
    static constexpr auto packetID = netPacketID::MeiRiRenwuPacketID;
    struct Row {
        std::uint8_t taskID = 0, progress = 0;
    };
    engine::List<std::uint8_t, Row> tasks;
};
struct ClaimDailyChest {
    static constexpr auto packetID = netPacketID::LingQuMeiRiRenwuPacketID;
    std::uint8_t chest = 0;  // 1 to 3
};
// Also sent unasked.
struct DailyChests {
    static constexpr auto packetID = netPacketID::LingQuMeiRiRenwuPacketID;
    // Chest 3 is 1 << 2, so a value of 5 means that chests 1 and 3 are claimed and chest 2 is not.
    std::uint8_t claimed = 0;  // chest i is bit i - 1
    std::uint32_t points = 0;
};

struct QueryTargets {
    static constexpr auto packetID = netPacketID::TargetActivityInfoPacketID;
    std::uint8_t unused = 0;
};
struct Targets {
    static constexpr auto packetID = netPacketID::TargetActivityInfoPacketID;
    // With complete = 7 and claimed = 3, target 3 is reached but not yet claimed: 7 & ~3 leaves 4,
    // its bit. Eight bits reach targets 1 to 8.
    std::uint8_t complete = 0, claimed = 0;  // target k is bit k - 1
    struct Row {
        std::uint8_t id = 0, awardsLeft = 0;
    };
    engine::List<std::uint8_t, Row> targets;
};
struct ClaimTarget {
    static constexpr auto packetID = netPacketID::ReceiveTargetAwardPacketID;
    std::uint8_t activityID = 0;
};
struct TargetClaimed {
    static constexpr auto packetID = netPacketID::ReceiveTargetAwardPacketID;
    std::uint8_t id = 0, claimed = 0, awardsLeft = 0;
};

}  // namespace packet

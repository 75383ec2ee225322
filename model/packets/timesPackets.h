#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// Sent after login, and whenever a count changes.
struct PlayerTimesCollection {
    static constexpr auto packetID = netPacketID::PlayerTimesCollectionPacketID;
    struct Record {
        std::uint16_t type = 0;        // TimesCDType
        std::uint16_t refreshNum = 0;  // uses left
        std::uint16_t hadUsedNum = 0;  // uses made
        std::uint32_t endTime = 0;     // until when to wait, in server time
    };
    engine::List<std::uint8_t, Record> records;
};

}  // namespace packet

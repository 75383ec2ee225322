#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// When activities run: the present time, or the next one. Sent after login, and whenever one changes.
struct ActivityTimes {
    static constexpr auto packetID = netPacketID::QueryActivityInfoPacketID;
    struct Row {
        std::uint8_t activityID = 0;  // ActivityID
        std::uint32_t endTime = 0, startTime = 0;
    };
    engine::List<std::uint8_t, Row> activities;
};

}  // namespace packet

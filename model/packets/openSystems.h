#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// All systems that are open to the player (SysytemID). Sent at login, and when a level opens more.
struct OpenSystems {
    static constexpr auto packetID = netPacketID::OpenSystemsPacket;
    engine::List<std::uint8_t, std::uint8_t> systems;
};

}  // namespace packet

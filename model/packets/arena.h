#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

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

#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

struct RequestShiLianOpen {
    static constexpr auto packetID = netPacketID::ShiLian_OpenPacketID;
    std::uint8_t unused = 1;
};
struct ShiLianOpen {
    static constexpr auto packetID = netPacketID::ShiLian_OpenPacketID;
    std::uint8_t open = 0;  // a bit for each ShiLianType: 2 is Yao alone
};

// How a trial has ended that the client fought itself.
struct ShiLianChallenge {
    static constexpr auto packetID = netPacketID::ShiLian_ChallengePacketID;
    std::uint8_t shiliantype = 0, shiliannum = 0;
    std::uint8_t won = 0;
    engine::List<std::uint8_t, std::uint32_t> lineUp;  // by place, 0 for nobody
};

}  // namespace packet

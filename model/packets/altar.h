#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The altar.
namespace packet {

// Partners are offered for soul points.
struct ImmolatePartner {
    static constexpr auto packetID = netPacketID::ImmolatePartnerPakcetID;
    engine::List<std::uint8_t, std::uint32_t> partners;
};
struct PartnerImmolated {
    static constexpr auto packetID = netPacketID::ImmolatePartnerPakcetID;
    std::uint32_t daoHun = 0;  // gained
    std::uint32_t unused = 0;
};

// The heir becomes what the donor is, and the donor goes: asked for and answered.
struct ChuanCheng {
    static constexpr auto packetID = netPacketID::ImmolateChuanChengPakcetID;
    std::uint32_t donorID = 0, heirID = 0;
    std::uint8_t paid = 0;  // 1: part of the donor's exp comes back as soul points, for ingots
};

}  // namespace packet

#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The line-up: who fights, and on which place. Places count from 1; partner 0 is nobody.
namespace packet {

struct FormationSlot {
    std::uint8_t slot = 0;  // 0: no place is meant
    std::uint32_t partnerID = 0;
};

// The open places, after login and whenever one opens.
struct FormationList {
    static constexpr auto packetID = netPacketID::FormationListPacketID;
    engine::List<std::uint8_t, FormationSlot> slots;
};
// A partner goes from one place to another. From 0 he comes in, to 0 he leaves.
struct ChangeFormation {
    static constexpr auto packetID = netPacketID::ChangeFormationPacketID;
    std::uint8_t from = 0, to = 0;
    std::uint32_t partnerID = 0;
};
// What two places hold now.
struct FormationChanged {
    static constexpr auto packetID = netPacketID::ChangeFormationPacketID;
    FormationSlot first, second;
};

// The bench, which helps without fighting. It works like the line-up.
struct SmallPartnerList {
    static constexpr auto packetID = netPacketID::SmallPartnerPacketID;
    engine::List<std::uint8_t, FormationSlot> slots;
};
struct ChangeSmallPartner {
    static constexpr auto packetID = netPacketID::ChangeSmallPartnerPacketID;
    std::uint8_t from = 0, to = 0;
    std::uint32_t partnerID = 0;
};
struct SmallPartnerChanged {
    static constexpr auto packetID = netPacketID::ChangeSmallPartnerPacketID;
    FormationSlot first, second;
};

// The assistant, who steps in when somebody falls, and the bond that lends him: asked for and answered.
struct SetXianYuan {
    static constexpr auto packetID = netPacketID::SetXianYuanPacketID;
    std::uint16_t xianYuanID = 0;  // 0: no bond
    std::uint32_t partnerID = 0;
};

}  // namespace packet

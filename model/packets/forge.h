#pragma once
#include <array>

#include "engine/packet.h"
#include "model/netPacketID.h"

// Equipment is reforged, treasures are refined. Pieces are named as in itemEquipment.h: by who wears them and the slot,
// or by 0 and the position in the bag.
namespace packet {

// What a piece has gained by it.
struct Reforged {
    struct Attribute {
        std::uint32_t kept = 0;
        std::int16_t add = 0;  // waits for the player's word
    };
    std::uint32_t itemID = 0;
    std::array<Attribute, 7> attributes{};  // by XiLianAddProType, from the first
    std::uint8_t bReplaceAtt = 0;           // how often it was reforged for what waits; 0: nothing does
    std::uint8_t jinglianNum = 0;           // level of refinement
};
// All of them, after login.
struct XiLianJingLian {
    static constexpr auto packetID = netPacketID::XiLianJingLianPacketID;
    engine::List<std::uint16_t, Reforged> pieces;
};

struct XiLian {
    static constexpr auto packetID = netPacketID::XiLianPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint8_t kind = 1;   // in which water, 1 to 3
    std::uint8_t times = 1;  // 1, 5 or 10
};
struct XiLianDone {
    static constexpr auto packetID = netPacketID::XiLianPacketID;
    struct Change {
        std::int8_t nIndex = 0;  // XiLianAddProType
        std::int16_t nAddAtt = 0;
    };
    std::uint32_t itemID = 0;
    std::uint8_t times = 0;
    engine::List<std::uint8_t, Change> changes;
};

// The player's word on what the last reforging brought.
struct XiLianQuXiaoTiHuan {
    static constexpr auto packetID = netPacketID::XiLianQuXiaoTiHuanPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint8_t replace = 0;
};
struct XiLianQuXiaoTiHuanDone {
    static constexpr auto packetID = netPacketID::XiLianQuXiaoTiHuanPacketID;
    std::uint32_t itemID = 0;
    std::uint8_t replaced = 0;
};

// One level more.
struct JingLian {
    static constexpr auto packetID = netPacketID::JingLianPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
};
struct JingLianDone {
    static constexpr auto packetID = netPacketID::JingLianPacketID;
    std::uint32_t itemID = 0;
};

}  // namespace packet

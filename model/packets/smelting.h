#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The smelting furnace takes apart what is spare, and makes new again what has grown.
namespace packet {

namespace SmeltingKind {
enum Value : std::uint8_t { equipment = 1, treasure = 2, partner = 3 };
}

struct SmeltingGain {
    std::uint8_t type = 0;     // GetGameItemType
    std::uint32_t itemID = 0;  // of the template, or PlayerPoint
    std::uint32_t number = 0;
};

// All of one kind; for partners by their ids, for others by their bag positions.
struct LianHua {
    static constexpr auto packetID = netPacketID::lianHuaPacketID;
    std::uint8_t kind = 0;
    engine::List<std::uint8_t, std::uint32_t> ids;
};
struct LianHuaDone {
    static constexpr auto packetID = netPacketID::lianHuaPacketID;
    engine::List<std::uint8_t, SmeltingGain> gains;
};

struct ChongSheng {
    static constexpr auto packetID = netPacketID::chongShengPacketID;
    std::uint8_t kind = 0;
    std::uint32_t id = 0;
};
struct ChongShengDone {
    static constexpr auto packetID = netPacketID::chongShengPacketID;
    std::uint8_t kind = 0;
    std::uint32_t templateID = 0;  // what a partner is now
    engine::List<std::uint8_t, SmeltingGain> gains;
};

}  // namespace packet

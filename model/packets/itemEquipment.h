#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// Equipment, worn or not. Partner 0 stands for the bag, and the position is one of the bag; else it is a slot of his
// bar: EquipmentType.
namespace packet {

struct Equip {
    static constexpr auto packetID = netPacketID::EquipedPacketID;
    std::uint8_t bagPos = 0;
    std::uint32_t partnerID = 0;
    std::uint8_t slot = 0;
};
struct Equiped {
    static constexpr auto packetID = netPacketID::EquipedPacketID;
    std::uint8_t bagPos = 0;
    std::uint32_t returned = 0;  // not 0: what was worn is at the bag position now
    std::uint32_t partnerID = 0;
    std::uint8_t slot = 0;
    std::uint32_t itemID = 0;  // what is worn; a new id if it was taken off a stack
};

struct UnEquip {
    static constexpr auto packetID = netPacketID::UnEquipedPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t slot = 0;
    std::uint8_t bagPos = 0;
};
struct UnEquiped {
    static constexpr auto packetID = netPacketID::UnEquipedPacketID;
    std::uint8_t bagPos = 0;
    std::uint32_t returned = 0;
    std::uint32_t partnerID = 0;
    std::uint8_t slot = 0;
    std::uint32_t unused = 0;
};

// Several pieces at once.
struct YiJianZhuangBei {
    static constexpr auto packetID = netPacketID::YiJianZhuangBeiPacketID;
    struct Piece {
        std::uint32_t pos = 0;    // in the bag
        std::uint32_t index = 0;  // slot
    };
    std::uint32_t partnerID = 0;
    engine::List<std::uint8_t, Piece> pieces;
};
struct YiJianZhuangBeiDone {
    static constexpr auto packetID = netPacketID::YiJianZhuangBeiPacketID;
    struct Piece {
        std::uint32_t bagPos = 0, returned = 0, slot = 0, itemID = 0;
    };
    std::uint32_t partnerID = 0;
    engine::List<std::uint8_t, Piece> pieces;
};

// Asked for and answered.
struct MoveEquipment {
    static constexpr auto packetID = netPacketID::MoveEquipmentPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t from = 0, to = 0;
};
struct RemoveEquipmentFromBar {
    static constexpr auto packetID = netPacketID::RemoveEquipmentFromBarPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t slot = 0;
};

struct StrengthenItem {
    static constexpr auto packetID = netPacketID::StrengthenItemPacketID;
    enum Mode : std::uint8_t { onceInFurnace = 0, several = 1, once = 2 };
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint8_t mode = once;
};
struct ItemStrengthened {
    static constexpr auto packetID = netPacketID::StrengthenItemPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint16_t strengthenLv = 0;
    std::uint32_t steps = 0;  // in which the new levels are shown; of scriptures, their exp
};
// Treasures and scriptures eat others.
struct StrengthenFaBao {
    static constexpr auto packetID = netPacketID::FaBaoCostFaBaoPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    engine::List<std::uint8_t, std::uint8_t> materials;  // bag positions
};
struct FaBaoStrengthened {
    static constexpr auto packetID = netPacketID::FaBaoCostFaBaoPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint16_t strengthenLv = 0;
    std::uint32_t strengthenExp = 0;
};

// A gem goes in.
struct BaoShiXiangQian {
    static constexpr auto packetID = netPacketID::BaoShiXiangQianPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint16_t gemID = 0;
};
// A gem comes out: asked for and answered.
struct BaoShiChaiChu {
    static constexpr auto packetID = netPacketID::BaoShiChaiChuPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t pos = 0;
    std::uint16_t gemID = 0;
};
// Gems become a better one.
struct BaoShiHeCheng {
    static constexpr auto packetID = netPacketID::BaoShiHeChengPacketID;
    std::uint16_t gemID = 0;
    std::uint8_t count = 0;
    std::uint8_t isProtected = 0;
};
struct BaoShiHeChengDone {
    static constexpr auto packetID = netPacketID::BaoShiHeChengPacketID;
    std::uint8_t result = 0;  // 0 if it worked
    std::uint8_t unused = 0;
    std::array<std::uint16_t, 3> unused2{};
};
struct BaoShiZhuanHuan {
    static constexpr auto packetID = netPacketID::BaoShiZhuanHuanPacketID;
    std::uint16_t first = 0, second = 0;
    std::uint8_t third = 0;
};
struct BaoShiZhuanHuanDone {
    static constexpr auto packetID = netPacketID::BaoShiZhuanHuanPacketID;
    std::uint16_t gemID = 0;
};

struct CompositeEquipment {
    static constexpr auto packetID = netPacketID::EquipmentCompositePacketID;
    std::uint32_t partnerID = 0;  // whose worn pieces may be used too
    std::uint16_t equipmentID = 0;
};
struct EquipmentComposited {
    static constexpr auto packetID = netPacketID::EquipmentCompositePacketID;
    std::uint16_t equipmentID = 0;
};

}  // namespace packet

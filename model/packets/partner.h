/*
 * Declares the messages that describe partners, change them and let them grow. PartnerList brings
 * whole rows; the smaller updates and many of the answers name one partner by partnerID and carry
 * just a few fields, so a receiver needs the row before it can apply them. A request and its
 * answer often share one packetID, so the ID alone does not tell which struct a body holds.
 * Affinity, bonds and shreds are not part of the rows: they travel in packets of their own.
 */
#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The player's partners.
namespace packet {

// All of them, after login.
struct PartnerList {
    static constexpr auto packetID = netPacketID::PartnerListPacketID;
    struct Equipment {
        std::uint32_t itemID = 0;
        std::uint16_t templateID = 0;
        std::uint8_t pos = 0;  // EquipmentType
        std::uint16_t strengthenLv = 0;
        std::uint32_t strengthenExp = 0;
        engine::List<std::uint8_t, std::uint16_t> gems;
    };
    // Three kinds of growth stand side by side, each with its own pair of fields: level with
    // currExp, strengthenLevel with strengthenExp, stars with starExp. The answers to
    // strengthening and to ShengXingPartner bring one pair each, so applying one leaves the other
    // pairs as they are.
    struct Row {
        std::uint32_t partnerID = 0;
        std::uint16_t templateID = 0;
        std::uint32_t currExp = 0;
        std::uint16_t level = 0;
        std::uint32_t totalExp = 0;
        std::uint32_t HP = 0, Attack = 0, Defense = 0;
        std::uint16_t Hit = 0, Dodge = 0, Critical = 0, Block = 0, Cure = 0, BeCure = 0;
        std::uint32_t power = 0;
        std::uint8_t strengthenLevel = 0;
        std::uint32_t strengthenExp = 0;
        std::uint8_t stars = 0;
        std::uint32_t starExp = 0;
        engine::List<std::uint8_t, Equipment> equipment;
    };
    engine::List<std::uint8_t, Row> partners;
};

struct NewPartner {
    static constexpr auto packetID = netPacketID::NewPartnerPacketID;
    // templateID comes before partnerID here, the reverse of PartnerList::Row. The struct is an
    // aggregate, so a positional initialiser written in the row's order would put both values in
    // the wrong members.
    std::uint16_t templateID = 0;
    std::uint32_t partnerID = 0;  // 0: only shown, not given
    std::uint32_t power = 0;
    std::uint8_t show = 0;
    std::uint8_t unused = 0;
};
struct RemovePartner {
    static constexpr auto packetID = netPacketID::RemovePartnerPacketID;
    std::uint32_t partnerID = 0;
};
struct UpdatePartnerExp {
    static constexpr auto packetID = netPacketID::UpdatePartnerExpPacketID;
    std::uint32_t partnerID = 0;
    // Neither totalExp nor the level travels with it; the level has UpdatePartnerLv.
    std::uint32_t currExp = 0;
};
struct UpdatePartnerLv {
    static constexpr auto packetID = netPacketID::UpdatePartnerLvPacketID;
    std::uint32_t partnerID = 0;
    std::uint16_t level = 0;
};
struct UpdatePartnerProperty {
    static constexpr auto packetID = netPacketID::UpdatePartnerPropertyPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t property = 0;  // PlayerProperty
    // Wide enough for HP, but Hit, Dodge and the row's other 16-bit fields end at 65535: a value
    // of 65536 stored in one of them becomes 0.
    std::uint32_t value = 0;
    std::uint8_t show = 0;
};

// A recruit.
struct GetPartner {
    static constexpr auto packetID = netPacketID::GetPartnerPacketID;
    std::uint8_t kind = 0;  // XianGuanHuoBanType
    std::uint8_t count = 1;
    std::uint8_t limited = 0;  // 1 for the limited-time summon
    std::uint8_t free = 0;
};
struct PartnerGot {
    static constexpr auto packetID = netPacketID::GetPartnerPacketID;
    std::uint16_t unused = 0;
};
struct TenPartner {
    static constexpr auto packetID = netPacketID::TenPartnerPacketID;
    // Kinds only, without partnerIDs, so this list can't be used to address the new partners.
    engine::List<std::uint8_t, std::uint16_t> templates;
};
struct QingXian {
    static constexpr auto packetID = netPacketID::QingXianPacketID;
    std::uint8_t unused = 0;
};
struct QingXianResult {
    static constexpr auto packetID = netPacketID::QingXianPacketID;
    std::uint16_t templateID = 0;
};

// A partner grows by consuming others, or by soul points.
struct StrengthenPartner {
    static constexpr auto packetID = netPacketID::StrengthenPartnerPacketID;
    std::uint32_t partnerID = 0;
    engine::List<std::uint8_t, std::uint32_t> consumed;
};
struct PartnerStrengthened {
    static constexpr auto packetID = netPacketID::StrengthenPartnerPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t strengthenLevel = 0;
    std::uint32_t strengthenExp = 0;
};
struct StrengthenPartnerBySoul {
    static constexpr auto packetID = netPacketID::StrengthenPartnerBySoulPacketID;
    std::uint32_t partnerID = 0;
    std::uint16_t count = 1;
};
struct PartnerStrengthenedBySoul {
    static constexpr auto packetID = netPacketID::StrengthenPartnerBySoulPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t strengthenLevel = 0;
    std::uint32_t strengthenExp = 0;
};

struct AdvancePartner {
    static constexpr auto packetID = netPacketID::ImmolateAdvancePakcetID;
    std::uint32_t partnerID = 0;
    std::uint16_t unused = 0;
};
// Brings a templateID where the answers to strengthening bring a level and experience, so the
// outcome of an advance is read as a kind.
struct PartnerAdvanced {
    static constexpr auto packetID = netPacketID::ImmolateAdvancePakcetID;
    std::uint32_t partnerID = 0;
    std::uint16_t templateID = 0;
};

struct ShengXingPartner {
    static constexpr auto packetID = netPacketID::ShengXingPartnerPacketID;
    std::uint32_t partnerID = 0;
    std::uint32_t itemID = 0;
};
struct PartnerShengXing {
    static constexpr auto packetID = netPacketID::ShengXingPartnerPacketID;
    std::uint32_t partnerID = 0;
    std::uint8_t stars = 0;
    std::uint32_t starExp = 0;
};

// Rewards of the bonds.
struct ReceiveXianYuanAward {
    static constexpr auto packetID = netPacketID::ReceiveXianYuanAwardPacketID;
    std::uint8_t xianYuanID = 0;
};
struct XianYuanRecord {
    static constexpr auto packetID = netPacketID::XianYuanRecordPacketID;
    // A value of 5, binary 101, means that bonds 1 and 3 are claimed. The 32 bits reach bonds 1 to
    // 32; an ID of 0 has no bit, and shifting by i - 1 would then be undefined.
    std::uint32_t claimed = 0;  // bond i is bit i - 1
};

// Generals, by kind of partner.
struct General {
    std::uint32_t fuid = 0;
    std::uint8_t haoGanLevel = 0;
    std::uint32_t haoGanExp = 0;  // within the level
};
struct MingJiangList {
    static constexpr auto packetID = netPacketID::MingJiangListPacketID;
    engine::List<std::uint8_t, General> generals;
    // These come as bare numbers with no level or experience, so reading generals alone would miss
    // them.
    engine::List<std::uint8_t, std::uint32_t> withoutAffinity;  // kinds
};
struct AddPartnerHaoGan {
    static constexpr auto packetID = netPacketID::addPartnerHaoGanPacketID;
    std::uint32_t fuid = 0;
    std::uint32_t itemID = 0;  // the gift
    std::uint8_t all = 0;      // 1: every gift in the bag
};
struct PartnerHaoGanAdded {
    static constexpr auto packetID = netPacketID::addPartnerHaoGanPacketID;
    // The whole record, because haoGanExp counts within the level and can't be read without
    // haoGanLevel.
    General general;
};
// Two generals exchange their affinity: asked for and answered.
struct HaoGanHuHuan {
    static constexpr auto packetID = netPacketID::HaoGanHuHuanPacketID;
    // One struct serves both directions, so a member added for the answer would enter the request
    // too.
    std::uint32_t first = 0, second = 0;
};

struct PartnerShreds {
    static constexpr auto packetID = netPacketID::PartnerShredPacketID;
    struct Row {
        std::uint16_t templateID = 0;
        // One byte holds up to 255; a sum of 256 stored here becomes 0.
        std::uint8_t count = 0;
    };
    engine::List<std::uint8_t, Row> shreds;
};
struct UpdatePartnerShred {
    static constexpr auto packetID = netPacketID::UpdatePartnerShredPacketID;
    std::uint16_t templateID = 0;
    std::uint8_t count = 0;
    std::uint8_t notify = 0;
};
struct CompositePartner {
    static constexpr auto packetID = netPacketID::CompositePartnerPacketID;
    std::uint16_t templateID = 0;
};

}  // namespace packet

/*
 * Decides which partners and items the furnace accepts, what they yield and what a rebirth costs,
 * with one overload for partners and one for items. The functions for yield and price don't check
 * admission themselves, so ask maySmelt or mayBeReborn first.
 */
#pragma once
#include <cstddef>
#include <cstdint>

#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/packets/reward.h"

// What the smelting furnace takes. Client and server agree on it.

inline constexpr std::size_t mostSmelted = 5;  // at once

// A partner who has advanced is refused here, though mayBeReborn may take him.
constexpr bool maySmelt(const PartnerTemplateRow& info) {
    return info.itemID != feedingPartner && info.jinjie == 0 && info.quality >= PartnerQuality::copper;
}
constexpr bool maySmelt(const ItemTemplateRow& item) {
    // Treasures are settled by this line alone and need a higher quality than equipment does.
    if (isTreasure(item)) return item.quality >= PartnerQuality::silver && !isTreasureMaterial(item);
    return item.type == ItemType::Equipment && item.quality >= PartnerQuality::iron;
}

// What each becomes in the fire, by its quality. What was spent on it comes back besides.
inline constexpr std::uint16_t copperForTreasures = 104, leafForScriptures = 112;  // they refine
constexpr packet::Reward smeltedFrom(const PartnerTemplateRow& info) {
    // Quality 1 stands at index 0, so quality 3 gives 30 souls. It must lie between 1 and 5, here
    // and for items.
    constexpr std::uint32_t souls[] = {0, 0, 30, 120, 500};
    return packet::points(PlayerPoint::PT_LingHun, souls[info.quality - 1]);
}
constexpr packet::Reward smeltedFrom(const ItemTemplateRow& item) {
    constexpr std::uint32_t materials[] = {0, 0, 0, 1, 3}, stones[] = {0, 1, 3, 8, 15};
    if (!isTreasure(item)) return packet::points(PlayerPoint::PT_XiLianShi, stones[item.quality - 1]);
    return packet::items(item.subType == EquipmentType::FaBao ? copperForTreasures : leafForScriptures,
                         materials[item.quality - 1]);
}

constexpr bool mayBeReborn(const PartnerTemplateRow& info, int level) {
    // There must be something to undo, a level gained or an advance.
    return info.quality >= PartnerQuality::copper && (level > 1 || info.jinjie > 0);
}
constexpr bool mayBeReborn(const ItemTemplateRow& item, int level) {
    if (level == 0) return false;
    if (isTreasure(item)) return item.quality >= PartnerQuality::copper && !isTreasureMaterial(item);
    return item.type == ItemType::Equipment && item.quality >= PartnerQuality::silver;
}

// In ingots.
constexpr std::uint32_t rebirthPrice(const PartnerTemplateRow& info) {
    // A silver partner with jinjie 2 costs 3 * 20 = 60, one of another quality 30.
    return (info.jinjie + 1u) * (info.quality == PartnerQuality::silver ? 20 : 10);
}
constexpr std::uint32_t rebirthPrice(const ItemTemplateRow& item) {
    return isTreasure(item) && item.quality == PartnerQuality::copper ? 20 : 50;
}

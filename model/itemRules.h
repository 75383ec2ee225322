#pragma once
#include <algorithm>
#include <cstdint>
#include <iterator>

#include "model/enumerations.h"
#include "model/tables/itemTables.h"

// What client and server reckon alike about items.

// Treasures and scriptures grow by eating others, and share two slots of a partner's bar.
constexpr bool isTreasure(const ItemTemplateRow& item) {
    return item.type == ItemType::Equipment && item.subType > EquipmentType::TouKui;
}

// Treasures and scriptures that are only there to be eaten by others, or to refine them.
constexpr bool isTreasureMaterial(const ItemTemplateRow& item) {
    constexpr std::uint16_t materials[] = {71, 78, 103, 104, 111, 112, 454, 455};
    return std::ranges::find(materials, item.itemID) != std::end(materials);
}

// Packs and chests are opened; other things are used.
constexpr bool isContainer(const ItemTemplateRow& item) {
    return item.type == ItemType::ConsumableItem &&
           (item.subType == ConsumableItemType::Chest || item.subType == ConsumableItemType::Pack);
}

// Coins for strengthening a piece to that level; 0 where the table has none.
std::uint32_t strengthenCost(int subType, int level, int quality);
// For all levels up to that one: whoever sells the piece gets them back.
std::uint32_t strengthenCostAll(const ItemTemplateRow& item, int level);

#pragma once
#include <algorithm>
#include <cstdint>
#include <map>

#include "model/tables/itemTables.h"

// What client and server agree on about gifts for generals.

// Some serve to compose equipment, too. So many of them stay when all gifts are given at once: enough for one piece.
inline int keptForComposing(const std::map<std::uint32_t, EquipmentCompositeInfo>& recipes, std::uint16_t gift) {
    int most = 0;
    for (const auto& [equipment, recipe] : recipes)
        for (const auto& [itemID, count] : recipe.materials(true))
            if (itemID == gift) most = std::max(most, count);
    return most;
}

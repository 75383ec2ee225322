/*
 * Looks up the coins for strengthening by subtype, level and quality, and adds them up over the
 * levels of a piece. What the table lacks counts as 0 instead of failing.
 */
#include "model/itemRules.h"

#include <map>

#include "engine/gameTable.h"

namespace {

// By subtype and level.
const engine::FromTables<std::map<std::pair<int, int>, StrengthenConsumption>> strengthenCosts{+[] {
    std::map<std::pair<int, int>, StrengthenConsumption> costs;
    for (const auto& row : engine::readTable<StrengthenConsumption>("xml/strengthenconsumption.xml"))
        costs[{row.subtype, row.itemlv}] = row;
    return costs;
}};

}  // namespace

std::uint32_t strengthenCost(int subType, int level, int quality) {
    const StrengthenConsumption* const row = engine::lookUp(*strengthenCosts, std::pair(subType, level));
    // Qualities count from 1. Quality 0 wraps to a huge column, so the one check against the size
    // refuses both ends.
    const auto column = static_cast<std::size_t>(quality - 1);
    return row && column < row->quality.size() ? row->quality[column] : 0;
}

std::uint32_t strengthenCostAll(const ItemTemplateRow& item, int level) {
    std::uint32_t sum = 0;
    if (item.type == ItemType::Equipment)
        for (int step = 1; step <= level; ++step) sum += strengthenCost(item.subType, step, item.quality);
    return sum;
}

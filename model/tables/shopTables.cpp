/*
 * Finds the highest level that the total reaches, whatever the order of the rows; 0 if none.
 */
#include "model/tables/shopTables.h"

#include <algorithm>

int levelByVipExp(const std::vector<VipExpRow>& levels, std::uint32_t total) {
    int reached = 0;
    for (const VipExpRow& level : levels)
        if (level.exp <= total) reached = std::max<int>(reached, level.lv);
    return reached;
}

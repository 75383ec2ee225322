/*
 * Prices a counter's next use and finds the extra uses for a VIP level.
 */
#include "model/tables/timesTables.h"

#include <algorithm>

std::uint32_t TimesRule::costAfter(int used) const {
    if (used < freeTimes) return 0;
    // With 2 free, a first cost of 10 and steps of 5, used = 4 gives 20. 64 bits keep it from
    // wrapping before the cap.
    const auto cost = defaultUseCost + std::uint64_t(used - freeTimes) * costIncreasePerTimes;
    return static_cast<std::uint32_t>(std::min<std::uint64_t>(cost, maxCost ? maxCost : UINT32_MAX));
}

int extraTimes(const std::vector<VipExtraTimes>& table, int key, int vipLevel) {
    const auto row = std::find_if(table.rbegin(), table.rend(), [&](const VipExtraTimes& extra) {
        return extra.timesCDkey == key && extra.vipLevel <= vipLevel;
    });
    return row == table.rend() ? 0 : row->times;
}

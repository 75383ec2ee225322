#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

// arealingqiaward.xml, best ranks first: what a rank earns a day.
struct LingQiAward {
    std::uint8_t id = 0;
    std::int32_t minRank = 0, maxRank = 0;  // -1 for all that are worse
    std::uint32_t lingQi = 0;

    bool holds(std::uint32_t rank) const {
        return maxRank == -1 || (std::int64_t{minRank} <= rank && rank <= std::int64_t{maxRank});
    }
};
// 0 for no rank.
inline std::uint32_t lingQiOf(const std::vector<LingQiAward>& awards, std::uint32_t rank) {
    const auto award = std::ranges::find_if(awards, [rank](const LingQiAward& row) { return row.holds(rank); });
    return rank && award != awards.end() ? award->lingQi : 0;
}

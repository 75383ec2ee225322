#pragma once
#include <cstdint>

// arealingqiaward.xml, best ranks first: what a rank earns a day.
struct LingQiAward {
    std::uint8_t id = 0;
    std::int32_t minRank = 0, maxRank = 0;  // -1 for all that are worse
    std::uint32_t lingQi = 0;

    bool holds(std::uint32_t rank) const {
        return maxRank == -1 || (std::int64_t{minRank} <= rank && rank <= std::int64_t{maxRank});
    }
};

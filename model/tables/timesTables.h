#pragma once
#include <cstdint>
#include <string>

#include "engine/table.h"

// timescdconfig.xml: the rule of a daily counter.
struct TimesRule {
    std::uint16_t timesCDkey = 0;  // TimesCDType
    std::uint16_t times = 0;       // uses a day
    std::string cd;                // seconds to wait after a use
    std::uint32_t yuanBao = 0;
    std::uint32_t defaultUseCost = 0;        // of the first use that costs
    std::uint32_t costIncreasePerTimes = 0;  // for each further one
    std::uint8_t pointType = 0;              // PlayerPoint
    std::uint16_t freeTimes = 0;             // uses before any costs
    std::uint32_t maxCost = 0;               // of one use; 0 for no limit
    std::uint16_t cishu = 0;

    // What the next use costs after that many.
    std::uint32_t costAfter(int used) const;
};

// vipextratimes.xml: further uses from a VIP level on. The last row that fits counts.
struct VipExtraTimes {
    std::uint8_t vipLevel = 0;
    std::uint16_t timesCDkey = 0;
    std::uint16_t times = 0;
    std::uint8_t isadd = 0;

    static constexpr engine::ColumnName columnNames[] = {{"timesCDkey", "cdTimeskey"}};
};
// What a VIP level adds to a counter.
int extraTimes(const std::vector<VipExtraTimes>& table, int key, int vipLevel);

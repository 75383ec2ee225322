#pragma once
#include <algorithm>
#include <cstdint>

#include "model/growthRules.h"

// What client and server agree on about the altar.

inline constexpr std::uint32_t keepingPrice = 300;  // ingots that save a part of the donor's exp
inline constexpr int keepingVipLevel = 5;

// The soul points that a partner gives who is offered.
constexpr std::uint32_t offeredWorth(int quality, std::uint32_t totalExp) {
    constexpr std::uint32_t byQuality[] = {150, 250, 800, 2400, 8000};
    return byQuality[std::clamp(quality - 1, 0, 4)] + savedExp(totalExp);
}

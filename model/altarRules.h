#pragma once
#include <algorithm>
#include <cstdint>

#include "model/growthRules.h"

// What client and server agree on about the altar.

inline constexpr std::uint32_t keepingPrice = 300;  // ingots that save a part of the donor's exp
inline constexpr int keepingVipLevel = 5;

// The soul points that a partner gives who is offered: no less than the exp that he would give to who consumes him.
constexpr std::uint32_t offeredWorth(const PartnerTemplateRow& info, std::uint16_t level, std::uint32_t totalExp) {
    constexpr std::uint32_t byQuality[] = {800, 2400, 8000};  // from copper on
    const int rank = std::min(info.quality - PartnerQuality::copper, 2);
    return (rank < 0 ? devotedExp(info, level) : byQuality[rank]) + savedExp(totalExp);
}

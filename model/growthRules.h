#pragma once
#include <cstddef>
#include <cstdint>

#include "model/enumerations.h"
#include "model/tables/partnerTables.h"

// What partners take and give when they grow. Client and server agree on it.

inline constexpr std::uint16_t feedingPartner = 393;  // he never grows himself: he is there to be consumed
inline constexpr std::size_t mostConsumed = 5;        // at once

constexpr bool isConsumable(const PartnerTemplateRow& info) {
    constexpr std::uint16_t feedingKind = 50;
    return info.fuid == feedingKind || info.quality < PartnerQuality::copper;
}

// The exp that he gives to the partner who consumes him. Each point of exp costs a coin.
constexpr std::uint32_t devotedExp(const PartnerTemplateRow& info, std::uint16_t level) {
    if (info.itemID == feedingPartner) return 1000;
    const std::uint32_t byQuality = info.quality == PartnerQuality::wood   ? 190
                                    : info.quality == PartnerQuality::iron ? 290
                                                                           : 0;
    return level * 10u + byQuality;
}

inline constexpr std::uint32_t firstExp = 10;  // everybody comes with it
// Of the exp that he has gathered since, what outlasts him as soul points.
constexpr std::uint32_t savedExp(std::uint32_t totalExp) { return (totalExp - firstExp) / 5 * 4; }

// Of one partner; more can't be told.
inline constexpr std::uint32_t mostShreds = 255;
// Pieces of a partner that make a whole one.
constexpr std::uint32_t shredsNeeded(const PartnerTemplateRow& info) {
    return info.quality < PartnerQuality::silver ? 15 : 30;
}

// Ingots for two generals of that quality who exchange the player's affinity.
constexpr std::uint32_t affinityExchangePrice(int quality) { return quality == PartnerQuality::silver ? 50 : 25; }

// Coins for the advance from a step to the next one.
constexpr std::uint32_t advanceCoins(int step) { return 20000u << step; }

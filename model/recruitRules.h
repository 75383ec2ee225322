#pragma once
#include <array>
#include <cstdint>

#include "model/tables/partnerTables.h"

// What client and server agree on about the inn's draws.

inline constexpr std::uint16_t recruitToken = 445;  // pays the plain one
// In ingots.
inline constexpr std::uint32_t betterDrawPrice = 88, bestDrawPrice = 288, tenDrawsPrice = 2736;
// By XianGuanHuoBanType, in percent, from wood to gold.
inline constexpr std::array<std::array<int, 5>, 4> drawChances{
    {{}, {55, 35, 10, 0, 0}, {0, 35, 52, 13, 0}, {0, 0, 62, 32, 6}}};

inline constexpr std::uint16_t storyHero = 217;  // every player has him from the start, and only once

inline bool visitsInn(const PartnerTemplateRow& hero) { return hero.jinjie == 0 && hero.itemID != storyHero; }

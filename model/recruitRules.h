#pragma once
#include <cstdint>

#include "model/tables/partnerTables.h"

// What client and server agree on about the inn's draws.

inline constexpr std::uint16_t recruitToken = 445;  // pays the plain one
// In ingots.
inline constexpr std::uint32_t betterDrawPrice = 88, bestDrawPrice = 288, tenDrawsPrice = 2736;

inline constexpr std::uint16_t storyHero = 217;  // every player has him from the start, and only once

inline bool visitsInn(const PartnerTemplateRow& hero) { return hero.jinjie == 0 && hero.itemID != storyHero; }

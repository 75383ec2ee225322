#pragma once
#include <cstdint>

// What client and server agree on about the inn's draws.

inline constexpr std::uint16_t recruitToken = 445;  // pays the plain one
// In ingots.
inline constexpr std::uint32_t betterDrawPrice = 88, bestDrawPrice = 288, tenDrawsPrice = 2736;

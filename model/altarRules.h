#pragma once
#include <cstdint>

// What client and server agree on about the altar.

inline constexpr std::uint32_t keepingPrice = 300;  // ingots that save a part of the donor's exp
inline constexpr int keepingVipLevel = 5;

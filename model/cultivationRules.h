#pragma once
#include <cstdint>

#include "engine/columnName.h"

// What client and server agree on about cultivating.

// xiuxiantemplate.xml: what a cushion brings.
struct XiuXianRow {
    std::uint8_t xiuXianID = 1;  // 1 to 5
    std::uint16_t useTime = 0;   // minutes
    std::uint32_t tongQian = 0, yuPai = 0;
};

inline constexpr int bestCushion = 5, mostBlessing = 30;
inline constexpr int buddhaVipLevel = 7, mostBuddhas = 3;
inline constexpr std::uint16_t cushionCharm = 144;  // draws another cushion

// The charms that bring a cushion: 141 the white cloud, then the lotus and the golden seat.
constexpr std::uint16_t charmFor(int seat) { return static_cast<std::uint16_t>(140 + seat); }
constexpr int cushionOf(int seat) { return 2 + seat; }

// How many of a hundred a robber takes, who gains less from the weak.
constexpr int robbedShare(int robberLevel, int level) {
    const int gap = robberLevel - level;
    return gap <= 2 ? 20 : gap <= 5 ? 10 : 5;
}
constexpr std::uint32_t shareOf(std::uint32_t amount, int percent) {
    return static_cast<std::uint32_t>((std::uint64_t{amount} * static_cast<std::uint64_t>(percent) + 99) / 100);
}

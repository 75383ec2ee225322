#pragma once
#include <cstdint>

#include "model/enumerations.h"

// What client and server agree on about snatching shards of treasures.

inline constexpr int snatchTenLevel = 50;  // from here on ten at once
inline constexpr std::uint16_t truceToken = 444, energyPotion = 443;
inline constexpr std::uint32_t truceIngots = 20;

// Players have ids above those of whom the game itself lets hold a shard.
constexpr bool isSystemHolder(std::uint64_t playerID) { return playerID >> 32 == 0; }

// In percent, once the fight is won.
constexpr int snatchChance(int quality, bool fromSystemHolder) {
    if (fromSystemHolder && quality == PartnerQuality::silver) return 50;
    if (fromSystemHolder && quality == PartnerQuality::gold) return 25;
    return 75;
}

// So many lost snatches a day give their energy back. Without an end to that, losing on purpose would bring exp and
// coins without end, too.
inline constexpr int consoledSnatches = 30;

#pragma once
#include <algorithm>
#include <cstdint>
#include <span>

// Which places of the line-up a player's level has opened. Client and server agree on it.

inline constexpr int FormationSlotCount = 6;  // as many on the bench

inline constexpr int formationLevels[] = {1, 1, 4, 7, 12, 16};
inline constexpr int benchLevels[] = {25, 30, 40, 50, 60, 70};
inline constexpr int assistantLevel = 25;

constexpr int openSlots(std::span<const int> levels, int playerLevel) {
    return static_cast<int>(std::ranges::count_if(levels, [=](int level) { return playerLevel >= level; }));
}

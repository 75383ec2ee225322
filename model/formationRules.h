#pragma once
#include <algorithm>
#include <cstdint>
#include <span>

#include "model/partnerValues.h"

// Which places of the line-up a player's level has opened, and what the bench is for. Client and server agree on it.

inline constexpr int FormationSlotCount = 6;  // as many on the bench

inline constexpr int formationLevels[] = {1, 1, 4, 7, 12, 16};
inline constexpr int benchLevels[] = {25, 30, 40, 50, 60, 70};
inline constexpr int assistantLevel = 25;

// Each who sits on the bench adds a part of his attack, defence and life to those of everybody who fights.
inline constexpr std::uint32_t benchPercent = 5;
constexpr std::uint32_t lentFromBench(std::uint32_t value) { return value * benchPercent / 100; }
inline void lendFromBench(const PartnerValues& his, PartnerValues& to) {
    to.HP += lentFromBench(his.HP);
    to.Attack += lentFromBench(his.Attack);
    to.Defense += lentFromBench(his.Defense);
}

constexpr int openSlots(std::span<const int> levels, int playerLevel) {
    return static_cast<int>(std::ranges::count_if(levels, [=](int level) { return playerLevel >= level; }));
}

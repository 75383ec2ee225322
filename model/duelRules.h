#pragma once
#include <cstdint>

// Fights against other players: what one costs, in PT_NaiLi, and how much of it grows back.
inline constexpr std::uint32_t energyOfDuel = 2, fullEnergy = 25;

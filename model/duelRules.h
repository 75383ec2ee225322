#pragma once
#include <cstdint>

// Fights against other players: what one costs, in PT_NaiLi, and how much of it grows back.
inline constexpr std::uint32_t energyOfDuel = 2, fullEnergy = 25;

// What every one of them pays besides. A defeat gives the energy back.
struct DuelGains {
    std::uint32_t exp, coins, energy;
};
constexpr DuelGains duelGains(int playerLv, bool won) {
    const auto level = static_cast<std::uint32_t>(playerLv);
    return won ? DuelGains{2 * level, 100 * level, 0} : DuelGains{level, 20 * level, energyOfDuel};
}

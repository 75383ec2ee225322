#pragma once
#include <cstdint>

// What client and server agree on about the world's boss.

inline constexpr int bossHours[] = {12, 20};     // when he comes, every day
inline constexpr std::int64_t bossStays = 1800;  // seconds, unless he falls
inline constexpr std::uint32_t coinsForGuWu = 1000, ingotsForGuWu = 10;
inline constexpr int mostGuWu = 100;                                      // percent
inline constexpr std::uint32_t yuPaiForAttack = 10;                       // in jade, for each attack
inline constexpr std::uint32_t coinsForBoss = 1000, yuPaiForBoss = 1000;  // for all who have struck
inline constexpr std::uint32_t ingotsForKill = 50;                        // for the last blow

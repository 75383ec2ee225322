#pragma once
#include <array>
#include <cstdint>

// What the festivals pay, for client and server.

// The money tree: more for each level.
constexpr std::uint32_t moneyTreeGold(int playerLv) {
    return 10000 + (static_cast<std::uint32_t>(playerLv) - 1) * 1000;
}

// The wishing pool gives back a part of what was spent in seven days.
constexpr std::uint32_t wishesRefund(std::uint32_t spent) {
    const std::uint64_t percent = spent <= 1000 ? 5 : spent <= 3000 ? 10 : spent <= 5000 ? 15 : 20;
    return static_cast<std::uint32_t>(spent * percent / 100);
}

// Meals are served every six hours and stay warm for two.
inline constexpr std::uint32_t mealPeriod = 6 * 3600, mealLasts = 2 * 3600;

// The festival's bowl opens for so many yuan.
inline constexpr std::array<std::uint16_t, 4> moonBowlTiers{28, 58, 98, 198};
// The festival's lanterns: items 402 to 405.
inline constexpr std::array<std::uint16_t, 4> lanterns{402, 403, 404, 405};

#pragma once
#include <algorithm>
#include <cstdint>

// What client and server agree on about meditation.

inline constexpr int gardenHalls = 4, gardenPlaces = 4;
inline constexpr int secondPartnerVipLevel = 4;
inline constexpr std::int64_t meditationLasts = 4 * 3600;

// Exp a minute for each partner who meditates.
constexpr std::uint32_t gardenExp(int hall) { return hall == 0 ? 40 : 65; }
constexpr std::uint32_t gardenExp(int hall, std::int64_t start, std::int64_t now) {
    return static_cast<std::uint32_t>(std::max<std::int64_t>(0, (now - start) / 60)) * gardenExp(hall);
}

// What keeps others from the player's place, and for how many hours: half of a meditation or all of it.
struct Protection {
    std::uint16_t itemID;
    int hours;
};
inline constexpr Protection protections[] = {{119, 2}, {120, 4}};

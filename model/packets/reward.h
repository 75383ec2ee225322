#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

#include "model/enumerations.h"

namespace packet {

// What a player gets: an item, a partner, shreds of one, or a point.
struct Reward {
    std::uint8_t type = 0;     // GetGameItemType
    std::uint16_t itemID = 0;  // of the template, or PlayerPoint
    std::uint32_t number = 1;
};

// The two kinds that the code lists itself: `points(PlayerPoint::PT_YuanBao, 100)`, `items(402, 3)`.
constexpr Reward points(int kind, std::uint32_t number) {
    return {GetGameItemType::Point, static_cast<std::uint16_t>(kind), number};
}
constexpr Reward items(std::uint16_t itemID, std::uint32_t number) { return {GetGameItemType::Item, itemID, number}; }

// Adds to a list that names each thing once: a point and an item of the same number stay apart.
inline void addTo(std::vector<Reward>& rewards, const Reward& more) {
    const auto same = std::ranges::find_if(
        rewards, [&](const Reward& held) { return held.type == more.type && held.itemID == more.itemID; });
    if (same == rewards.end())
        rewards.push_back(more);
    else
        same->number += more.number;
}

}  // namespace packet

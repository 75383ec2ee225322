#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

namespace packet {

// What a player gets: an item, a partner, shreds of one, or a point.
struct Reward {
    std::uint8_t type = 0;     // GetGameItemType
    std::uint16_t itemID = 0;  // of the template, or PlayerPoint
    std::uint32_t number = 1;
};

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

#pragma once
#include <cstdint>

namespace packet {

// What a player gets: an item, a partner, shreds of one, or a point.
struct Reward {
    std::uint8_t type = 0;     // GetGameItemType
    std::uint16_t itemID = 0;  // of the template, or PlayerPoint
    std::uint32_t number = 1;
};

}  // namespace packet

#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <ranges>

// What client and server agree on about a player: his name and head, what he says, and his levels.

inline constexpr std::size_t longestRoleName = 15;  // in bytes: five Chinese characters
inline constexpr std::size_t longestChatLine = 90;

// Of a full chat, the oldest first: the line that makes room. Everybody's last words stay, or one who talks much would
// push out what others have whispered.
template <std::ranges::forward_range Lines>
auto leastMissed(Lines&& lines) {
    const auto hasSaidMore = [&](const auto& line) {
        return std::ranges::count_if(lines, [&](const auto& each) { return each.playerID == line.playerID; }) > 1;
    };
    const auto found = std::ranges::find_if(lines, hasSaidMore);
    return found == std::ranges::end(lines) ? std::ranges::begin(lines) : found;
}

// A new name costs one card, or yuanbao for those who have none.
inline constexpr std::uint16_t renameCard = 487;
inline constexpr std::uint32_t renamePrice = 100;

// Partner templates whose heads every player may choose.
inline constexpr std::uint16_t baseHeads[] = {1, 9, 17, 25, 33, 41};

// What each new level brings; the energy in PT_NaiLi.
inline constexpr std::uint32_t ingotsForLevel = 10, energyForLevel = 20;

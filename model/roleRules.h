#pragma once
#include <cstddef>
#include <cstdint>

// What client and server agree on about a player: his name and head, what he says, and his levels.

inline constexpr std::size_t longestRoleName = 15;  // in bytes: five Chinese characters
inline constexpr std::size_t longestChatLine = 90;

// A new name costs one card, or yuanbao for those who have none.
inline constexpr std::uint16_t renameCard = 487;
inline constexpr std::uint32_t renamePrice = 100;

// Partner templates whose heads every player may choose.
inline constexpr std::uint16_t baseHeads[] = {1, 9, 17, 25, 33, 41};

// What each new level brings; the energy in PT_NaiLi.
inline constexpr std::uint32_t ingotsForLevel = 10, energyForLevel = 20;

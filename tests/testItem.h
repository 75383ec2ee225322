#pragma once
#include <cstdint>

// Equipment that several tests use.
namespace TestItem {
inline constexpr std::uint16_t knife = 1, sword = 9, helmet = 12, silverSword = 65;
}

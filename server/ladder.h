#pragma once
#include <cstdint>

// What a player has become on the ladder, a row of official.xml; 0 for nothing yet.
std::uint8_t officialPostOf(std::uint64_t playerID);

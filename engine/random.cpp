#include "engine/random.h"

#include <ctime>

namespace engine {

Random chance(static_cast<std::uint64_t>(std::time(nullptr)));

// SplitMix64: standard distributions would draw differently with each standard library.
std::uint64_t Random::next() {
    state_ += 0x9e3779b97f4a7c15;
    std::uint64_t mixed = state_;
    mixed = (mixed ^ mixed >> 30) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ mixed >> 27) * 0x94d049bb133111eb;
    return mixed ^ mixed >> 31;
}

std::int64_t Random::between(std::int64_t first, std::int64_t last) {
    if (last <= first) return first;
    const std::uint64_t count = static_cast<std::uint64_t>(last) - static_cast<std::uint64_t>(first) + 1;
    if (count == 0) return static_cast<std::int64_t>(next());
    // Draws above the last whole multiple of `count` would favour the low numbers.
    const std::uint64_t tooHigh = UINT64_MAX - UINT64_MAX % count;
    std::uint64_t drawn = next();
    while (drawn >= tooHigh) drawn = next();
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(first) + drawn % count);
}

double Random::fraction() { return static_cast<double>(next() >> 11) * 0x1p-53; }

}  // namespace engine

#pragma once
#include <algorithm>
#include <cmath>
#include <compare>
#include <cstdint>
#include <string>
#include <vector>

namespace art {

// Sound, from -1 to 1, so many times a second.
using Samples = std::vector<double>;
constexpr int rate = 22050;

// The same noise each time, so that the same text gives the same file.
struct Noise {
    std::uint32_t state = 1;
    double next() {
        state = state * 1664525u + 1013904223u;
        return static_cast<double>(state >> 8) / 8388608.0 - 1;
    }
};

// What an instrument plays. "A4~B4" glides from the first pitch to the second.
struct Note {
    double pitch, to, seconds;
    double after(double time, double glide) const {
        return pitch == to ? pitch : pitch * std::pow(to / pitch, std::min(time / glide, 1.0));
    }
    auto operator<=>(const Note&) const = default;
};

// Throws, with the name, if there is no such instrument. A new one is a function in instruments.cpp.
using Instrument = Samples (*)(const Note&);
Instrument instrument(const std::string& name);

}  // namespace art

#pragma once
#include "client/client.h"

namespace colorLib {
inline constexpr Color Black{0, 0, 0}, White{255, 255, 255}, Red{255, 0, 0}, Green{0, 255, 0}, Blue{43, 172, 255},
    Yellow{255, 255, 0}, Purple{237, 35, 255}, Magenta{255, 0, 255}, Pink{240, 125, 250}, Orange{255, 245, 45};
// On paper: what is missing, full or lost.
inline constexpr Color BadInk{196, 48, 43};
}  // namespace colorLib

// Colours by quality, 1 to 5; what has none looks like 1.
constexpr std::size_t qualityPlace(int quality) { return quality >= 1 && quality <= 5 ? quality - 1 : 0; }
// Of a name on dark grounds, and on paper.
constexpr Color getColorByQuality(int quality) {
    using namespace colorLib;
    constexpr Color colors[] = {White, Green, Blue, Purple, Orange};
    return colors[qualityPlace(quality)];
}
constexpr Color getInkByQuality(int quality) {
    constexpr Color colors[] = {{90, 31, 18}, {40, 120, 28}, {24, 92, 178}, {134, 40, 184}, {200, 84, 8}};
    return colors[qualityPlace(quality)];
}
// For markup, a little clearer: "fd45ff".
constexpr const char* getColorStrByQuality(int quality) {
    constexpr const char* colors[] = {"ffffff", "00ff00", "2bacff", "fd45ff", "fff000"};
    return colors[qualityPlace(quality)];
}

// The colour of a post on the ladder of the gods: white for the lowest, orange above all others.
constexpr Color getFSBPostColor(int post) {
    using namespace colorLib;
    if (post < 1 || post > 20) return Orange;
    return post <= 6 ? White : post <= 12 ? Green : post <= 16 ? Blue : Purple;
}

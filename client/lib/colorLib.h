#pragma once
#include "engine/geometry.h"

// The colours that names, numbers and signs share.
namespace colorLib {

using engine::Color;

inline constexpr Color Black{0, 0, 0}, White{255, 255, 255}, Red{255, 0, 0}, Green{0, 255, 0}, Blue{43, 172, 255},
    Yellow{255, 255, 0}, Purple{237, 35, 255}, Magenta{255, 0, 255}, Pink{240, 125, 250}, Orange{255, 245, 45};

// A hero's or an item's quality, 1 to 5; what has none is white.
constexpr Color getColorByQuality(int quality) {
    constexpr Color colors[] = {White, Green, Blue, Purple, Orange};
    return quality >= 1 && quality <= 5 ? colors[quality - 1] : White;
}
// The same for markup, a little clearer: <font color='#fd45ff'>.
constexpr const char* getColorStrByQuality(int quality) {
    constexpr const char* colors[] = {"ffffff", "00ff00", "2bacff", "fd45ff", "fff000"};
    return colors[quality >= 1 && quality <= 5 ? quality - 1 : 0];
}

// A post on the ladder of the gods, 1 to 20; beyond that there are no posts but the highest.
constexpr Color getFSBPostColor(int rank) {
    if (rank < 1 || rank > 20) return Orange;
    return rank <= 6 ? White : rank <= 12 ? Green : rank <= 16 ? Blue : Purple;
}

}  // namespace colorLib

/*
 * Carries a change of one colour over to the colours that were drawn from it. The three hex
 * colours are read into OKLab, the step from the first to the second is applied to the third, and
 * the result is written back as hex digits. Nothing is kept between calls.
 */
#include "tools/colour.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace art {
namespace {

// OKLab, as lightness, colourfulness and hue: equal steps look equal there, so a shade stays a shade in any colour.
struct Shade {
    double light = 0, chroma = 0, hue = 0;
};

Shade read(const std::string& hex) {
    std::array<double, 3> c{};
    for (std::size_t part = 0; part < 3; ++part) {
        const double value = std::stoi(hex.substr(1 + 2 * part, 2), nullptr, 16) / 255.0;
        // Undoes the sRGB curve, since the matrices below expect linear light.
        c[part] = value <= 0.04045 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4);
    }
    const double l = std::cbrt(0.4122214708 * c[0] + 0.5363325363 * c[1] + 0.0514459929 * c[2]);
    const double m = std::cbrt(0.2119034982 * c[0] + 0.6806995451 * c[1] + 0.1073969566 * c[2]);
    const double s = std::cbrt(0.0883024619 * c[0] + 0.2817188376 * c[1] + 0.6299787005 * c[2]);
    const double a = 1.9779984951 * l - 2.4285922050 * m + 0.4505937099 * s;
    const double b = 0.0259040371 * l + 0.7827717662 * m - 0.8086757660 * s;
    return {0.2104542553 * l + 0.7936177850 * m - 0.0040720468 * s, std::hypot(a, b), std::atan2(b, a)};
}

std::string write(const Shade& shade) {
    const double a = shade.chroma * std::cos(shade.hue), b = shade.chroma * std::sin(shade.hue);
    const double l = std::pow(shade.light + 0.3963377774 * a + 0.2158037573 * b, 3);
    const double m = std::pow(shade.light - 0.1055613458 * a - 0.0638541728 * b, 3);
    const double s = std::pow(shade.light - 0.0894841775 * a - 1.2914855480 * b, 3);
    const std::array<double, 3> c{4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
                                  -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
                                  -0.0041960863 * l - 0.7034186147 * m + 1.7076147010 * s};
    std::string hex = "#";
    for (double value : c) {
        // A shade can lie outside what the screen can show. Without the clamp a part could need
        // more than two digits, or be negative where the power has no result.
        value = std::clamp(value, 0.0, 1.0);
        value = value <= 0.0031308 ? value * 12.92 : 1.055 * std::pow(value, 1 / 2.4) - 0.055;
        hex += fmt::format("{:02x}", static_cast<int>(std::lround(value * 255)));
    }
    return hex;
}

}  // namespace

std::string follow(const std::string& base, const std::string& related, const std::string& changed) {
    const Shade from = read(base), to = read(related);
    Shade result = read(changed);
    // A darker relative keeps its share of the lightness, a lighter one its share of the distance
    // to white. From 0.5 to 0.25, a new 0.8 becomes 0.4; from 0.5 to 0.75, it becomes 0.9.
    if (to.light <= from.light)
        result.light *= to.light / std::max(from.light, 0.01);
    else
        result.light = 1 - (1 - result.light) * (1 - to.light) / std::max(1 - from.light, 0.01);
    // The hue of a near grey means little and its tiny chroma would make the ratio huge, so then
    // the new colour keeps its own hue and chroma.
    const bool coloured = from.chroma > 0.02 && to.chroma > 0.02;
    if (coloured) result.hue += to.hue - from.hue;
    result.chroma *= coloured ? std::min(to.chroma / from.chroma, 1.6) : 1;
    return write(result);
}

}  // namespace art

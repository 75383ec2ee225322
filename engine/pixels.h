#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: red, green, blue, alpha, with the colours already multiplied by alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;
    std::uint8_t* at(int x, int y) { return &bytes[4 * (static_cast<std::size_t>(y) * width + x)]; }
    const std::uint8_t* at(int x, int y) const { return &bytes[4 * (static_cast<std::size_t>(y) * width + x)]; }
    Pixels part(int left, int top, int partWidth, int partHeight) const;
};

// The file that holds a picture: "name@2x.png" goes before "name.png", and has 2 pixels in a point. Empty if there is
// none.
std::string pictureFile(std::string_view path, float& pixelsInAPoint);
// Reads a picture file (PNG). Empty pixels when it is missing or, with a clear line, broken.
Pixels readPicture(std::string_view path, float& pixelsInAPoint);

}  // namespace engine

#pragma once
#include <string_view>
#include <vector>

#include "engine/font.h"

namespace engine {

// Measures are in points and hold for what a TextLabel without a box shows (but for the margin of an outline).
float textWidth(const Font& font, std::string_view text);
// The height of a line, and of its baseline above the line's bottom edge.
float lineHeight(const Font& font);
float baseline(const Font& font);

struct TextLine {
    std::size_t begin = 0, end = 0;  // in the text, without the line feed and the blanks at which it was broken
    int width = 0;                   // in quarters of a device pixel
};
// Appends the text's lines: broken at line feeds and, if a width (in device pixels) is given, where it is full.
// Chinese breaks anywhere but before closing and after opening marks; other words stay whole if they fit a line.
void breakLines(const DeviceFont& font, std::string_view text, int width, std::vector<TextLine>& lines);

}  // namespace engine

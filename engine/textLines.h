#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/font.h"

namespace engine {

// Measures are in points and hold for what a TextLabel without a box shows (but for the margin of an outline).
float textWidth(const Font& font, std::string_view text);
float lineHeight(const Font& font);

struct TextLine {
    std::size_t begin = 0, end = 0;  // in the text, without the line feed and the blanks at which it was broken
    int width = 0;                   // in quarters of a device pixel
};
// A part of a text in one font: from the end of the run before it to its own.
struct TextRun {
    DeviceFont font;
    std::size_t end = 0;
};
inline const TextRun& runAt(std::span<const TextRun> runs, std::size_t place) {
    while (runs.size() > 1 && runs.front().end <= place) runs = runs.subspan(1);
    return runs.front();
}
// Appends the text's lines: broken at line feeds and, if a width (in device pixels) is given, where it is full.
// Chinese breaks anywhere but before closing and after opening marks; other words stay whole if they fit a line.
void breakLines(std::span<const TextRun> runs, std::string_view text, int width, std::vector<TextLine>& lines);
inline void breakLines(const DeviceFont& font, std::string_view text, int width, std::vector<TextLine>& lines) {
    const TextRun whole{font, text.size()};
    breakLines({&whole, 1}, text, width, lines);
}
// Moves the last break of each paragraph to where a reader pauses, if no line grows by it: behind a clause. Centred
// lines become about equally long, and no last line is a single character.
void settleEnds(std::span<const TextRun> runs, std::string_view text, bool centred, std::span<TextLine> lines);

}  // namespace engine

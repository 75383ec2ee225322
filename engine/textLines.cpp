#include "engine/textLines.h"

#include "engine/display.h"
#include "engine/utf8.h"

namespace engine {

namespace {

constexpr std::u32string_view closing = U",.;:?!)]}%”’…，。、；：？！）】》」』〉〕％·—～";
constexpr std::u32string_view opening = U"([{“‘（【《「『〈〔￥$";

bool ofWord(char32_t character) { return character > ' ' && character < 0x2E80 && character != U'…'; }

bool canBreak(char32_t before, char32_t after) {
    if (before == ' ') return true;
    if (closing.find(after) != closing.npos || opening.find(before) != opening.npos) return false;
    return !ofWord(before) || !ofWord(after);
}

}  // namespace

float textWidth(const Font& font, std::string_view text) {
    const DeviceFont device(font);
    int pen = 0;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = readCharacter(text, at);
        pen = DeviceFont::start(pen, character) + device.advance(character);
    }
    return static_cast<float>(pen) / DeviceFont::quarters / display.pixelsInAPoint();
}

float lineHeight(const Font& font) {
    const DeviceFont device(font);
    return static_cast<float>(device.ascent + device.descent) / display.pixelsInAPoint();
}

void breakLines(std::span<const TextRun> runs, std::string_view text, int width, std::vector<TextLine>& lines) {
    const int room = width > 0 ? width * DeviceFont::quarters : std::numeric_limits<int>::max();
    TextLine line;
    TextLine whole;        // the line up to the last place where it can be broken
    std::size_t next = 0;  // where the line after that starts
    char32_t before = '\n';
    int pen = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t begin = at;
        const char32_t character = readCharacter(text, at);
        if (character == '\n') {
            lines.push_back(line);
            line = whole = {at, at, 0};
            next = at;
            pen = 0;
            before = character;
            continue;
        }
        if (begin > line.begin && canBreak(before, character)) {
            whole = line;
            next = begin;
        }
        const int end = DeviceFont::start(pen, character) + runAt(runs, begin).font.advance(character);
        if (end > room && character != ' ' && begin > line.begin) {
            // A word longer than the line is cut where the line ends.
            if (next <= line.begin) {
                whole = line;
                next = begin;
            }
            lines.push_back(whole);
            line = whole = {next, next, 0};
            at = next;
            pen = 0;
            before = '\n';
            continue;
        }
        pen = end;
        // Blanks at the end don't count.
        if (character != ' ') line = {line.begin, at, pen};
        before = character;
    }
    lines.push_back(line);
}

}  // namespace engine

/*
 * Measures text and breaks it into lines, with the same pen steps in quarters of a device pixel
 * that TextLabel uses to place letters. breakLines fills each line as far as it goes; settleEnds
 * may then move the last break of a paragraph back. Both ask canBreak where a line may end, and
 * both leave blanks at a line's end out of its width.
 */
#include "engine/textLines.h"

#include <cstdlib>
#include <limits>
#include <utility>

#include "engine/display.h"
#include "engine/utf8.h"

namespace engine {

namespace {

constexpr std::u32string_view closing = U",.;:?!)]}%”’…，。、；：？！）】》」』〉〕％·—～";
constexpr std::u32string_view clauseEnds = U"，。；：？！";
constexpr std::u32string_view opening = U"([{“‘（【《「『〈〔￥$";

// Characters from 0x2E80 on, Chinese among them, stand alone; those below it hold together as
// words.
bool ofWord(char32_t character) { return character > ' ' && character < 0x2E80 && character != U'…'; }

bool canBreak(char32_t before, char32_t after) {
    // Comes first, so a blank allows a break even before a closing mark. Otherwise a break needs a
    // character outside words on at least one side: between 中 and a, but not between a and b, nor
    // between 中 and ，.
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

// Reads on until a character doesn't fit, then goes back to the last possible break and reads
// again from there, as the pen starts anew. With room for four equally wide characters, "ab cd"
// overflows at d: "ab" is stored, and reading goes on at c.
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
        // Noted before the width is tested, so that a character that doesn't fit can itself begin
        // the next line.
        if (begin > line.begin && canBreak(before, character)) {
            whole = line;
            next = begin;
        }
        const int end = DeviceFont::start(pen, character) + runAt(runs, begin).font.advance(character);
        // A line takes at least one character, however narrow the room, or the loop would never
        // end. Blanks may hang over the edge.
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
    // Added even when empty: a text that ends with a line feed has an empty last line.
    lines.push_back(line);
}

void settleEnds(std::span<const TextRun> runs, std::string_view text, bool centred, std::span<TextLine> lines) {
    const auto lineOf = [&](std::size_t begin, std::size_t end) {
        while (end > begin && text[end - 1] == ' ') --end;
        int pen = 0;
        for (std::size_t at = begin; at < end;) {
            const DeviceFont& font = runAt(runs, at).font;
            const char32_t character = readCharacter(text, at);
            pen = DeviceFont::start(pen, character) + font.advance(character);
        }
        return TextLine{begin, end, pen};
    };
    for (std::size_t number = 1; number < lines.size(); ++number) {
        TextLine &above = lines[number - 1], &last = lines[number];
        const bool wrapped = text.substr(above.end, last.begin - above.end).find('\n') == text.npos;
        const bool ends = number + 1 == lines.size() || text.substr(last.end, 1) == "\n";
        if (!wrapped || !ends) continue;
        int characters = 0;
        for (std::size_t at = last.begin; at < last.end;)
            if (closing.find(readCharacter(text, at)) == closing.npos) ++characters;

        // How bad it is to break after this character: behind a clause is best, unless too little stands before it.
        const auto badness = [&](char32_t before, int left, int right) {
            // Pairs compare by their first part, so a clause end beats any other place. With 100
            // on the left it counts up to 299 on the right, not at 300. The second part prefers
            // equal lengths when centred, otherwise a long upper line.
            const bool clause = clauseEnds.find(before) != clauseEnds.npos && right < 3 * left;
            return std::pair(!clause, centred ? std::abs(left - right) : above.width - left);
        };
        std::size_t place = last.begin, ending = characterBefore(text, above.end);
        // The present break is the one to beat. If it leaves a single character, closing marks not
        // counted, it gets the worst value, so that any permitted place wins.
        auto least = characters == 1 ? std::pair(true, std::numeric_limits<int>::max())
                                     : badness(readCharacter(text, ending), above.width, last.width);
        char32_t before = 0;
        int pen = 0;
        for (std::size_t at = above.begin; at < above.end;) {
            const std::size_t begin = at;
            const DeviceFont& font = runAt(runs, at).font;
            const char32_t character = readCharacter(text, at);
            const int right = above.width - pen + last.width;
            if (begin > above.begin && right <= above.width && canBreak(before, character))
                if (const auto bad = badness(before, pen, right); bad < least) {
                    least = bad;
                    place = begin;
                }
            pen = DeviceFont::start(pen, character) + font.advance(character);
            before = character;
        }
        if (place == last.begin) continue;
        // The widths compared so far were sums of parts, so the new last line is measured as a
        // whole before either line is changed.
        const TextLine joined = lineOf(place, last.end);
        if (joined.width > above.width) continue;
        above = lineOf(above.begin, place);
        last = joined;
    }
}

}  // namespace engine

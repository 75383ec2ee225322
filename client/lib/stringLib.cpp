/*
 * Text helpers that keep no state between calls. trim() and toWordArray() copy nothing: their
 * views point into the caller's text, which has to outlive them. Blanks and upper case are judged
 * by ASCII alone, while levenshtein() counts whole characters instead of bytes.
 */
#include "client/lib/stringLib.h"

#include <algorithm>
#include <numeric>

#include "engine/utf8.h"

namespace {
constexpr std::string_view blanks = " \t\r\n\v\f";

char small(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 'a' - 'A') : letter; }

std::u32string charactersOf(std::string_view text) {
    std::u32string characters;
    for (std::size_t at = 0; at < text.size();) characters += engine::readCharacter(text, at);
    return characters;
}
}  // namespace

std::string_view trim(std::string_view text) {
    // In a text of blanks alone the search gives npos, which min() turns into the full length. In
    // the next line npos + 1 wraps to 0, so the result is empty.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::vector<std::string_view> toWordArray(std::string_view text) {
    std::vector<std::string_view> words;
    // After trim() the text begins with a letter, so the word found has at least one byte and the
    // loop comes to an end.
    for (text = trim(text); !text.empty(); text = trim(text)) {
        words.push_back(text.substr(0, text.find_first_of(blanks)));
        text.remove_prefix(words.back().size());
    }
    return words;
}

std::string replaceAll(std::string_view text, std::string_view old, std::string_view by) {
    std::string result;
    // An empty `old` would be found at the start for ever; the text then comes back as it was.
    while (!old.empty()) {
        const std::size_t found = text.find(old);
        if (found == text.npos) break;
        result.append(text.substr(0, found)).append(by);
        // What was put in isn't searched again: "a" by "aa" turns "aba" into "aabaa".
        text.remove_prefix(found + old.size());
    }
    return result.append(text);
}

bool equali(std::string_view one, std::string_view other) { return std::ranges::equal(one, other, {}, small, small); }

std::size_t levenshtein(std::string_view one, std::string_view other) {
    const auto from = charactersOf(one), to = charactersOf(other);
    // Of what was read of `from` to each beginning of `to`.
    std::vector<std::size_t> steps(to.size() + 1);
    // Out of nothing, a beginning of n characters takes n insertions.
    std::iota(steps.begin(), steps.end(), 0);
    for (const char32_t character : from) {
        // One row serves for all: `before` keeps the old value to the upper left, which the row is
        // about to overwrite.
        std::size_t before = steps[0]++;
        for (std::size_t index = 0; index < to.size(); ++index) {
            const std::size_t changed = before + (character == to[index] ? 0 : 1);
            before = steps[index + 1];
            // The cheapest of changing or keeping the character, dropping it, and inserting one.
            // From "ab" to "b" the row goes 0 1, then 1 1, then 2 1: one step.
            steps[index + 1] = std::min({changed, before + 1, steps[index] + 1});
        }
    }
    return steps.back();
}

std::string uuencode(std::string_view bytes) {
    // Only the lowest six bits count, so callers needn't mask. Zero becomes a backquote, because a
    // blank at the end of a line is easily lost.
    const auto sign = [](unsigned bits) { return static_cast<char>((bits & 63) == 0 ? '`' : ' ' + (bits & 63)); };
    std::string lines;
    // 45 bytes make 60 signs, after one sign for the length, which is "M" for a full line.
    for (; !bytes.empty(); bytes.remove_prefix(std::min<std::size_t>(45, bytes.size()))) {
        const std::string_view line = bytes.substr(0, 45);
        lines += sign(static_cast<unsigned>(line.size()));
        for (std::size_t at = 0; at < line.size(); at += 3) {
            unsigned group = 0;
            // The last group is filled up with zeros: "a" becomes "!80``", where "!" says that one
            // byte counts.
            for (std::size_t each = at; each < at + 3; ++each)
                group = group << 8 | (each < line.size() ? static_cast<unsigned char>(line[each]) : 0);
            for (const int shift : {18, 12, 6, 0}) lines += sign(group >> shift);
        }
        lines += '\n';
    }
    return lines;
}

std::string uudecode(std::string_view lines) {
    std::string bytes;
    while (!lines.empty()) {
        const std::string_view line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        if (line.empty()) continue;
        const auto bits = [&](std::size_t at) {
            // A backquote and a blank both give 0, and so does a sign missing at the end of the
            // line.
            return at < line.size() ? static_cast<unsigned>(line[at] - ' ') & 63 : 0;
        };
        // The length sign decides how many bytes the line yields, so the zeros that filled the
        // last group are left out: "!80``" gives "a" again.
        const std::size_t end = bytes.size() + bits(0);
        for (std::size_t at = 1; bytes.size() < end && at < line.size(); at += 4) {
            const unsigned group = bits(at) << 18 | bits(at + 1) << 12 | bits(at + 2) << 6 | bits(at + 3);
            for (const int shift : {16, 8, 0})
                if (bytes.size() < end) bytes += static_cast<char>(group >> shift);
        }
    }
    return bytes;
}

/*
 * Walks UTF-8 text character by character. Counting and cutting both rest on readCharacter, so
 * they agree on what one character is, even in broken text. It moves on by at least one byte a
 * call, which ends their loops.
 */
#include "engine/utf8.h"

namespace engine {

namespace {
bool continues(std::string_view text, std::size_t at) {
    return at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80;
}
}  // namespace

char32_t readCharacter(std::string_view text, std::size_t& at) {
    // `at` must be inside the text here.
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4) return unreadable;
    // Keeps the 5, 4 or 3 low bits that belong to the character. E4 B8 8D gives 4, then 0x138,
    // then 0x4E0D.
    char32_t character = first & (0x3F >> more);
    for (int index = 0; index < more; ++index) {
        // The byte that doesn't continue isn't consumed: it is read next as a start of its own.
        if (!continues(text, at)) return unreadable;
        character = character << 6 | (static_cast<unsigned char>(text[at++]) & 0x3F);
    }
    const char32_t least[] = {0, 0x80, 0x800, 0x10000};
    const bool surrogate = character >= 0xD800 && character < 0xE000;
    return character < least[more] || character > 0x10FFFF || surrogate ? unreadable : character;
}

std::size_t characterCount(std::string_view text) {
    std::size_t count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) readCharacter(text, at);
    return count;
}

std::string_view firstCharacters(std::string_view text, std::size_t count) {
    std::size_t at = 0;
    while (count-- > 0 && at < text.size()) readCharacter(text, at);
    return text.substr(0, at);
}

std::size_t characterBefore(std::string_view text, std::size_t at) {
    if (at > 0) --at;
    for (int steps = 0; steps < 3 && at > 0 && continues(text, at); ++steps) --at;
    return at;
}

}  // namespace engine

/*
 * Takes texts apart and turns them into other forms, independent of the locale. The two parsers
 * write their result only after all checks have passed.
 */
#include "engine/utils.h"

#include <charconv>
#include <cmath>

namespace engine {

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (std::size_t start = 0;;) {
        const std::size_t end = text.find(separator, start);
        // For the last piece end is npos, and substr cuts the huge count to what is left. "a,,b"
        // gives a, an empty piece and b.
        pieces.emplace_back(text.substr(start, end - start));
        if (end == text.npos) return pieces;
        start = end + 1;
    }
}

std::string percentEncoded(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    constexpr char digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (const char letter : text) {
        // The byte E4 becomes %E4; the cast to unsigned keeps a negative char from giving a
        // negative index.
        if (plain.find(letter) != plain.npos)
            encoded += letter;
        else
            encoded.append({'%', digits[static_cast<unsigned char>(letter) >> 4], digits[letter & 15]});
    }
    return encoded;
}

bool parseNumber(std::string_view text, double& value) {
    constexpr std::string_view blanks = " \t\r\n";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == text.npos) return false;
    const char* end = text.data() + text.find_last_not_of(blanks) + 1;
    double parsed = 0;
    const auto result = std::from_chars(text.data() + first, end, parsed);
    // from_chars stops at the first character that it can't use, so 12x fails only by the check of
    // ptr. The texts inf and nan do parse, but aren't finite.
    if (result.ec != std::errc() || result.ptr != end || !std::isfinite(parsed)) return false;
    value = parsed;
    return true;
}

bool parseColor(std::string_view text, Color& color) {
    if (text.starts_with('#')) text.remove_prefix(1);
    unsigned value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (text.size() != 6 || error != std::errc{} || end != text.data() + 6) return false;
    // The casts keep the lowest eight bits: 5a1f12 gives 90, 31 and 18.
    color = {static_cast<std::uint8_t>(value >> 16), static_cast<std::uint8_t>(value >> 8),
             static_cast<std::uint8_t>(value)};
    return true;
}

}  // namespace engine

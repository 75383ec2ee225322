#pragma once
#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

constexpr char32_t unreadable = 0xFFFD;

// The character that starts at `at`, which moves on behind it. Bytes that are no UTF-8 read as `unreadable`.
char32_t readCharacter(std::string_view text, std::size_t& at);
std::size_t characterCount(std::string_view text);
// The first so many characters of a text.
std::string_view firstCharacters(std::string_view text, std::size_t count);
// Where the character before `at` starts.
std::size_t characterBefore(std::string_view text, std::size_t at);

}  // namespace engine

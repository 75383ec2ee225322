#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace engine {

// Bits of a mask, 0 the lowest. A bit that the mask doesn't have is never set.
template <std::integral Mask>
constexpr bool IsSet(Mask mask, unsigned bit) {
    return bit < sizeof(Mask) * 8 && (mask >> bit & 1) != 0;
}
template <std::integral Mask>
constexpr Mask Set(Mask mask, unsigned bit) {
    return bit < sizeof(Mask) * 8 ? static_cast<Mask>(mask | static_cast<Mask>(1) << bit) : mask;
}

// The pieces between separators, empty ones included; always at least one.
std::vector<std::string> split(std::string_view text, char separator);

// For a value in a web address.
std::string percentEncoded(std::string_view text);

// Reads a whole text as a finite number, blanks around it allowed. False leaves the value as it was.
bool parseNumber(std::string_view text, double& value);

// Reads a colour like "#5a1f12", with or without the sign. False leaves it as it was.
bool parseColor(std::string_view text, Color& color);

}  // namespace engine

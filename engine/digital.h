/*
 * Turns a whole number into decimal text for the digit images to show.
 */
#pragma once
#include <charconv>
#include <concepts>

#include "engine/bitmapLabel.h"

namespace engine {

// A whole number in digit images.
class Digital : public BitmapLabel {
public:
    explicit Digital(std::string_view font = {}) : BitmapLabel(font) {}

    void SetNumber(std::integral auto number) {
        // A 64-bit number takes 20 characters at most, sign included. to_chars writes no ending
        // zero, so the length goes along.
        char digits[24];
        const auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
        setText({digits, static_cast<std::size_t>(end - digits)});
    }
};

}  // namespace engine

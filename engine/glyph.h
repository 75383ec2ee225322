#pragma once
#include "engine/font.h"
#include "engine/texture.h"

namespace engine {

// A character as the shared page holds it; places in pixels of the device, from the pen on the baseline.
struct Glyph {
    SpriteFramePointer frame;  // nothing for blanks
    int left = 0, top = 0;
};

// Draws the character if the page hasn't got it yet. `quarter` is the pen's place within its pixel. The answer holds
// until the page's generation changes.
const Glyph* glyph(const DeviceFont& font, char32_t character, int quarter, bool outline);

}  // namespace engine

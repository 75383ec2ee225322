/*
 * Keeps the table of named looks and turns a look, given in points, into whole measures of the
 * device. create_font fills the table and find hands out copies of its entries; a DeviceFont made
 * from such a copy scales it once and asks the shared FontFace for widths. Sizes and outlines are
 * limited in that step, and the key of the glyph cache relies on these limits.
 */
#include "engine/font.h"

#include <cmath>
#include <map>
#include <string>

#include "engine/display.h"
#include "engine/fontFace.h"

namespace engine {

namespace {

// What the names of font files and system fonts stand for. All others are the plain sans face.
constexpr struct {
    std::string_view name;
    Face face;
} faces[] = {
    {"fonts/W12.ttc", Face::serifBold},
    {"Helvetica-Bold", Face::sansBold},
};

// Only the end of the name counts, so a folder in front of it makes no difference.
Face faceOf(std::string_view name) {
    for (const auto& known : faces)
        if (name.ends_with(known.name)) return known.face;
    return Face::sans;
}

// The top byte is dropped: 0xFF336699 becomes red 0x33, green 0x66, blue 0x99.
Color colorOf(std::uint32_t value) {
    return {static_cast<std::uint8_t>(value >> 16), static_cast<std::uint8_t>(value >> 8),
            static_cast<std::uint8_t>(value)};
}

// Layouts count on these from the first scene on.
std::map<std::string, Font, std::less<>>& named() {
    static std::map<std::string, Font, std::less<>> fonts{
        {"plain", {.face = Face::serifBold, .size = 24}},
        {"border", {.face = Face::serifBold, .size = 24, .outline = 2}},
        {"border32", {.face = Face::serifBold, .size = 32, .outline = 2}},
        {"border48", {.face = Face::serifBold, .size = 48, .outline = 2}},
        {"border72", {.face = Face::serifBold, .size = 72, .outline = 7}},
    };
    return fonts;
}

}  // namespace

void FontFactory::create_font(std::string_view name, std::string_view file, std::uint32_t color, float size,
                              Style style, float borderWidth, std::uint32_t borderColor) {
    const float outline = style == bordered ? std::max(0.f, borderWidth) : 0;
    named().insert_or_assign(std::string(name),
                             Font{faceOf(file), size, outline, colorOf(color), colorOf(borderColor)});
}

Font FontFactory::find(std::string_view name, float size) {
    const auto found = named().find(name);
    // An unknown name is taken for a file or system font, at the default size of 20.
    Font font = found == named().end() ? Font{.face = faceOf(name)} : found->second;
    if (size > 0) font.size = size;
    return font;
}

DeviceFont::DeviceFont(const Font& font) : face(font.face) {
    const float scale = display.pixelsInAPoint();
    size = std::clamp(static_cast<int>(std::lround(font.size * scale)), 1, 1000);
    // In quarters: 2 points at 1.5 pixels a point are 3 pixels, so 12.
    outline = std::clamp(static_cast<int>(std::lround(font.outline * scale * quarters)), 0, 200);
    // Rounded up to whole pixels: 9 quarters need 3.
    margin = (outline + quarters - 1) / quarters;
    const auto part = [&](float factor) { return static_cast<int>(std::lround(factor * static_cast<float>(size))); };
    ascent = part(1.0f);
    descent = part(0.24f);
    lineStep = part(1.35f);
}

// In quarters too: a width of 0.5 at size 21 gives 42.
int DeviceFont::advance(char32_t character) const {
    return static_cast<int>(std::lround(fontFace(face).look(character).advance * static_cast<float>(size * quarters)));
}

}  // namespace engine

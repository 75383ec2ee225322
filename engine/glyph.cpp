/*
 * Draws characters with FreeType, puts them on the shared page and remembers where they are. glyph
 * looks in its cache first; draw loads the shape and either takes its coverage as it is or has
 * grown widen it for an outline. The cache holds for one generation of the page and is emptied
 * when that changes. Blanks and failures are cached as well, without a frame.
 */
#include "engine/glyph.h"

#include <ft2build.h>

#include <bitset>
#include <cstring>
#include <unordered_map>

#include "engine/display.h"
#include "engine/fontFace.h"
#include "engine/sharedPage.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H

namespace engine {

namespace {

// White, with the coverage as alpha: the colour comes with drawing.
Pixels white(const FT_Bitmap& bitmap) {
    Pixels pixels{static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    pixels.bytes.resize(static_cast<std::size_t>(bitmap.width) * bitmap.rows * 4);
    // Rows lie pitch bytes apart, which may be more than the width.
    std::uint8_t* to = pixels.bytes.data();
    for (unsigned row = 0; row < bitmap.rows; ++row)
        for (unsigned column = 0; column < bitmap.width; ++column, to += 4)
            to[0] = to[1] = to[2] = to[3] =
                bitmap.buffer[static_cast<int>(row) * bitmap.pitch + static_cast<int>(column)];
    return pixels;
}

// Owns the glyph. bitmap replaces the outline by its picture, so a transform of the outline has to
// come first, and the result lives no longer than the Shape.
struct Shape {
    FT_Glyph glyph = nullptr;
    ~Shape() { FT_Done_Glyph(glyph); }
    FT_BitmapGlyph bitmap(FT_Render_Mode mode, FT_Vector pen) {
        return FT_Glyph_To_Bitmap(&glyph, mode, &pen, 1) == 0 ? reinterpret_cast<FT_BitmapGlyph>(glyph) : nullptr;
    }
};

// What a character with its outline measures when it is drawn three times as large; few are wider than high.
int lengthOf(const DeviceFont& font) { return (font.size + 2 * font.margin) * 4; }

// The shape grown by a round pen. FreeType's stroker is exact but takes longer than all else together: instead, the
// shape is drawn in single bits at several times its size, which grow by shifting whole rows.
template <int longest>
Pixels grown(Shape& shape, const DeviceFont& font, int quarter, Glyph& glyph) {
    using Row = std::bitset<longest>;
    const int fine = lengthOf(font) <= longest ? 3 : 1;
    // In fine pixels: an outline of 8 quarters is 2 pixels, or 6 at threefold size.
    const int radius = font.outline * fine / DeviceFont::quarters;
    FT_Matrix larger{fine << 16, 0, 0, fine << 16};
    FT_Glyph_Transform(shape.glyph, &larger, nullptr);
    // The pen is in 64ths: quarter 1 at threefold size is 48, three quarters of a fine pixel.
    const auto drawn = shape.bitmap(FT_RENDER_MODE_MONO, {quarter * fine * 64 / DeviceFont::quarters, 0});
    if (!drawn || drawn->bitmap.width == 0) return {};

    // Whole pixels around the grown shape.
    const auto below = [&](int value) { return value >= 0 ? value / fine : -((-value + fine - 1) / fine); };
    const int drawnWidth = static_cast<int>(drawn->bitmap.width), drawnHeight = static_cast<int>(drawn->bitmap.rows);
    // below rounds down for negative numbers too; with both signs turned it rounds up. With
    // drawn->left 4 and radius 6 the left edge is at -2 fine pixels, so glyph.left is -1.
    glyph.left = below(drawn->left - radius);
    glyph.top = -below(-drawn->top - radius);
    const int width = std::min(longest / fine, -below(-drawn->left - drawnWidth - radius) - glyph.left);
    const int height = glyph.top - below(drawn->top - drawnHeight - radius);

    // Where the drawing lies in the grown picture. Both are at least the radius, so y + row - away
    // below can't become negative.
    const int x = drawn->left - glyph.left * fine, y = glyph.top * fine - drawn->top;
    std::vector<Row> thin(drawnHeight), rows(static_cast<std::size_t>(height) * fine);
    for (int row = 0; row < drawnHeight; ++row)
        for (int column = 0; column < drawnWidth && x + column < longest; ++column)
            if (drawn->bitmap.buffer[row * drawn->bitmap.pitch + column / 8] & (0x80 >> column % 8))
                thin[row].set(x + column);
    std::vector<Row> wide = thin;
    // From the outermost row inwards the reach only grows, so each shift is made once. With radius
    // 6 the limit is 42: 6 rows away the reach is 2 (4 + 36 = 40), in the middle it is 6.
    for (int away = radius, reach = 0; away >= 0; --away) {
        // How far a round pen reaches to the sides in the row so far above and below its middle.
        for (; (reach + 1) * (reach + 1) + away * away <= radius * radius + radius; ++reach)
            for (int row = 0; row < drawnHeight; ++row)
                wide[row] |= thin[row] << (reach + 1) | thin[row] >> (reach + 1);
        for (int row = 0; row < drawnHeight; ++row) {
            rows[y + row - away] |= wide[row];
            rows[y + row + away] |= wide[row];
        }
    }

    Pixels pixels{width, height, std::vector<std::uint8_t>(static_cast<std::size_t>(width) * height * 4)};
    for (int row = 0; row < height; ++row)
        for (int column = 0; column < width; ++column) {
            int set = 0;
            for (int bit = 0; bit < fine * fine; ++bit)
                set += rows[row * fine + bit / fine][column * fine + bit % fine];
            // The share of bits set is the coverage: 5 of 9 give 141.
            std::memset(pixels.at(column, row), set * 255 / (fine * fine), 4);
        }
    return pixels;
}

Glyph draw(const DeviceFont& font, char32_t character, int quarter, bool outline) {
    const auto [file, drawing, advance] = fontFace(font.face).look(character);
    Shape shape;
    // The file is shared by all sizes, so the size is set before each load. At 72 dots an inch a
    // point is a pixel.
    if (!file || FT_Set_Char_Size(file, 0, font.size * 64, 72, 72) != 0 ||
        FT_Load_Glyph(file, drawing, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
        FT_Get_Glyph(file->glyph, &shape.glyph) != 0)
        return {};
    Glyph glyph;
    Pixels pixels;
    if (outline) {
        pixels = (lengthOf(font) <= 256 ? grown<256> : grown<1024>)(shape, font, quarter, glyph);
    } else if (const auto drawn = shape.bitmap(FT_RENDER_MODE_NORMAL, {quarter * 64 / DeviceFont::quarters, 0})) {
        glyph.left = drawn->left;
        glyph.top = drawn->top;
        pixels = white(drawn->bitmap);
    }
    if (!pixels.bytes.empty()) glyph.frame = sharedPage().add(pixels, display.pixelsInAPoint(), false);
    return glyph;
}

}  // namespace

const Glyph* glyph(const DeviceFont& font, char32_t character, int quarter, bool outline) {
    static std::unordered_map<std::uint64_t, Glyph> glyphs;
    static unsigned generation = 0;
    // The key packs 21 bits of character, 2 of face, 2 of quarter, 10 of size and 8 of outline.
    // DeviceFont's limits of 1000 and 200 keep the fields from running into each other.
    std::uint64_t key = character;
    key = key << 2 | static_cast<unsigned>(font.face);
    key = key << 2 | static_cast<unsigned>(quarter);
    key = key << 10 | static_cast<unsigned>(font.size);
    // The inside looks the same whatever the outline is, so fonts that differ only there share one
    // drawing.
    key = key << 8 | static_cast<unsigned>(outline ? font.outline : 0);
    if (generation == sharedPage().generation())
        if (const auto found = glyphs.find(key); found != glyphs.end()) return &found->second;
    // Made before it goes into the map, which may have to be cleared in between.
    Glyph made = draw(font, character, quarter, outline);
    // Drawing may have emptied the page.
    if (generation != sharedPage().generation()) glyphs.clear();
    generation = sharedPage().generation();
    return &(glyphs[key] = std::move(made));
}

}  // namespace engine

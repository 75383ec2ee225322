#include "engine/glyph.h"

#include <ft2build.h>

#include <unordered_map>

#include "engine/display.h"
#include "engine/fontFace.h"
#include "engine/sharedPage.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace engine {

namespace {

// White, with the coverage as alpha: the colour comes with drawing.
Pixels white(const FT_Bitmap& bitmap) {
    Pixels pixels{static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    pixels.bytes.resize(static_cast<std::size_t>(bitmap.width) * bitmap.rows * 4);
    std::uint8_t* to = pixels.bytes.data();
    for (unsigned row = 0; row < bitmap.rows; ++row)
        for (unsigned column = 0; column < bitmap.width; ++column, to += 4)
            to[0] = to[1] = to[2] = to[3] =
                bitmap.buffer[static_cast<int>(row) * bitmap.pitch + static_cast<int>(column)];
    return pixels;
}

Glyph draw(const DeviceFont& font, char32_t character, int quarter, bool outline) {
    FontFace& face = fontFace(font.face);
    if (!face.handle) return {};
    const FT_F26Dot6 size = font.size * 64;
    if (FT_Set_Char_Size(face.handle, 0, size, 72, 72) != 0 ||
        FT_Load_Glyph(face.handle, face.drawing(character), FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0)
        return {};
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face.handle->glyph, &shape) != 0) return {};
    if (outline) {
        static FT_Stroker stroker = nullptr;
        if (!stroker) FT_Stroker_New(face.handle->glyph->library, &stroker);
        FT_Stroker_Set(stroker, font.outline * 64 / DeviceFont::quarters, FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_Stroke(&shape, stroker, 1);
    }
    FT_Vector pen{quarter * 64 / DeviceFont::quarters, 0};
    Glyph glyph;
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &pen, 1) == 0) {
        const auto bitmap = reinterpret_cast<FT_BitmapGlyph>(shape);
        glyph.left = bitmap->left;
        glyph.top = bitmap->top;
        if (bitmap->bitmap.width > 0 && bitmap->bitmap.rows > 0)
            glyph.frame = sharedPage().add(white(bitmap->bitmap), display.pixelsInAPoint(), false);
    }
    FT_Done_Glyph(shape);
    return glyph;
}

}  // namespace

const Glyph* glyph(const DeviceFont& font, char32_t character, int quarter, bool outline) {
    static std::unordered_map<std::uint64_t, Glyph> glyphs;
    static unsigned generation = 0;
    std::uint64_t key = character;
    key = key << 2 | static_cast<unsigned>(font.face);
    key = key << 2 | static_cast<unsigned>(quarter);
    key = key << 10 | static_cast<unsigned>(font.size);
    key = key << 8 | static_cast<unsigned>(outline ? font.outline : 0);
    if (generation == sharedPage().generation())
        if (const auto found = glyphs.find(key); found != glyphs.end()) return &found->second;
    Glyph made = draw(font, character, quarter, outline);
    // Drawing may have emptied the page.
    if (generation != sharedPage().generation()) glyphs.clear();
    generation = sharedPage().generation();
    return &(glyphs[key] = std::move(made));
}

}  // namespace engine

/*
 * Finds for a character the font file to draw it from, its number in there and its width, and
 * remembers the answer. fontFace opens a face at its first use; look asks that file first, then
 * the emoji font. Widths are shares of the font size, so one answer serves all sizes.
 */
#include "engine/fontFace.h"

#include <fmt/format.h>
#include <ft2build.h>

#include "engine/error.h"
#include FT_FREETYPE_H
#include FT_ADVANCES_H

namespace engine {

namespace {

constexpr const char* folder = "/usr/share/fonts/opentype/noto/";
// In the order of Face, whose values are the indices here.
constexpr const char* fileNames[] = {"NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc", "NotoSerifCJK-Bold.ttc"};
constexpr int simplifiedChinese = 2;  // of the fonts in each file

FT_Library library() {
    static const FT_Library made = [] {
        FT_Library library = nullptr;
        FT_Init_FreeType(&library);
        return library;
    }();
    return made;
}

FT_Face open(Face face) {
    // Rather another face than none.
    for (const char* name : {fileNames[static_cast<int>(face)], fileNames[0], fileNames[1], fileNames[2]}) {
        FT_Face opened = nullptr;
        const std::string path = std::string(folder) + name;
        if (FT_New_Face(library(), path.c_str(), simplifiedChinese, &opened) == 0) return opened;
        complain(fmt::format("{}: this font can't be opened (Debian's package is fonts-noto-cjk)", path));
    }
    return nullptr;
}

// Tried once; if the file can't be opened this stays null, and look keeps the box.
FT_Face emojis() {
    static const FT_Face opened = [] {
        FT_Face face = nullptr;
        FT_New_Face(library(), "/usr/share/fonts/truetype/ancient-scripts/Symbola_hint.ttf", 0, &face);
        return face;
    }();
    return opened;
}

// Joiners, direction marks and choices of a look, as emoji and pasted texts have them.
bool hasNoLook(char32_t character) {
    return character == 0xFEFF || (character >= 0x200B && character <= 0x200F) ||
           (character >= 0x202A && character <= 0x202E) || (character >= 0x2060 && character <= 0x206F) ||
           (character >= 0xFE00 && character <= 0xFE0F) || (character >= 0xE0000 && character <= 0xE0FFF);
}

}  // namespace

const FontFace::Look& FontFace::look(char32_t character) {
    // References to the entries stay valid, as an unordered_map doesn't move them when it grows.
    const auto [place, isNew] = known_.try_emplace(character);
    Look& known = place->second;
    if (!isNew) return known;
    known.file = handle;
    // These take no room: the width stays 0, and the drawing is that of a space.
    if (hasNoLook(character)) {
        if (handle) known.drawing = FT_Get_Char_Index(handle, ' ');
        return known;
    }
    // An estimate that stands if there is no file or it can't tell the width.
    known.advance = character < 0x2E80 ? 0.5f : 1.f;
    if (!handle) return known;
    known.drawing = FT_Get_Char_Index(handle, character);
    if (known.drawing == 0 && emojis() && (known.drawing = FT_Get_Char_Index(emojis(), character)))
        known.file = emojis();
    // Unscaled units of the font: 500 of 1000 to the em make 0.5.
    FT_Fixed units = 0;
    if (FT_Get_Advance(known.file, known.drawing, FT_LOAD_NO_SCALE, &units) == 0)
        known.advance = static_cast<float>(units) / static_cast<float>(known.file->units_per_EM);
    return known;
}

FontFace& fontFace(Face face) {
    static FontFace faces[3];
    static bool tried[3];
    const int index = static_cast<int>(face);
    // Noted apart from the handle, so that a face that failed isn't tried and complained about at
    // every call.
    if (!tried[index]) {
        tried[index] = true;
        faces[index].handle = open(face);
    }
    return faces[index];
}

}  // namespace engine

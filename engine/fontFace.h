#pragma once
#include <unordered_map>

#include "engine/font.h"

struct FT_FaceRec_;

namespace engine {

// A font file, opened once for all sizes.
class FontFace {
public:
    // The width of a character, in sizes.
    float advance(char32_t character);
    // The number of its drawing in the file; 0 is the box for what the font lacks.
    unsigned drawing(char32_t character);
    FT_FaceRec_* handle = nullptr;

private:
    struct Known {
        unsigned drawing = 0;
        float advance = 0;
    };
    const Known& look(char32_t character);
    std::unordered_map<char32_t, Known> known_;
};
// Opens the face if need be. When no file can be opened, texts have widths but show nothing.
FontFace& fontFace(Face face);

}  // namespace engine

#pragma once
#include <unordered_map>

#include "engine/font.h"

struct FT_FaceRec_;

namespace engine {

// A font file, opened once for all sizes.
class FontFace {
public:
    struct Look {
        FT_FaceRec_* file = nullptr;  // another one for emoji, which the game's fonts lack
        unsigned drawing = 0;         // its number in the file; 0 is the box for what no font has
        float advance = 0;            // the character's width, in sizes
    };
    const Look& look(char32_t character);
    FT_FaceRec_* handle = nullptr;

private:
    std::unordered_map<char32_t, Look> known_;
};
// Opens the face if need be. When no file can be opened, texts have widths but show nothing.
FontFace& fontFace(Face face);

}  // namespace engine

#pragma once
#include <cstdint>
#include <string_view>

#include "engine/geometry.h"

namespace engine {

enum class Face : std::uint8_t { sans, sansBold, serifBold };

// How a text looks. Sizes are in points.
struct Font {
    Face face = Face::sans;
    float size = 20;
    float outline = 0;
    Color color{};  // multiplied with the label's own
    Color outlineColor{0, 0, 0};
    bool operator==(const Font&) const = default;
};

// The fonts by name.
struct FontFactory {
    enum Style { plain, bordered };
    // Colours are 0xAARRGGBB. A name made twice takes on the new look; texts that show it already keep the old one.
    static void create_font(std::string_view name, std::string_view file, std::uint32_t color, float size, Style style,
                            float borderWidth, std::uint32_t borderColor);
    // A font made before; for a font file or a system name ("Helvetica") its face. Size 0 is the font's own.
    static Font find(std::string_view name, float size = 0);
};

// A face as it is drawn: sizes in pixels of the device, so that letters are crisp and stand on whole pixels.
struct DeviceFont {
    DeviceFont() = default;
    explicit DeviceFont(const Font& font);

    // Pens move in quarters of a pixel.
    static constexpr int quarters = 4;
    // Where a character stands that comes with the pen at a place: Chinese ones start on whole pixels.
    static int start(int pen, char32_t character) {
        return character < 0x2E80 ? pen : (pen + quarters - 1) / quarters * quarters;
    }
    int advance(char32_t character) const;

    Face face = Face::sans;
    int size = 20;
    int outline = 0;  // in quarters
    int margin = 0;   // what the outline adds on each side
    // Chinese characters and digits stand in the middle between the two.
    int ascent = 20, descent = 5, lineStep = 26;
};

}  // namespace engine

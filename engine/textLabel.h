#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas.h"
#include "engine/font.h"
#include "engine/node.h"

namespace engine {

struct Glyph;

enum class TextAlign { left, center, right };
enum class TextVerticalAlign { top, middle, bottom };

// A part of a text, from the end of the span before it to its own, in bytes. What it doesn't say is as in the label.
struct TextSpan {
    std::size_t end = 0;
    std::string font{};
    float size = 0;
    std::optional<Color> color{};
    bool underlined = false;
    bool operator==(const TextSpan&) const = default;
};

// A text, placed by its anchor (the middle, unless another is set). It is as large as the text, or as its box.
class TextLabel : public Node {
public:
    // `font` is a name of FontFactory's or of a system font; size 0 is the font's own.
    explicit TextLabel(std::string_view text = {}, std::string_view font = "Helvetica", float size = 0,
                       Color color = {});

    // All changes show at once in size(), and cost nothing when they change nothing.
    void setText(std::string_view text) { setText(text, {}); }
    // A text whose parts look different. The last span reaches to the end.
    void setText(std::string_view text, std::vector<TextSpan> spans);
    const std::string& text() const { return text_; }
    const std::vector<TextSpan>& spans() const { return spans_; }
    void setFont(std::string_view name, float size = 0);
    void setFontSize(float size);
    const Font& font() const { return font_; }
    void setOutline(float width, Color color = {0, 0, 0});
    // Wraps the text inside the width. Without a width lines are as long as they are; without a height the box is as
    // high as the text.
    void setSize(Size box) override;
    using Node::setSize;
    Size box() const { return box_; }
    void setAlignment(TextAlign horizontal, TextVerticalAlign vertical = TextVerticalAlign::top);
    // What doesn't fit so many lines ends with "…"; 0 is no limit.
    void setMaxLines(int lines);
    // Before its end is cut off, the text is written smaller, down to this size; 0 keeps its size.
    void setSmallestFontSize(float size);
    // In a text that is being typed no character leaves its line for the sake of the next.
    void setTyped() { typed_ = true; }
    void setBlend(Blend blend) { blend_ = blend; }

    // Of the text as it shows, whatever the box.
    Size textSize() const { return textSize_; }
    int lines() const { return lines_; }

protected:
    void draw(Canvas& canvas, const Transform& toScreen, float opacity) override;

private:
    // A character's pen, from the top left in pixels of the device.
    struct Letter {
        char32_t character = 0;
        int x = 0, y = 0;
        std::uint16_t quarter = 0, span = 0;
        const Glyph* fill = nullptr;
        const Glyph* outline = nullptr;
    };
    struct Underline {
        int x = 0, y = 0, width = 0, height = 0;
        std::uint16_t span = 0;
    };
    void layOut();
    bool layOutLetters(bool mayCut);
    void fetchGlyphs();
    const Font& fontOf(std::uint16_t span) const { return spans_.empty() ? font_ : spanFonts_[span]; }
    Color colorOf(std::uint16_t span) const;

    std::string text_;
    Font font_;
    float fontSize_ = 0, smallestFontSize_ = 0;  // as it was set; font_ may be smaller for the text to fit
    Size box_, textSize_;
    std::vector<Letter> letters_;
    // All empty for a text in one look.
    std::vector<TextSpan> spans_;
    std::vector<Font> spanFonts_;
    std::vector<Underline> underlines_;
    float scale_ = 0;
    int maxLines_ = 0, lines_ = 0;
    unsigned generation_ = 0;
    TextAlign horizontal_ = TextAlign::left;
    TextVerticalAlign vertical_ = TextVerticalAlign::top;
    Blend blend_ = Blend::normal;
    bool fetched_ = false, typed_ = false;
};

}  // namespace engine

#include "engine/textLabel.h"

#include <cmath>

#include "engine/display.h"
#include "engine/glyph.h"
#include "engine/sharedPage.h"
#include "engine/textLines.h"
#include "engine/utf8.h"

namespace engine {

namespace {

constexpr std::string_view ellipsis = "…";

Color times(Color one, Color other) {
    const auto part = [](int a, int b) { return static_cast<std::uint8_t>((a * b + 127) / 255); };
    return {part(one.red, other.red), part(one.green, other.green), part(one.blue, other.blue)};
}

// Cuts a line so that "…" fits behind it.
void shorten(const DeviceFont& font, std::string_view text, int width, TextLine& line) {
    const int room = width * DeviceFont::quarters - font.advance(U'…');
    while (line.end > line.begin && line.width > room) {
        line.end = characterBefore(text, line.end);
        line.width = 0;
        for (std::size_t at = line.begin; at < line.end;) {
            const char32_t character = readCharacter(text, at);
            line.width = DeviceFont::start(line.width, character) + font.advance(character);
        }
    }
    line.width += font.advance(U'…');
}

}  // namespace

TextLabel::TextLabel(std::string_view text, std::string_view font, float size, Color color)
    : text_(text), font_(FontFactory::find(font, size)) {
    anchor_ = {0.5f, 0.5f};
    color_ = color;
    layOut();
}

void TextLabel::setText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    layOut();
}

void TextLabel::setFont(std::string_view name, float size) {
    const Font font = FontFactory::find(name, size);
    if (font == font_) return;
    font_ = font;
    layOut();
}

void TextLabel::setFontSize(float size) {
    if (size == font_.size) return;
    font_.size = size;
    layOut();
}

void TextLabel::setOutline(float width, Color color) {
    font_.outlineColor = color;
    if (width == font_.outline) return;
    font_.outline = width;
    layOut();
}

void TextLabel::setSize(Size box) {
    if (box == box_) return;
    box_ = box;
    layOut();
}

void TextLabel::setAlignment(TextAlign horizontal, TextVerticalAlign vertical) {
    if (horizontal == horizontal_ && vertical == vertical_) return;
    horizontal_ = horizontal;
    vertical_ = vertical;
    layOut();
}

void TextLabel::setMaxLines(int lines) {
    if (lines == maxLines_) return;
    maxLines_ = lines;
    layOut();
}

void TextLabel::layOut() {
    scale_ = display.pixelsInAPoint();
    fetched_ = false;
    letters_.clear();
    const DeviceFont font(font_);
    const auto pixels = [&](float points) { return static_cast<int>(std::lround(points * scale_)); };
    const int boxWidth = pixels(box_.width), boxHeight = pixels(box_.height);

    static std::vector<TextLine> lines;
    lines.clear();
    if (!text_.empty()) breakLines(font, text_, std::max(0, boxWidth - 2 * font.margin), lines);
    std::size_t cut = lines.size();
    if (maxLines_ > 0 && lines.size() > static_cast<std::size_t>(maxLines_)) {
        lines.resize(maxLines_);
        cut = lines.size() - 1;
        shorten(font, text_, boxWidth > 0 ? boxWidth - 2 * font.margin : 1 << 20, lines.back());
    }
    lines_ = static_cast<int>(lines.size());

    int width = 0, height = 0;
    for (const TextLine& line : lines) width = std::max(width, (line.width + 3) / DeviceFont::quarters);
    if (lines_ > 0) {
        width += 2 * font.margin;
        height = 2 * font.margin + font.ascent + font.descent + (lines_ - 1) * font.lineStep;
    }
    textSize_ = {static_cast<float>(width) / scale_, static_cast<float>(height) / scale_};
    size_ = {box_.width > 0 ? box_.width : textSize_.width, box_.height > 0 ? box_.height : textSize_.height};

    const int wholeWidth = boxWidth > 0 ? boxWidth : width, wholeHeight = boxHeight > 0 ? boxHeight : height;
    int y = font.margin + font.ascent;
    if (vertical_ == TextVerticalAlign::middle) y += (wholeHeight - height) / 2;
    if (vertical_ == TextVerticalAlign::bottom) y += wholeHeight - height;
    baseline_ = static_cast<float>(wholeHeight - y - std::max(0, lines_ - 1) * font.lineStep) / scale_;
    for (std::size_t number = 0; number < lines.size(); ++number, y += font.lineStep) {
        const TextLine& line = lines[number];
        int left = font.margin;
        const int spare = wholeWidth - 2 * font.margin - (line.width + 3) / DeviceFont::quarters;
        if (horizontal_ == TextAlign::center) left += spare / 2;
        if (horizontal_ == TextAlign::right) left += spare;
        int pen = 0;
        const auto put = [&](std::string_view text) {
            for (std::size_t at = 0; at < text.size();) {
                const char32_t character = readCharacter(text, at);
                pen = DeviceFont::start(pen, character);
                if (character > ' ')
                    letters_.push_back({character, left + pen / DeviceFont::quarters, y, pen % DeviceFont::quarters});
                pen += font.advance(character);
            }
        };
        put(std::string_view(text_).substr(line.begin, line.end - line.begin));
        if (number == cut) put(ellipsis);
    }
}

// Glyphs are drawn when the label first shows. False when the page has no room for all of them.
bool TextLabel::fetchGlyphs() {
    const DeviceFont font(font_);
    // Room for the last ones may have been made by throwing out the first ones.
    for (int attempt = 0; attempt < 2; ++attempt) {
        generation_ = sharedPage().generation();
        for (Letter& letter : letters_) {
            letter.fill = glyph(font, letter.character, letter.quarter, false);
            letter.outline = font.outline > 0 ? glyph(font, letter.character, letter.quarter, true) : nullptr;
        }
        if (generation_ == sharedPage().generation()) return true;
    }
    return false;
}

void TextLabel::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    if (letters_.empty()) return;
    if (scale_ != display.pixelsInAPoint()) layOut();
    // A text may be larger than its box.
    const float across = std::max(0.f, textSize_.width - size_.width);
    const float along = std::max(0.f, textSize_.height - size_.height);
    const Rect ink{-across, -along, size_.width + 2 * across, size_.height + 2 * along};
    if (!canvas.shows(toScreen.bounds(ink))) return;
    if (!fetched_ || generation_ != sharedPage().generation()) {
        fetched_ = fetchGlyphs();
        if (!fetched_) return;
    }
    // Unless the text is turned or scaled, its pixels are those of the screen.
    const auto is = [](float value, float wanted) { return std::fabs(value - wanted) < 0.001f; };
    Transform place = toScreen;
    Point corner{0, size_.height};
    if (is(place.a, 1) && is(place.d, 1) && is(place.b, 0) && is(place.c, 0)) {
        corner = place.apply(corner);
        corner = {std::round(corner.x * scale_) / scale_, std::round(corner.y * scale_) / scale_};
        place = {};
    }
    const auto show = [&](const Glyph* glyph, const Letter& letter, Color color) {
        if (!glyph || !glyph->frame) return;
        const Size size = glyph->frame->size;
        const Rect target{corner.x + static_cast<float>(letter.x + glyph->left) / scale_,
                          corner.y - static_cast<float>(letter.y - glyph->top) / scale_ - size.height, size.width,
                          size.height};
        canvas.picture(*glyph->frame, target, place, color, opacity, blend_);
    };
    if (font_.outline > 0)
        for (const Letter& letter : letters_) show(letter.outline, letter, font_.outlineColor);
    const Color color = times(color_, font_.color);
    for (const Letter& letter : letters_) show(letter.fill, letter, color);
}

}  // namespace engine

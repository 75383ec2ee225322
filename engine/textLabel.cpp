/*
 * Turns a text into placed letters and underlines and draws them. A setter that changes something
 * calls layOut, which runs layOutLetters in smaller and smaller sizes until it succeeds. The
 * letters are kept in device pixels for one scale, so draw lays them out again when the scale has
 * changed. It fetches the glyphs after that, and again when the shared page has a new generation.
 */
#include "engine/textLabel.h"

#include <cmath>

#include "engine/display.h"
#include "engine/glyph.h"
#include "engine/sharedPage.h"
#include "engine/textLines.h"
#include "engine/utf8.h"

namespace engine {

namespace {

Color times(Color one, Color other) {
    const auto part = [](int a, int b) { return static_cast<std::uint8_t>((a * b + 127) / 255); };
    return {part(one.red, other.red), part(one.green, other.green), part(one.blue, other.blue)};
}

// Cuts a line so that "…" fits behind it.
void shorten(std::span<const TextRun> runs, std::string_view text, int width, TextLine& line) {
    // The limit is in pixels, the widths in quarters of one. The line is measured anew from its
    // begin after each character dropped, as the pen decides where the next one starts. If nothing
    // fits, only the ellipsis remains.
    const int ellipsis = runAt(runs, line.begin).font.advance(U'…');
    while (line.end > line.begin && line.width > width * DeviceFont::quarters - ellipsis) {
        line.end = characterBefore(text, line.end);
        line.width = 0;
        for (std::size_t at = line.begin; at < line.end;) {
            const DeviceFont& font = runAt(runs, at).font;
            const char32_t character = readCharacter(text, at);
            line.width = DeviceFont::start(line.width, character) + font.advance(character);
        }
    }
    line.width += ellipsis;
}

// What a line needs: as much as the largest of its letters.
struct LineHeight {
    int ascent = 0, descent = 0, step = 0;
};
LineHeight heightOf(const TextLine& line, std::span<const TextRun> runs) {
    LineHeight height;
    // Goes from the run at the line's begin to the one that reaches its end, so an empty line is
    // as high as the run it stands in.
    for (const TextRun* run = &runAt(runs, line.begin);; ++run) {
        height.ascent = std::max(height.ascent, run->font.ascent);
        height.descent = std::max(height.descent, run->font.descent);
        height.step = std::max(height.step, run->font.lineStep);
        if (run->end >= line.end || run == &runs.back()) return height;
    }
}

}  // namespace

TextLabel::TextLabel(std::string_view text, std::string_view font, float size, Color color)
    : text_(text), font_(FontFactory::find(font, size)) {
    anchor_ = {0.5f, 0.5f};
    color_ = color;
    fontSize_ = font_.size;
    layOut();
}

void TextLabel::setText(std::string_view text, std::vector<TextSpan> spans) {
    if (text == text_ && spans == spans_) return;
    text_ = text;
    spans_ = std::move(spans);
    layOut();
}

void TextLabel::setFont(std::string_view name, float size) {
    const Font font = FontFactory::find(name, size);
    // font_ may have been shrunk to fit: a label set to 24 and shown at 20 has to note the new
    // wish when 20 is asked for.
    if (font == font_ && font.size == fontSize_) return;
    font_ = font;
    fontSize_ = font.size;
    layOut();
}

void TextLabel::setFontSize(float size) {
    if (size == fontSize_) return;
    fontSize_ = size;
    layOut();
}

void TextLabel::setOutline(float width, Color color) {
    font_.outlineColor = color;
    // A new colour alone needs no layout, since draw reads it from font_. Spans have copies of
    // font_, made by the layout, and these have to be made again.
    if (width == font_.outline && spans_.empty()) return;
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

void TextLabel::setSmallestFontSize(float size) {
    if (size == smallestFontSize_) return;
    smallestFontSize_ = size;
    layOut();
}

void TextLabel::layOut() {
    // Starts from the size that was set, so that a text made shorter grows back. From 24 with a
    // smallest size of 20 it tries 24, 23, 22, 21 and 20, and only the last try may cut. Spans
    // with a size of their own don't shrink.
    font_.size = fontSize_;
    const auto mayShrink = [this] { return smallestFontSize_ > 0 && font_.size - 1 >= smallestFontSize_; };
    while (!layOutLetters(!mayShrink())) --font_.size;
}

// Stops where the text would have to be cut and may not.
bool TextLabel::layOutLetters(bool mayCut) {
    scale_ = display.pixelsInAPoint();
    fetched_ = false;
    letters_.clear();
    underlines_.clear();
    spanFonts_.clear();
    // Shared by all labels to save allocations: letters therefore remember the number of their
    // run, not its address, and two layouts must not run at once.
    static std::vector<TextRun> runs;
    runs.clear();
    // Where letters grow by being rounded to whole pixels, the room grows with them: what fits a line does so in every
    // size of the game's window.
    float grown = 1;
    const auto add = [&](const Font& font, std::size_t end) {
        runs.push_back({DeviceFont(font), end});
        // If a font of 15 points at scale 1.5 gets 23 pixels instead of 22.5, grown is about
        // 1.022, and a box of 200 points has room for 307 pixels instead of 300.
        grown = std::max(grown, static_cast<float>(runs.back().font.size) / std::max(1.f, font.size * scale_));
    };
    for (const TextSpan& span : spans_) {
        Font& font = spanFonts_.emplace_back(span.font.empty() ? font_ : FontFactory::find(span.font, font_.size));
        if (span.size > 0) font.size = span.size;
        // Each span adds one font and one run, in the same order, so one number finds the span,
        // its font and its run.
        add(font, span.end);
    }
    if (spans_.empty()) add(font_, text_.size());
    int margin = 0;
    for (const TextRun& run : runs) margin = std::max(margin, run.font.margin);
    const auto pixels = [&](float points) { return static_cast<int>(std::lround(points * scale_)); };
    const int boxWidth = pixels(box_.width), boxHeight = pixels(box_.height);
    const int room = std::max(0, pixels(box_.width * grown) - 2 * margin);

    static std::vector<TextLine> lines;
    lines.clear();
    if (!text_.empty()) breakLines(runs, text_, room, lines);
    // No line has this number, so no ellipsis is drawn unless a line is shortened below.
    std::size_t cut = lines.size();
    if (maxLines_ > 0 && lines.size() > static_cast<std::size_t>(maxLines_)) {
        if (!mayCut) return false;
        lines.resize(maxLines_);
        cut = lines.size() - 1;
        // Without a box width room is 0, which would strip the whole line; a very large width
        // stands in for it.
        shorten(runs, text_, boxWidth > 0 ? room : 1 << 20, lines.back());
    } else if (!typed_) {
        settleEnds(runs, text_, horizontal_ == TextAlign::center, lines);
    }
    lines_ = static_cast<int>(lines.size());

    // From the first line's top to the last one's bottom; between two baselines there is a little more.
    int width = 0, height = 0;
    for (const TextLine& line : lines) {
        const LineHeight needs = heightOf(line, runs);
        // Rounds up to whole pixels: 41 quarters need 11.
        width = std::max(width, (line.width + 3) / DeviceFont::quarters);
        height += &line == &lines.front() ? needs.ascent + needs.descent : needs.step;
    }
    if (lines_ > 0) {
        width += 2 * margin;
        height += 2 * margin;
    }
    textSize_ = {static_cast<float>(width) / scale_, static_cast<float>(height) / scale_};
    size_ = {box_.width > 0 ? box_.width : textSize_.width, box_.height > 0 ? box_.height : textSize_.height};

    const int wholeWidth = boxWidth > 0 ? boxWidth : width, wholeHeight = boxHeight > 0 ? boxHeight : height;
    int top = margin;
    if (vertical_ == TextVerticalAlign::middle) top += (wholeHeight - height) / 2;
    if (vertical_ == TextVerticalAlign::bottom) top += wholeHeight - height;
    for (std::size_t number = 0; number < lines.size(); ++number) {
        const TextLine& line = lines[number];
        const LineHeight needs = heightOf(line, runs);
        // The extra space between lines goes above each line but the first, which matches the
        // height added up before. With ascent 20, descent 5 and step 30, baselines are at 20, 50
        // and 80 below the margin, and three lines are 85 high.
        const int y = top + needs.ascent + (number == 0 ? 0 : needs.step - needs.ascent - needs.descent);
        top = y + needs.descent;
        int left = margin;
        const int spare = wholeWidth - 2 * margin - (line.width + 3) / DeviceFont::quarters;
        if (horizontal_ == TextAlign::center) left += spare / 2;
        if (horizontal_ == TextAlign::right) left += spare;
        int pen = 0;
        const auto put = [&](char32_t character, const TextRun& run) {
            const auto span = static_cast<std::uint16_t>(&run - runs.data());
            pen = DeviceFont::start(pen, character);
            // The pen keeps quarters, so rounding doesn't add up along the line: at 41 the letter
            // stands 10 pixels from the left, with its glyph drawn for quarter 1. Blanks get no
            // letter but still move the pen and lengthen underlines.
            const int x = left + pen / DeviceFont::quarters;
            if (character > ' ')
                letters_.push_back({character, x, y, static_cast<std::uint16_t>(pen % DeviceFont::quarters), span});
            pen += run.font.advance(character);
            if (spans_.empty() || !spans_[span].underlined) return;
            // One underline grows as long as span and baseline stay the same; a new line begins
            // another.
            if (underlines_.empty() || underlines_.back().span != span || underlines_.back().y != y)
                underlines_.push_back({x, y, 0, std::max(1, run.font.size / 14), span});
            underlines_.back().width = left + pen / DeviceFont::quarters - underlines_.back().x;
        };
        for (std::size_t at = line.begin; at < line.end;) {
            // The run is looked up first, because readCharacter moves on to the next character.
            const TextRun& run = runAt(runs, at);
            put(readCharacter(text_, at), run);
        }
        if (number == cut) put(U'…', runAt(runs, line.begin));
    }
    return true;
}

// Glyphs are drawn when the label first shows.
void TextLabel::fetchGlyphs() {
    // Room for the last ones may have been made, once in a frame, by throwing out the first ones.
    do {
        // Noted before the glyphs are fetched: if one of them makes the page start anew, the
        // pointers fetched before it are stale, the numbers differ and all are fetched again.
        generation_ = sharedPage().generation();
        std::uint16_t span = 0;
        DeviceFont font(fontOf(span));
        for (Letter& letter : letters_) {
            if (letter.span != span) font = DeviceFont(fontOf(span = letter.span));
            letter.fill = glyph(font, letter.character, letter.quarter, false);
            letter.outline = font.outline > 0 ? glyph(font, letter.character, letter.quarter, true) : nullptr;
        }
    } while (generation_ != sharedPage().generation());
    fetched_ = true;
}

Color TextLabel::colorOf(std::uint16_t span) const {
    return times(spans_.empty() ? color_ : spans_[span].color.value_or(color_), fontOf(span).color);
}

void TextLabel::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    if (letters_.empty()) return;
    // Comes before the sizes are used and the glyphs are fetched, as it replaces both sizes and
    // letters.
    if (scale_ != display.pixelsInAPoint()) layOut();
    // A text may be larger than its box.
    const float across = std::max(0.f, textSize_.width - size_.width);
    const float along = std::max(0.f, textSize_.height - size_.height);
    // Alignment decides on which side a text sticks out, so the whole excess is allowed on both. A
    // text 120 wide in a box of 100 is looked for from -20 to 120.
    const Rect ink{-across, -along, size_.width + 2 * across, size_.height + 2 * along};
    if (!canvas.shows(toScreen.bounds(ink))) return;
    if (!fetched_ || generation_ != sharedPage().generation()) fetchGlyphs();
    // Unless the text is turned or scaled, its pixels are those of the screen.
    const auto is = [](float value, float wanted) { return std::fabs(value - wanted) < 0.001f; };
    Transform place = toScreen;
    Point corner{0, size_.height};
    if (is(place.a, 1) && is(place.d, 1) && is(place.b, 0) && is(place.c, 0)) {
        corner = place.apply(corner);
        // Snaps to whole device pixels, so that glyphs stay sharp: at scale 2, 10.3 becomes 10.5.
        // The corner is then on the screen already, and the transform must not be applied again.
        corner = {std::round(corner.x * scale_) / scale_, std::round(corner.y * scale_) / scale_};
        place = {};
    }
    // Pixels of the text, from its top left corner.
    const auto at = [&](int x, int y) {
        return Point{corner.x + static_cast<float>(x) / scale_, corner.y - static_cast<float>(y) / scale_};
    };
    const auto show = [&](const Glyph* glyph, const Letter& letter, Color color) {
        if (!glyph || !glyph->frame) return;
        const Size size = glyph->frame->size;
        const Point top = at(letter.x + glyph->left, letter.y - glyph->top);
        canvas.picture(*glyph->frame, {top.x, top.y - size.height, size.width, size.height}, place, color, opacity,
                       blend_);
    };
    // All outlines come before the first fill, or a letter's outline would cover its neighbour. A
    // span's font can have an outline where font_ has none.
    if (font_.outline > 0 || !spans_.empty())
        for (const Letter& letter : letters_) show(letter.outline, letter, fontOf(letter.span).outlineColor);
    std::uint16_t span = 0;
    Color color = colorOf(span);
    for (const Letter& letter : letters_) {
        if (letter.span != span) color = colorOf(span = letter.span);
        show(letter.fill, letter, color);
    }
    for (const Underline& line : underlines_) {
        const Point bottom = at(line.x, line.y + 3 * line.height);
        canvas.rectangle(
            {bottom.x, bottom.y, static_cast<float>(line.width) / scale_, static_cast<float>(line.height) / scale_},
            place, colorOf(line.span), opacity);
    }
}

}  // namespace engine

/*
 * Shows a text as a row of pictures, one for each character. Fonts are read once and shared; a
 * setter that changes something runs layOut, which finds the frames, adds up the size and works
 * out the shrinking, and draw only walks through the stored frames. If a single character has no
 * picture, the whole text goes to a child label in letters and no frames are left to draw.
 */
#include "engine/bitmapLabel.h"

#include <map>
#include <unordered_map>

#include "engine/canvas.h"
#include "engine/pictures.h"
#include "engine/textLabel.h"
#include "engine/utf8.h"
#include "engine/xml.h"

namespace engine {

// The frames' names, by character.
struct BitmapFont {
    std::string name;
    std::unordered_map<char32_t, std::string> frames;
    float gap = 0;  // between its characters, in points
};

namespace {

BitmapFont readFont(const std::string& name) {
    BitmapFont font{name, {}, 0};
    // A name with %d needs no font file: num%d.png stands for num0.png to num9.png, and other
    // characters are lacking.
    if (const std::size_t place = name.find("%d"); place != std::string::npos) {
        for (char digit = '0'; digit <= '9'; ++digit)
            font.frames[static_cast<char32_t>(digit)] = name.substr(0, place) + digit + name.substr(place + 2);
        return font;
    }
    pugi::xml_document document;
    // A font that can't be read stays empty and is remembered so; its texts then show in letters.
    if (!readXml(name + ".font", document)) return font;
    const auto root = document.document_element();
    font.gap = root.attribute("gap").as_float();
    pictures.loadSheet(root.attribute("sheet").as_string());
    for (const auto glyph : root.children("glyph")) {
        const std::string_view character = glyph.attribute("text").as_string();
        std::size_t at = 0;
        // Only the first character of the attribute counts, and a glyph without one is skipped.
        if (!character.empty()) font.frames[readCharacter(character, at)] = glyph.attribute("frame").as_string();
    }
    return font;
}

const BitmapFont* findFont(std::string_view name) {
    static std::map<std::string, BitmapFont, std::less<>> fonts;
    if (name.ends_with(".font")) name.remove_suffix(5);
    if (name.empty()) return nullptr;
    auto found = fonts.find(name);
    // Entries of a map stay where they are when others are added, so labels can keep the pointer,
    // and setFont can compare pointers to see a change.
    if (found == fonts.end()) found = fonts.emplace(name, readFont(std::string(name))).first;
    return &found->second;
}

}  // namespace

BitmapLabel::BitmapLabel(std::string_view font, std::string_view text) : text_(text), font_(findFont(font)) {
    anchor_ = {0.5f, 0.5f};
    layOut();
}

void BitmapLabel::setFont(std::string_view font) {
    const BitmapFont* found = findFont(font);
    if (found == font_) return;
    font_ = found;
    layOut();
}

void BitmapLabel::setText(std::string_view text) {
    if (text == text_) return;
    text_ = text;
    layOut();
}

void BitmapLabel::setSpacing(float points) {
    if (points == spacing_) return;
    spacing_ = points;
    layOut();
}

void BitmapLabel::setMaxWidth(float points) {
    if (points == maxWidth_) return;
    maxWidth_ = points;
    layOut();
}

void BitmapLabel::layOut() {
    characters_.clear();
    gap_ = spacing_ + (font_ ? font_->gap : 0);
    Size size;
    // Without a font only an empty text is complete, which keeps the loop from reaching through a
    // null font_.
    bool complete = font_ || text_.empty();
    for (std::size_t at = 0; at < text_.size() && complete;) {
        const auto name = font_->frames.find(readCharacter(text_, at));
        const auto frame = name == font_->frames.end() ? nullptr : pictures.frame(name->second);
        if (!frame) {
            complete = false;
            break;
        }
        // Gaps stand between characters only: three frames 10 wide with a gap of 2 make 34.
        size.width += frame->size.width + (characters_.empty() ? 0 : gap_);
        size.height = std::max(size.height, frame->size.height);
        characters_.push_back(frame);
    }
    // A text with a character that the font lacks shows in letters, rather than as another number.
    if (!complete && !instead_) instead_ = add(make<TextLabel>("", "Helvetica-Bold", 20));
    // Once made, the child stays and is emptied when the pictures suffice again.
    if (instead_) {
        instead_->setText(complete ? "" : text_);
        if (!complete) {
            characters_.clear();
            size = instead_->size();
        }
    }
    // Text is only ever made smaller, and 0 means no limit. At 300 wide with 200 allowed the
    // factor is 2/3, for the height too.
    shrink_ = maxWidth_ > 0 && size.width > maxWidth_ ? maxWidth_ / size.width : 1;
    size = {size.width * shrink_, size.height * shrink_};
    if (instead_) {
        instead_->setScale(shrink_);
        instead_->setPosition(size.width / 2, size.height / 2);
    }
    setSize(size);
}

void BitmapLabel::draw(Canvas& canvas, const Transform& toScreen, float opacity) {
    float x = 0;
    for (const auto& frame : characters_) {
        const Size size{frame->size.width * shrink_, frame->size.height * shrink_};
        canvas.picture(*frame, {x, (size_.height - size.height) / 2, size.width, size.height}, toScreen, color_,
                       opacity);
        // The gap shrinks with the frames, so the row ends at the width that layOut set.
        x += size.width + gap_ * shrink_;
    }
}

}  // namespace engine

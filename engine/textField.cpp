/*
 * Edits text on a label inside a clipping window, with a line for the caret and an underline for
 * what an input method is still composing. caret_ is a byte offset into text_, while composed_ is
 * kept apart and only shown at the caret until type() brings the final text. Typing, keys and
 * touches change these members and then call refresh(), which places everything anew from them.
 * What is shown can differ from text_, so inShown() translates offsets before caretPlace()
 * measures them, and nearest() goes the other way, from a place to an offset.
 */
#include "engine/textField.h"

#include <algorithm>
#include <cmath>

#include "engine/action.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "engine/textLines.h"
#include "engine/utf8.h"

namespace engine {

class TextField::Blinking : public Action {
public:
    void start(Node&) override {}
    float step(Node& node, float passed) override {
        // The caret shows for the first 0.6 of each second: 0.95 and a step of 0.1 wrap to 0.05,
        // where it is visible again.
        seconds = std::fmod(seconds + passed, 1.f);
        node.setVisible(seconds < 0.6f);
        return -1;
    }
    float seconds = 0;
};

TextField::TextField(Size size, bool severalLines, Size margin) : margin_(margin), severalLines_(severalLines) {
    anchor_ = {0.5f, 0.5f};
    window_ = add(make<ClippingLayer>());
    label_ = window_->add(make<TextLabel>());
    label_->setAnchor(0, 1);
    label_->setTyped();
    underline_ = window_->add(make<ColorLayer>(Color{}));
    caretLine_ = window_->add(make<ColorLayer>(Color{}));
    caretLine_->setVisible(false);
    // Comes after the children are made, because it places the window and its refresh() uses the
    // label and both lines.
    setSize(size);
    // As buttons do, so that the mask under a window doesn't take the touch.
    setTouchHandler({.began = [this](Point point) { return touches(point); },
                     .moved = nullptr,
                     .ended =
                         [this](Point point) {
                             // A finger that is lifted outside the field neither takes the
                             // keyboard nor moves the caret.
                             if (!touches(point)) return;
                             keyboard.focus(this);
                             moveTo(label_->toNodeSpace(point));
                         },
                     .priority = -128,
                     .swallows = true});
}

// For text set by code: unlike type(), it doesn't look at maxLength_ and doesn't call edited_. The
// same text again returns early and leaves the caret where it is.
void TextField::setText(std::string_view text) {
    if (text == text_) return;
    text_ = clean(text);
    caret_ = text_.size();
    composed_.clear();
    refresh();
}

void TextField::setPlaceholder(std::string_view text) {
    placeholder_ = text;
    refresh();
}

void TextField::setFont(std::string_view name, float size) {
    label_->setFont(name, size);
    refresh();
}

void TextField::setFontSize(float size) {
    label_->setFontSize(size);
    refresh();
}

void TextField::setPassword(bool password) {
    password_ = password;
    refresh();
}

void TextField::setColor(Color color) {
    Node::setColor(color);
    for (Node* node : {static_cast<Node*>(label_), static_cast<Node*>(underline_), static_cast<Node*>(caretLine_)})
        node->setColor(color);
}

void TextField::setSize(Size size) {
    Node::setSize(size);
    if (background_) {
        background_->setSize(size);
        background_->setPosition(size.width / 2, size.height / 2);
    }
    // The margin is taken off on both sides: 200 by 40 with a margin of 12 by 10 leaves a window
    // of 176 by 20. A field smaller than its margins gets a window of 0, not a negative one.
    window_->setPosition(margin_.width, margin_.height);
    window_->setSize(std::max(0.f, size.width - 2 * margin_.width), std::max(0.f, size.height - 2 * margin_.height));
    refresh();
}

void TextField::setBackground(std::string_view picture) {
    background_ = add(make<NineSlice>(picture), -1);
    setSize(size());
}

bool TextField::touches(Point screenPoint) const {
    // Another touch size lies centred on the field: 120 by 50 around a field of 100 by 30 begins
    // at -10, -10.
    const Size area = touchSize_ == Size{} ? size_ : touchSize_;
    return Rect{(size_.width - area.width) / 2, (size_.height - area.height) / 2, area.width, area.height}.contains(
        toNodeSpace(screenPoint));
}

void TextField::exited() {
    if (focused_) keyboard.focus(nullptr);
}

// What is pasted brings blanks along, also some without any width, and phones' keyboards set one after a word: no name,
// code or account has them.
static std::string_view withoutBlankEnds(std::string_view text) {
    // Takes one blank from the end or else from the start, and answers whether there was one.
    const auto cut = [&text](std::string_view blank) {
        if (text.ends_with(blank))
            text.remove_suffix(blank.size());
        else if (text.starts_with(blank))
            text.remove_prefix(blank.size());
        else
            return false;
        return true;
    };
    constexpr std::string_view blanks[] = {" ",      "\u3000", "\u00A0", "\u200B", "\u200E", "\u200F", "\u202A",
                                           "\u202B", "\u202C", "\u202D", "\u202E", "\u2060", "\uFEFF"};
    // Each round takes one blank off, until none of them fits; so mixed ones go too, and those
    // between words stay.
    while (std::ranges::any_of(blanks, cut)) {
    }
    return text;
}

void TextField::setFocused(bool focused) {
    if (focused == focused_) return;
    focused_ = focused;
    composed_.clear();
    // Only a single line that is no password is trimmed, when it loses the keyboard. The view
    // points into text_, which setText() replaces, so it is copied first.
    if (!focused && !severalLines_ && !password_) setText(std::string(withoutBlankEnds(text_)));
    caretLine_->stopAllActions();
    if (focused) caretLine_->runAction(blinking_ = std::make_shared<Blinking>());
    refresh();
    // The handler comes last, when the field is up to date, and as a copy, so that it can replace
    // edited_ while it runs.
    if (edited_) guarded([&, handler = edited_] { handler(focused ? EditEvent::began : EditEvent::ended); });
}

std::string TextField::clean(std::string_view text) const {
    std::string cleaned;
    for (const char character : text) {
        // The bytes of longer UTF-8 characters are all above 0x7F and pass unchanged. In a single
        // line "a\r\nb" becomes "a b"; with several lines the break stays and only the "\r" goes.
        const bool control = static_cast<unsigned char>(character) < ' ' || character == 0x7F;
        if (!control || (character == '\n' && severalLines_))
            cleaned += character;
        else if (character == '\t' || character == '\n')
            cleaned += ' ';
    }
    return cleaned;
}

void TextField::type(std::string_view text) {
    // The final text takes the place of what was being composed.
    composed_.clear();
    std::string typed = clean(text);
    if (maxLength_ > 0) {
        const std::size_t length = characterCount(text_), most = static_cast<std::size_t>(maxLength_);
        // The limit counts characters, not bytes: with 8 of 10 used, "abcde" is cut to "ab". Text
        // that is over the limit already leaves room for 0, as the subtraction would wrap around.
        typed = firstCharacters(typed, most > length ? most - length : 0);
    }
    if (typed.empty()) {
        // Needed even if nothing was typed, since the composed text has to vanish from the label.
        refresh();
        return;
    }
    text_.insert(caret_, typed);
    caret_ += typed.size();
    change();
}

// Replaces the whole composed piece each time and leaves text_ and the length limit alone. The
// caret is given in characters and kept in bytes.
void TextField::compose(std::string_view text, int caret) {
    composed_ = clean(text);
    // Most input methods don't tell the place, and write at the end.
    composedCaret_ = caret > 0 ? firstCharacters(composed_, static_cast<std::size_t>(caret)).size() : composed_.size();
    refresh();
}

void TextField::press(Key key) {
    // The input method has these keys for itself.
    if (!composed_.empty()) return;
    const std::size_t before = characterBefore(text_, caret_);
    std::size_t after = caret_;
    // Moves after behind the character at the caret, so that deleting and stepping never split one
    // of several bytes.
    if (after < text_.size()) readCharacter(text_, after);
    const auto line = [&](float lines) {
        const std::string text = shown();
        Point place = caretPlace(text, inShown(caret_));
        moveTo({place.x, label_->size().height - place.y - (lines + 0.5f) * lineStep()});
    };
    switch (key) {
        case Key::backspace:
        case Key::forwardDelete: {
            const std::size_t begin = key == Key::backspace ? before : caret_;
            const std::size_t end = key == Key::backspace ? caret_ : after;
            // At the start or the end of the text there is nothing to delete, and edited_ isn't
            // called.
            if (begin == end) return;
            text_.erase(begin, end - begin);
            caret_ = begin;
            change();
            return;
        }
        case Key::left:
            caret_ = before;
            break;
        case Key::right:
            caret_ = after;
            break;
        case Key::home:
            caret_ = 0;
            break;
        case Key::end:
            caret_ = text_.size();
            break;
        case Key::up:
            if (severalLines_) line(-1);
            break;
        case Key::down:
            if (severalLines_) line(1);
            break;
        case Key::enter: {
            // A line break goes through type(), so it counts towards the length limit.
            if (severalLines_) return type("\n");
            const auto entered = entered_;  // the field may go with the keyboard
            keyboard.focus(nullptr);
            if (entered) guarded(entered);
            return;
        }
        case Key::tab:
            keyboard.focus(fieldAfter());
            return;
        case Key::escape:
            keyboard.focus(nullptr);
            return;
    }
    refresh();
}

// Among its siblings, the last of which leads back to the first.
TextField* TextField::fieldAfter() {
    TextField *first = nullptr, *next = nullptr;
    bool passed = false;
    for (const auto& sibling : parent()->children()) {
        auto* const field = dynamic_cast<TextField*>(sibling.get());
        if (!field || !field->visible()) continue;
        if (!first) first = field;
        if (passed && !next) next = field;
        // Set after the check above, so that the field isn't its own next one.
        passed = passed || field == this;
    }
    return next ? next : first;
}

// Called where an edit by the user has changed text_; the handler then finds the label already
// laid out.
void TextField::change() {
    refresh();
    if (edited_) guarded([handler = edited_] { handler(EditEvent::changed); });
}

// The text as the label has it: the composed piece is put in at the caret, and a password becomes
// one dot for each character, composed ones included.
std::string TextField::shown() const {
    std::string all = text_;
    all.insert(caret_, composed_);
    if (!password_) return all;
    std::string dots;
    for (std::size_t count = characterCount(all); count > 0; --count) dots += "•";
    return dots;
}

std::size_t TextField::inShown(std::size_t place) const {
    if (!password_) return place;
    std::string all = text_;
    all.insert(caret_, composed_);
    // A dot takes three bytes: offset 3 in "aé", which is behind two characters, becomes 6.
    return characterCount(std::string_view(all).substr(0, place)) * std::string_view("•").size();
}

float TextField::lineStep() const {
    return static_cast<float>(DeviceFont(label_->font()).lineStep) / display.pixelsInAPoint();
}

namespace {
std::vector<TextLine> linesOf(const TextLabel& label, std::string_view text) {
    std::vector<TextLine> lines;
    // Lines are broken in pixels, while the label's box is in points.
    const float width = label.box().width * display.pixelsInAPoint();
    breakLines(DeviceFont(label.font()), text, static_cast<int>(std::lround(width)), lines);
    return lines;
}
}  // namespace

Point TextField::caretPlace(std::string_view shown, std::size_t at) const {
    const auto lines = linesOf(*label_, shown);
    // Counts on at least one line, even for an empty text. The search goes back from the last one,
    // so an offset where a line begins belongs to that line and not to the end of the one before:
    // with lines from 0, 6 and 12, offset 6 is the start of the second.
    std::size_t line = lines.size() - 1;
    while (line > 0 && lines[line].begin > at) --line;
    const std::size_t begin = lines[line].begin;
    return {textWidth(label_->font(), shown.substr(begin, at - begin)), static_cast<float>(line) * lineStep()};
}

std::size_t TextField::nearest(std::string_view shown, Point place) const {
    const auto lines = linesOf(*label_, shown);
    // A place above or below the text takes the first or last line.
    const float wanted = std::clamp(place.y / lineStep(), 0.f, static_cast<float>(lines.size() - 1));
    const TextLine& line = lines[static_cast<std::size_t>(wanted)];
    float before = 0;
    for (std::size_t at = line.begin; at < line.end;) {
        const std::size_t begin = at;
        readCharacter(shown, at);
        // Measured from the start of the line, as in caretPlace(), so that both find the same
        // places.
        const float after = textWidth(label_->font(), shown.substr(line.begin, at - line.begin));
        // The middle of a character decides: on one from 10 to 18, a touch at 13 puts the caret
        // before it and one at 15 behind it.
        if (place.x < (before + after) / 2) return begin;
        before = after;
    }
    return line.end;
}

// Puts the caret where a place of the label is.
void TextField::moveTo(Point place) {
    // With an empty text the label shows the placeholder, whose offsets mean nothing in text_.
    // While something is composed the caret has to stay, as it marks where that piece belongs.
    if (text_.empty() || !composed_.empty()) return;
    const std::size_t at = nearest(shown(), {place.x, label_->size().height - place.y});
    // For a password the offset counts dots: 9 bytes are three characters, whose length in text_
    // is the caret.
    caret_ = password_ ? firstCharacters(text_, at / std::string_view("•").size()).size() : at;
    refresh();
}

// Lays out label, caret and underline from the members alone, so it can be called after a change
// to one of them.
void TextField::refresh() {
    const std::string text = shown();
    const Size inside = window_->size();
    label_->setSize(severalLines_ ? inside.width : 0, 0);
    label_->setText(text.empty() ? placeholder_ : text);
    label_->setOpacity(text.empty() ? 128 : 255);

    const float line = lineHeight(label_->font());
    const std::size_t composedFrom = inShown(caret_), composedTo = inShown(caret_ + composed_.size());
    const Point caret = caretPlace(text, inShown(caret_ + (composed_.empty() ? 0 : composedCaret_)));
    // What is longer than the field moves so that the caret stays in sight.
    Point corner{0, severalLines_ ? inside.height : std::round((inside.height + line) / 2)};
    if (focused_) {
        // The 2 is the width of the caret line: with 100 inside and the caret at 130, the label
        // moves to -32 and the caret fills 98 to 100. Without focus the start of the text is
        // shown.
        corner.x = std::min(0.f, inside.width - 2 - caret.x);
        // With 60 inside, lines of 20 and the caret at 80, the label's top goes to 100 and the
        // caret's line stands on the window's bottom.
        if (severalLines_) corner.y = std::max(inside.height, caret.y + line);
    }
    label_->setPosition(corner);
    caretLine_->setSize(2, line);
    caretLine_->setPosition(corner.x + caret.x, corner.y - caret.y - line);
    caretLine_->setVisible(focused_);
    // The blinking starts over, so the caret is visible right after each change or move.
    if (blinking_) blinking_->seconds = 0;
    const Point from = caretPlace(text, composedFrom), to = caretPlace(text, composedTo);
    underline_->setVisible(!composed_.empty());
    // A composed piece that runs on to another line is underlined only on its first, up to the
    // window's edge.
    underline_->setSize(to.y == from.y ? to.x - from.x : inside.width - from.x, 2);
    underline_->setPosition(corner.x + from.x, corner.y - from.y - line);
    // Comes last, as the box is right only once the caret line has its new place.
    if (focused_) keyboard.caretMoved(caretLine_->screenBox());
}

}  // namespace engine

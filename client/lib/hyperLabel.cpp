/*
 * Turns markup into plain text and a list of spans, which setText() then takes together. A span
 * holds a look and the byte offset at which it ends. The constructor and both setters go through
 * read(), and differ only in whether empty lines stay. As the program starts, the label also
 * registers itself as a layout type, so that layout files can build it.
 */
#include "client/lib/hyperLabel.h"

#include <vector>

#include "engine/layout.h"
#include "engine/layoutElement.h"
#include "engine/utf8.h"
#include "engine/utils.h"

namespace {
// Shows nothing, but a "<" before it begins no tag.
constexpr char breaksTag = '\x01';

// The name is given with its equals sign and quote, so the value is what follows, up to the next
// quote: "size='" finds 30 in <font size='30'. A missing attribute gives an empty view.
std::string_view attribute(std::string_view tag, std::string_view name) {
    const std::size_t begin = tag.find(name);
    if (begin == tag.npos) return {};
    tag.remove_prefix(begin + name.size());
    return tag.substr(0, tag.find('\''));
}

// A size or colour that doesn't parse counts as left out.
TextSpan readFont(std::string_view tag) {
    TextSpan font;
    font.font = attribute(tag, "fontName='");
    if (double size = 0; parseNumber(attribute(tag, "size='"), size)) font.size = static_cast<float>(size);
    if (Color color; parseColor(attribute(tag, "color='"), color)) font.color = color;
    return font;
}

// The value itself doesn't matter: setting it is what runs the registration.
[[maybe_unused]] const bool known = [] {
    const auto makeLabel = [](const LayoutElement& element, Size around) {
        auto label = make<HyperLabel>(element.text("text"));
        label->setAnchor(0.5f, 0.5f);
        applyToLabel(*label, element, around);
        return label;
    };
    addLayoutType("richtext", {makeLabel, LayoutType::own});
    return true;
}();
}  // namespace

HyperLabel::HyperLabel(std::string_view markup, float fontSize, std::string_view font, Color color)
    : Widget("", font, fontSize, color) {
    setAnchor(0, 0);
    setFontContent(markup);
}

void HyperLabel::setFontContent(std::string_view markup) { read(markup, true); }

void HyperLabel::setString(std::string_view markup) { read(markup, false); }

void HyperLabel::read(std::string_view markup, bool emptyLines) {
    std::string text;
    // The first look stands for the label's own and is not popped, so fonts.back() exists even
    // with no tag open.
    std::vector<TextSpan> spans, fonts(1);
    bool underlined = false;
    // What was read since the last change gets the look that held for it.
    const auto endSpan = [&] {
        // Spans lie end to end, so the end of the last one is where the next begins.
        const std::size_t begin = spans.empty() ? 0 : spans.back().end;
        if (text.size() == begin) return;
        TextSpan span = fonts.back();
        span.underlined = underlined;
        // With the ends made equal, the comparison below sees nothing but the look. In
        // "ab<b>cd</b>" the second piece looks like the first, whose end moves from 2 to 4 instead
        // of a new span being added.
        span.end = begin;
        if (spans.empty() || span != spans.back()) spans.push_back(std::move(span));
        spans.back().end = text.size();
    };
    for (std::size_t at = 0; at < markup.size();) {
        const std::string_view rest = markup.substr(at);
        // Closes the text before the tag with the look that held until then. So it has to run
        // before `fonts` or `underlined` changes.
        const auto steppedOver = [&](std::string_view tag) {
            if (!rest.starts_with(tag)) return false;
            endSpan();
            at += tag.size();
            return true;
        };
        if (rest[0] == '<') {
            if (steppedOver("</font>")) {
                // A surplus </font> is swallowed and changes nothing.
                if (fonts.size() > 1) fonts.pop_back();
                continue;
            }
            if (steppedOver("<u>") || steppedOver("</u>")) {
                // `rest` still begins at the tag, although `at` has moved on. Underlining is one
                // flag and doesn't nest: the first </u> ends it.
                underlined = rest[1] == 'u';
                continue;
            }
            // Bold letters and pictures are allowed and show no difference.
            if (steppedOver("<b>") || steppedOver("</b>")) continue;
            const bool font = rest.starts_with("<font");
            // A "<" that begins none of these tags, or a font tag without its ">", falls through
            // and is shown as a letter.
            if (const std::size_t end = rest.find('>'); end != rest.npos && (font || rest.starts_with("<img"))) {
                steppedOver(rest.substr(0, end + 1));
                if (font) fonts.push_back(readFont(rest.substr(0, end)));
                continue;
            }
        }
        // readCharacter() moves `at` past the character, so its bytes are those from `begin` to
        // `at`. Control characters are dropped, and breaksTag with them.
        const std::size_t begin = at;
        const char32_t character = readCharacter(markup, at);
        // A text may have been cut in the middle of a character.
        if (character == unreadable || (character < ' ' && character != '\n')) continue;
        // Without empty lines "\n\na\n\nb\n" becomes "a\nb": breaks at the start and repeated ones
        // go here, the last one after the loop.
        if (character == '\n' && !emptyLines && (text.empty() || text.back() == '\n')) continue;
        text += markup.substr(begin, at - begin);
    }
    endSpan();
    if (!emptyLines && text.ends_with('\n')) text.pop_back();
    // Most texts have no markup.
    if (spans.size() == 1 && spans[0] == TextSpan{.end = spans[0].end}) spans.clear();
    setText(text, std::move(spans));
}

// "<u>" gets the mark between "<" and "u", so read() recognizes no tag, shows the "<" and drops
// the mark.
std::string asTyped(std::string_view text) {
    std::string typed;
    for (const char letter : text) {
        typed += letter;
        if (letter == '<') typed += breaksTag;
    }
    return typed;
}

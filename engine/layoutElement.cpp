/*
 * Turns the attribute texts of one layout element into numbers, colours, lengths, places and
 * choices. The readers for single values look the attribute up, which marks it as used, then try
 * to read the whole value; one that can't be read is complained of and the caller's default is
 * returned. The check at the end reports what was never looked up, so it has to come after the
 * node's makers have asked for all they know. From then on the element keeps quiet, however often
 * it is built again.
 */
#include "engine/layoutElement.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/layoutDocument.h"
#include "engine/utils.h"

namespace engine {

namespace {
bool space(char letter) { return letter == ' ' || letter == '\t' || letter == '\n' || letter == '\r'; }

std::vector<std::string_view> wordsOf(std::string_view text) {
    std::vector<std::string_view> found;
    std::size_t from = 0;
    while (from < text.size()) {
        if (space(text[from])) {
            ++from;
            continue;
        }
        std::size_t to = from;
        while (to < text.size() && !space(text[to])) ++to;
        found.push_back(text.substr(from, to - from));
        from = to;
    }
    return found;
}

// Reads a number at the front and takes it off the text.
bool takeNumber(std::string_view& text, float& number) {
    // std::from_chars takes a minus but no plus, which "+20" or "50%+20" may bring.
    if (text.starts_with('+')) text.remove_prefix(1);
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // std::from_chars also accepts "inf" and "nan", which would spoil every position worked out
    // from them.
    if (error != std::errc{} || !std::isfinite(number)) return false;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return true;
}
// "870 150", and nothing else.
bool readPair(std::string_view text, float& first, float& second) {
    // Exactly one space may stand between the two. The first number is already written when the
    // second fails, so callers must not use either after false.
    if (!takeNumber(text, first) || !text.starts_with(' ')) return false;
    text.remove_prefix(1);
    return takeNumber(text, second) && text.empty();
}
}  // namespace

const LayoutElement::Attribute* LayoutElement::find(std::string_view name) const {
    for (const auto& attribute : attributes)
        if (attribute.name == name) {
            // Marked even if the value then proves unreadable: that gets a complaint of its own
            // and should not be called unknown too.
            attribute.used = true;
            return &attribute;
        }
    return nullptr;
}

bool LayoutElement::has(std::string_view name) const {
    // Does not go through find(), so asking whether an attribute is there does not count as
    // reading it.
    return std::any_of(attributes.begin(), attributes.end(), [&](const auto& other) { return other.name == name; });
}

// The view points into the attribute's own value and lasts no longer than that value stays
// unchanged. The same goes for words().
std::string_view LayoutElement::text(std::string_view name, std::string_view otherwise) const {
    const auto* attribute = find(name);
    return attribute ? std::string_view(attribute->value) : otherwise;
}

std::vector<std::string_view> LayoutElement::words(std::string_view name) const { return wordsOf(text(name)); }

float LayoutElement::number(std::string_view name, float otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    std::string_view value = attribute->value;
    float number = 0;
    // The value has to be used up: "12px" leaves "px" and so counts as unreadable.
    if (takeNumber(value, number) && value.empty()) return number;
    badValue(*attribute, "a number");
    return otherwise;
}

std::int64_t LayoutElement::integer(std::string_view name, std::int64_t otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    const char* end = attribute->value.data() + attribute->value.size();
    std::int64_t number = 0;
    const auto result = std::from_chars(attribute->value.data(), end, number);
    // Numbers too large for 64 bits give an error here and end in the default, as do "1.5" and
    // "+3".
    if (result.ec == std::errc{} && result.ptr == end) return number;
    badValue(*attribute, "a whole number");
    return otherwise;
}

bool LayoutElement::flag(std::string_view name, bool otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    if (attribute->value == "yes") return true;
    if (attribute->value == "no") return false;
    badValue(*attribute, "yes or no");
    return otherwise;
}

Color LayoutElement::color(std::string_view name, Color otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Color color;
    if (parseColor(attribute->value, color)) return color;
    badValue(*attribute, "a colour like #5a1f12");
    return otherwise;
}

float LayoutElement::length(std::string_view name, float whole, float otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    std::string_view value = attribute->value;
    float number = 0, more = 0;
    bool good = takeNumber(value, number);
    if (good && value.starts_with('%')) {
        value.remove_prefix(1);
        // For "100%-20" in a whole of 400, 100 becomes 400, then -20 is read as the rest, which
        // makes 380.
        number *= whole / 100;
        // The sign is required, so "50%20" is refused.
        if (!value.empty()) good = (value[0] == '+' || value[0] == '-') && takeNumber(value, more);
    }
    if (good && value.empty()) return number + more;
    badValue(*attribute, "a length like 120, 50% or 100%-20");
    return otherwise;
}

Size LayoutElement::size(std::string_view name, Size otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Size size;
    if (readPair(attribute->value, size.width, size.height)) return size;
    badValue(*attribute, "two numbers like \"870 150\"");
    return otherwise;
}

Point LayoutElement::anchor(std::string_view name, Point otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    Point point;
    if (readPair(attribute->value, point.x, point.y)) return point;
    // A failed readPair may have left its first number in x.
    point = {0.5f, 0.5f};
    bool good = true;
    // Words may come in either order, and a side that isn't named stays in the middle: "left" is 0
    // and 0.5, "top right" is 1 and 1. A later word for the same direction wins.
    for (const auto word : wordsOf(attribute->value)) {
        if (word == "left" || word == "right")
            point.x = word == "left" ? 0.f : 1.f;
        else if (word == "bottom" || word == "top")
            point.y = word == "bottom" ? 0.f : 1.f;
        else if (word != "center")
            good = false;
    }
    if (good) return point;
    badValue(*attribute, "a side or corner like left or \"top right\"");
    return otherwise;
}

int LayoutElement::choice(std::string_view name, std::initializer_list<std::string_view> choices, int otherwise) const {
    const auto* attribute = find(name);
    if (!attribute) return otherwise;
    const auto found = std::find(choices.begin(), choices.end(), attribute->value);
    // Callers get the index into their own list, so the order in which they write the words
    // carries meaning.
    if (found != choices.end()) return static_cast<int>(found - choices.begin());
    badValue(*attribute, fmt::format("one of {}", fmt::join(choices, ", ")));
    return otherwise;
}

void LayoutElement::complain(std::string_view what) const {
    if (!checked_) complainOnce(fmt::format("{}:{}: {}", file, line, what));
}

void LayoutElement::badValue(const Attribute& attribute, std::string_view wanted) const {
    // An attribute that came from the theme is reported with the theme's file and line, as the
    // mistake has to be mended there.
    if (!checked_)
        complainOnce(fmt::format("{}:{}: {}=\"{}\" is not {}", attribute.theme ? *attribute.theme : file,
                                 attribute.line, attribute.name, attribute.value, wanted));
}

void LayoutElement::check() const {
    if (checked_) return;
    for (const auto& attribute : attributes)
        if (!attribute.used)
            complainOnce(fmt::format("{}:{}: <{}> knows no \"{}\"", attribute.theme ? *attribute.theme : file,
                                     attribute.line, type, attribute.name));
    // Set last and kept in a const element, since the cached element is shared by all that build
    // from it.
    checked_ = true;
}

}  // namespace engine

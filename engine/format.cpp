/*
 * Fills placeholders by letting snprintf print one value at a time, after checking that the
 * directive fits it. fillIn walks through the text, directiveAt cuts out one directive, and print
 * compares its last letter with the kind of value and brings the value to the type that append
 * hands to snprintf. A mismatch gives up the whole text, not just the one placeholder.
 */
#include "engine/format.h"

#include <cmath>
#include <cstdio>

#include "engine/utils.h"

namespace engine {

namespace {
constexpr std::string_view digits = "0123456789";

template <class T>
void append(std::string& result, const std::string& directive, T value) {
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wformat-nonliteral"
    const int size = std::snprintf(nullptr, 0, directive.c_str(), value);
    if (size <= 0) return;
    const std::size_t start = result.size();
    // One byte more for the closing zero that snprintf writes; pop_back takes it off again.
    result.resize(start + static_cast<std::size_t>(size) + 1);
    std::snprintf(result.data() + start, static_cast<std::size_t>(size) + 1, directive.c_str(), value);
    result.pop_back();
#pragma GCC diagnostic pop
}

// Flags, width and precision, each of at most two digits; nothing if there is more.
std::string_view directiveAt(std::string_view text) {
    // In "%+05.2f" the flags end at 3, the width at 4 and the precision at 6, so 7 characters come
    // back. Of "%123d" it returns "%123", whose last character print refuses.
    std::size_t end = std::min(text.find_first_not_of("-+ #0", 1), text.size());
    const auto skipDigits = [&] {
        for (int i = 0; i < 2 && end < text.size() && digits.find(text[end]) != digits.npos; ++i) ++end;
    };
    skipDigits();
    if (end < text.size() && text[end] == '.') {
        ++end;
        skipDigits();
    }
    return end < text.size() && end < 12 ? text.substr(0, end + 1) : std::string_view();
}
}  // namespace

bool FormatValue::toReal(double& value) const {
    if (kind_ == Kind::text) return parseNumber(text_, value);
    value = kind_ == Kind::real ? real_ : static_cast<double>(whole_);
    return true;
}

bool FormatValue::print(std::string& result, std::string directive) const {
    const char conversion = directive.back();
    switch (conversion) {
        case 's': {
            std::string text(text_);
            if (kind_ == Kind::whole) text = std::to_string(whole_);
            // The bits were kept as a signed number; cast back, large values don't turn negative.
            if (kind_ == Kind::natural) text = std::to_string(static_cast<std::uint64_t>(whole_));
            if (kind_ == Kind::real) append(text, "%.14g", real_);
            // A width or precision needs snprintf, which stops at a zero byte; the plain case
            // copies the whole text.
            if (directive.size() == 2)
                result += text;
            else
                append(result, directive, text.c_str());
            return true;
        }
        case 'd':
        case 'i':
        case 'u':
        case 'x':
        case 'X': {
            std::int64_t value = whole_;
            if (kind_ == Kind::text || kind_ == Kind::real) {
                double real = 0;
                // Within the range of 64 bits, where the cast is defined; the negated comparison
                // refuses NaN as well.
                if (!toReal(real) || !(std::abs(real) < 9e18)) return false;
                value = static_cast<std::int64_t>(real);
            }
            // With %d a value from 2^63 on would show as negative.
            if (kind_ == Kind::natural && conversion != 'x' && conversion != 'X') directive.back() = 'u';
            // Whole numbers go in as 64 bits, so "%5d" becomes "%5lld".
            directive.insert(directive.size() - 1, "ll");
            append(result, directive, static_cast<long long>(value));
            return true;
        }
        case 'f':
        case 'e':
        case 'g': {
            double value = 0;
            if (!toReal(value)) return false;
            append(result, directive, value);
            return true;
        }
        default:
            return false;
    }
}

std::string fillIn(std::string_view text, std::initializer_list<FormatValue> values) {
    std::string result;
    auto value = values.begin();
    for (std::string_view rest = text; !rest.empty();) {
        const std::size_t percent = std::min(rest.find('%'), rest.size());
        result += rest.substr(0, percent);
        rest.remove_prefix(percent);
        if (rest.empty()) break;
        std::string_view directive = rest.substr(0, 2);
        if (directive == "%%") {
            result += '%';
        } else {
            // A lone percent sign at the end, as in "100%", makes no directive and brings back the
            // text.
            directive = directiveAt(rest);
            if (directive.empty() || value == values.end() || !value++->print(result, std::string(directive)))
                return std::string(text);
        }
        rest.remove_prefix(directive.size());
    }
    return result;
}

}  // namespace engine

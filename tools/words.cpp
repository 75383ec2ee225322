/*
 * Cuts lines of text into words and turns words into values. fill replaces what stands in braces,
 * looking it up as a name first and otherwise working it out with Sum. Text becomes a number
 * through number, which throws on bad input, whereas a name without a value makes fill return
 * nothing.
 */
#include "tools/words.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <regex>
#include <stdexcept>
#include <utility>

namespace art {
namespace {

// Sums with + - * / and brackets, from left to right with the usual precedence.
class Sum {
public:
    // Keeps references, so both arguments must outlive the Sum.
    Sum(const std::string& text, const Settings& values) : text_(text), values_(values) {}
    std::optional<double> result() {
        const double value = terms();
        // Anything left over, such as the ")" in "2)", is an error, even if a name had no value
        // too.
        if (at_ != text_.size()) throw std::runtime_error(fmt::format("can't work out {{{}}}", text_));
        return missing_ ? std::nullopt : std::optional(value);
    }

private:
    bool take(char wanted) {
        if (at_ >= text_.size() || text_[at_] != wanted) return false;
        ++at_;
        return true;
    }
    // Precedence comes from the nesting: in "2+3*4", factors works out 3*4 before the sum is made,
    // giving 14. The loop goes from left to right, so "10-4-3" is 3.
    double terms() {
        double value = factors();
        while (true) {
            if (take('+'))
                value += factors();
            else if (take('-'))
                value -= factors();
            else
                return value;
        }
    }
    double factors() {
        double value = single();
        while (true) {
            if (take('*'))
                value *= single();
            else if (take('/'))
                value /= single();
            else
                return value;
        }
    }
    double single() {
        if (take('-')) return -single();
        if (take('(')) {
            const double value = terms();
            take(')');
            return value;
        }
        const std::size_t end = std::min(text_.find_first_of("+-*/()", at_), text_.size());
        std::string word = text_.substr(at_, end - at_);
        at_ = end;
        // Digits and dots make a plain number; anything else is looked up, with its spaces, as
        // none are skipped.
        if (word.find_first_not_of("0123456789.") != std::string::npos) {
            const auto found = values_.find(word);
            if (found == values_.end()) {
                // Goes on with 0, so that the rest is still parsed; result then drops the value.
                missing_ = true;
                return 0;
            }
            word = found->second;
        }
        return number(word);
    }

    const std::string& text_;
    const Settings& values_;
    std::size_t at_ = 0;
    bool missing_ = false;
};

}  // namespace

std::vector<std::string> splitWords(const std::string& line) {
    std::vector<std::string> words;
    std::string word;
    bool quoted = false, started = false;
    for (std::size_t at = 0; at < line.size(); ++at) {
        const char c = line[at];
        if (c == '"') {
            quoted = !quoted;
            // Makes "" count as a word although it adds no characters.
            started = true;
        } else if (!quoted && (c == ' ' || c == '\t' || c == '\r')) {
            if (started) words.push_back(std::exchange(word, {}));
            started = false;
        } else if (!quoted && !started && c == '#' && (at + 1 == line.size() || line[at + 1] == ' ')) {
            // No word has been started here, so none is lost. The "#" in "F#5" is kept as part of
            // its word.
            return words;
        } else {
            word += c;
            started = true;
        }
    }
    if (started) words.push_back(word);
    return words;
}

std::optional<std::string> fill(const std::string& text, const Settings& values) {
    std::string out;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t open = text.find('{', at), close = text.find('}', open);
        if (close == std::string::npos) return out + text.substr(at);
        out += text.substr(at, open - at);
        const std::string inside = text.substr(open + 1, close - open - 1);
        // Whole names come first, so a name with a "-" in it isn't taken for a subtraction.
        if (const auto found = values.find(inside); found != values.end()) {
            out += found->second;
        } else {
            if (inside.find_first_of("+-*/") == std::string::npos) return {};
            const auto value = Sum(inside, values).result();
            if (!value) return {};
            // Six significant digits without trailing zeros: for n = 2, "{n*45+3}" becomes "93".
            out += fmt::format("{:.6g}", *value);
        }
        at = close + 1;
    }
    return out;
}

bool isSize(const std::string& word) {
    // "{wide}x40" will be a size once it is filled in.
    static const std::regex size("([0-9.]+|\\{[^}]*\\})x([0-9.]+|\\{[^}]*\\})");
    return std::regex_match(word, size);
}

double number(const std::string& text) {
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    // strtod stops at the first character it can't use, so *end catches "12px". Empty text ends at
    // once and needs its own check; isfinite refuses "inf" and "nan".
    if (text.empty() || *end || !std::isfinite(value))
        throw std::runtime_error(fmt::format("\"{}\" is no number", text));
    return value;
}

std::vector<double> numbers(const std::string& text) {
    std::vector<double> values;
    // With "<=", the empty piece after the comma in "12," is reached too, and number refuses it.
    for (std::size_t at = 0; at <= text.size();) {
        const std::size_t comma = std::min(text.find(',', at), text.size());
        values.push_back(number(text.substr(at, comma - at)));
        at = comma + 1;
    }
    return values;
}

std::vector<std::string> choices(const std::string& text) {
    std::vector<std::string> values;
    if (const std::size_t dots = text.find(".."); dots != std::string::npos) {
        const int last = static_cast<int>(number(text.substr(dots + 2)));
        // Both ends count: "0..9" gives ten values, "3..1" none.
        for (int value = static_cast<int>(number(text.substr(0, dots))); value <= last; ++value)
            values.push_back(std::to_string(value));
        return values;
    }
    for (std::size_t at = 0; at <= text.size();) {
        const std::size_t comma = std::min(text.find(',', at), text.size());
        values.push_back(text.substr(at, comma - at));
        at = comma + 1;
    }
    return values;
}

}  // namespace art

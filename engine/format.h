#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

// A value for a placeholder.
class FormatValue {
public:
    FormatValue(std::string_view text) : kind_(Kind::text), text_(text) {}
    FormatValue(const std::string& text) : FormatValue(std::string_view(text)) {}
    FormatValue(const char* text) : FormatValue(std::string_view(text ? text : "")) {}
    template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) FormatValue(T number) {
        if constexpr (std::is_floating_point_v<T>) {
            kind_ = Kind::real;
            real_ = number;
        } else if constexpr (std::is_unsigned_v<T> && sizeof(T) == 8) {
            kind_ = Kind::natural;
            whole_ = static_cast<std::int64_t>(number);
        } else {
            kind_ = Kind::whole;
            whole_ = static_cast<std::int64_t>(number);
        }
    }

private:
    friend std::string fillIn(std::string_view text, std::initializer_list<FormatValue> values);
    bool print(std::string& result, std::string directive) const;
    bool toReal(double& value) const;

    enum class Kind : std::uint8_t { text, whole, natural, real } kind_;
    std::int64_t whole_ = 0;
    double real_ = 0;
    std::string_view text_;
};

std::string fillIn(std::string_view text, std::initializer_list<FormatValue> values);

// Fills the printf placeholders of a text that is data: %d (a fraction is cut), %s (takes numbers too), %%, %f, %x,
// with flags, width and precision. If a placeholder is unknown, has no value or gets a text for a number, the text
// comes back as it is. Values too many are ignored.
template <class Text, class... Values>
std::string format(Text&& text, Values&&... values) {
    return fillIn(text, {FormatValue(values)...});
}

}  // namespace engine

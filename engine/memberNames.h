#pragma once
#include <boost/pfr/core.hpp>
#include <cstddef>
#include <string_view>

// Names that stand in the source. C++20 doesn't tell them, but the compiler does when it writes out a function's
// template arguments.
namespace engine {

namespace nameCode {
#ifdef __clang__
#pragma clang diagnostic ignored "-Wundefined-var-template"
#pragma clang diagnostic ignored "-Wundefined-internal"
#endif
// An object that exists only so that its members have addresses.
template <class T>
struct Somewhere {
    T value;
};
template <class T>
extern const Somewhere<T> somewhere;
template <class T>
struct Address {
    T value;
};
template <class T>
Address(T) -> Address<T>;

template <auto Member>
const char* memberSignature() {
    return __PRETTY_FUNCTION__;
}
template <class T>
const char* typeSignature() {
    return __PRETTY_FUNCTION__;
}
// What stands between the last of some letters and the end.
inline std::string_view lastPart(std::string_view text, std::size_t end, const char* separators) {
    const std::size_t start = text.find_last_of(separators, end - 1) + 1;
    return text.substr(start, end - start);
}
}  // namespace nameCode

// Of a plain struct's members, by their order.
template <class Struct, std::size_t Member>
std::string_view memberName() {
    using namespace nameCode;
    // g++ ends the address with "::name)}", clang with ".name}".
    const std::string_view text = memberSignature<Address{&boost::pfr::get<Member>(somewhere<Struct>.value)}>();
    const std::size_t end = text.rfind('}');
    return lastPart(text, text[end - 1] == ')' ? end - 1 : end, ":.");
}

// Without its namespaces.
template <class Type>
std::string_view typeName() {
    // "... [with T = {anonymous}::Mailbox]"
    const std::string_view text = nameCode::typeSignature<Type>();
    return nameCode::lastPart(text, text.rfind(']'), ": ");
}

}  // namespace engine

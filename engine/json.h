#pragma once
#include <array>
#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/memberNames.h"

// Plain structs as text and back, by the names of their members, so that a struct may grow while old texts stay good:
//
//     struct Mailbox { std::vector<std::uint32_t> read; std::uint32_t lastID = 0; };
//     toJson(mailbox)           {"read":[4,5],"lastID":6}
//     fromJson(text, mailbox)   // a member that the text doesn't name keeps its value
//
// Members are whole numbers, enumerations and bool (0 or 1), std::string, std::array, std::optional, lists, sets and
// maps (as pairs of key and value), and plain structs: without base, constructor or pointer.
namespace engine {

// As in packet.h, loops over members are compiled once; for each struct the templates only list what it has.
namespace jsonCode {
using Json = nlohmann::json;

struct Member {
    std::string_view name;
    std::size_t offset;
    void (*write)(std::string& json, const void* value);
    void (*read)(const Json& json, void* value);
};
void writeNumber(std::string& json, std::int64_t number);
void writeText(std::string& json, std::string_view text);
void writeMembers(std::string& json, const void* value, const Member* members, std::size_t count);
// A comma before all but the first.
void startElement(std::string& json);

// What doesn't fit leaves the value as it is.
bool readNumber(const Json& json, std::int64_t& number);
void readText(const Json& json, std::string& text);
void readMembers(const Json& json, void* value, const Member* members, std::size_t count);
std::size_t sizeOf(const Json& list);  // 0 if it is none
const Json& elementOf(const Json& list, std::size_t index);
bool isNothing(const Json& json);

bool parse(std::string_view text, void* value, void (*read)(const Json& json, void* value));

template <class T>
constexpr bool isNumber = std::is_integral_v<T> || std::is_enum_v<T>;
template <class T>
constexpr bool isArray = false;
template <class T, std::size_t N>
constexpr bool isArray<std::array<T, N>> = true;
template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;
template <class T>
constexpr bool isPair = false;
template <class A, class B>
constexpr bool isPair<std::pair<A, B>> = true;
template <class T>
concept Container = requires(T& list, typename T::value_type element) {
    list.insert(list.end(), std::move(element));
};
// A map's element, whose key may be written to until it is in the map.
template <class T>
struct Element {
    using type = T;
};
template <class Key, class Value>
struct Element<std::pair<const Key, Value>> {
    using type = std::pair<Key, Value>;
};

template <class T>
void write(std::string& json, const void* given);
template <class T>
void read(const Json& json, void* given);

template <class Struct>
const auto& membersOf() {
    static const auto members = []<std::size_t... I>(std::index_sequence<I...>) {
        const Struct sample{};
        const auto member = [&]<class T>(std::string_view name, const T& value) {
            const std::ptrdiff_t offset =
                reinterpret_cast<const char*>(&value) - reinterpret_cast<const char*>(&sample);
            return Member{name, static_cast<std::size_t>(offset), &write<T>, &read<T>};
        };
        return std::array<Member, sizeof...(I)>{member(memberName<Struct, I>(), boost::pfr::get<I>(sample))...};
    }
    (std::make_index_sequence<boost::pfr::tuple_size_v<Struct>>());
    return members;
}

template <class T>
void write(std::string& json, const void* given) {
    const T& value = *static_cast<const T*>(given);
    if constexpr (isNumber<T>) {
        writeNumber(json, static_cast<std::int64_t>(value));
    } else if constexpr (std::is_same_v<T, std::string>) {
        writeText(json, value);
    } else if constexpr (isOptional<T>) {
        if (value)
            write<typename T::value_type>(json, &*value);
        else
            json += "null";
    } else if constexpr (isPair<T>) {
        json += '[';
        write<std::remove_const_t<typename T::first_type>>(json, &value.first);
        json += ',';
        write<typename T::second_type>(json, &value.second);
        json += ']';
    } else if constexpr (isArray<T> || Container<T>) {
        json += '[';
        for (const typename T::value_type& element : value) {
            startElement(json);
            write<typename T::value_type>(json, &element);
        }
        json += ']';
    } else {
        static_assert(std::is_aggregate_v<T>,
                      "only plain structs, whole numbers, texts and containers of these can be kept");
        if constexpr (std::is_aggregate_v<T>) writeMembers(json, &value, membersOf<T>().data(), membersOf<T>().size());
    }
}

template <class T>
void read(const Json& json, void* given) {
    T& value = *static_cast<T*>(given);
    if constexpr (isNumber<T>) {
        std::int64_t number = 0;
        if (readNumber(json, number) && static_cast<std::int64_t>(static_cast<T>(number)) == number)
            value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, std::string>) {
        readText(json, value);
    } else if constexpr (isOptional<T>) {
        if (isNothing(json))
            value.reset();
        else
            read<typename T::value_type>(json, &value.emplace());
    } else if constexpr (isPair<T>) {
        if (sizeOf(json) != 2) return;
        read<typename T::first_type>(elementOf(json, 0), &value.first);
        read<typename T::second_type>(elementOf(json, 1), &value.second);
    } else if constexpr (isArray<T>) {
        for (std::size_t i = 0; i < std::min(value.size(), sizeOf(json)); ++i)
            read<typename T::value_type>(elementOf(json, i), &value[i]);
    } else if constexpr (Container<T>) {
        value.clear();
        for (std::size_t i = 0; i < sizeOf(json); ++i) {
            typename Element<typename T::value_type>::type element{};
            read<decltype(element)>(elementOf(json, i), &element);
            value.insert(value.end(), std::move(element));
        }
    } else if constexpr (std::is_aggregate_v<T>) {
        readMembers(json, &value, membersOf<T>().data(), membersOf<T>().size());
    }
}
}  // namespace jsonCode

bool isJson(std::string_view text);

template <class T>
std::string toJson(const T& value) {
    std::string json;
    jsonCode::write<T>(json, &value);
    return json;
}

// False, and nothing is read, if the text is no JSON.
template <class T>
bool fromJson(std::string_view text, T& value) {
    return jsonCode::parse(text, &value, &jsonCode::read<T>);
}

}  // namespace engine

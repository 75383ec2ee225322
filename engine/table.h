#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/columnName.h"
#include "engine/memberNames.h"

// A game table is a vector of structs; its members are the columns:
//
//     struct Strengthening {
//         std::uint8_t subtype = 0;
//         std::int32_t level = 1;                                            // stays 1 where a row has no level
//         std::array<std::uint32_t, 5> quality{};                            // columns quality1 to quality5
//         std::vector<std::uint16_t> stages;                                 // pieces between commas: "3,4,7"
//         static constexpr ColumnName columnNames[] = {{"level", "itemlv"}};  // where the file says it differently
//     };
//     const auto rows = readTable<Strengthening>("xml/strengthenconsumption.xml");
//
// Columns match members without regard to case. Each child element of the file's root is a row, its attributes are the
// columns. Members of other types than these are no columns: the game fills them itself.
namespace engine {

// The loops over rows and columns are compiled once; for each struct the templates only list names, places and types.
namespace tableCode {
// Answers what is wrong with the value, or nothing.
using Parser = const char* (*)(std::string_view text, void* member);

struct Columns {
    Columns(const void* sample, const ColumnName* names, std::size_t count);
    void add(std::string_view memberName, const void* member, Parser parser, std::size_t elements,
             std::size_t elementSize);

    struct Column {
        std::string name;
        std::size_t offset;
        Parser parser;
    };
    const char* sample;
    const ColumnName* names;
    std::size_t nameCount;
    std::vector<Column> columns;
};
void read(std::string_view path, const Columns& columns, void* rows, void* (*append)(void* rows));

const char* parseWhole(std::string_view text, std::int64_t lowest, std::int64_t highest, std::int64_t& value);
// Cuts at the next comma.
std::string_view nextPiece(std::string_view& rest);

// What a member of each type takes from a file.
template <class T>
struct Cell {
    static constexpr bool isColumn = false;
};
template <>
struct Cell<std::string> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member);
};
template <>
struct Cell<double> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member);
};
template <>
struct Cell<float> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member);
};
template <>
struct Cell<bool> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member);
};
template <class T>
requires(std::is_integral_v<T> || std::is_enum_v<T>) struct Cell<T> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member) {
        constexpr std::uint64_t one = 1;
        constexpr bool isSigned = static_cast<T>(-1) < static_cast<T>(0);
        constexpr auto highest = static_cast<std::int64_t>(
            isSigned || sizeof(T) == 8 ? (one << (sizeof(T) * 8 - 1)) - 1 : (one << (sizeof(T) * 8 % 64)) - 1);
        std::int64_t value = 0;
        const char* problem = parseWhole(text, isSigned ? -highest - 1 : 0, highest, value);
        if (!problem) *static_cast<T*>(member) = static_cast<T>(value);
        return problem;
    }
};
template <class T>
struct Cell<std::vector<T>> {
    static constexpr bool isColumn = Cell<T>::isColumn;
    static const char* parse(std::string_view text, void* member) {
        auto& list = *static_cast<std::vector<T>*>(member);
        list.clear();
        const char* worst = nullptr;
        while (text.data()) {
            const std::string_view piece = nextPiece(text);
            if (piece.empty() && !std::is_same_v<T, std::string>) continue;
            T value{};
            if (const char* problem = Cell<T>::parse(piece, &value))
                worst = problem;
            else
                list.push_back(std::move(value));
        }
        return worst;
    }
};

template <class T>
struct Elements {
    using type = T;
    static constexpr std::size_t count = 0;
};
template <class T, std::size_t N>
struct Elements<std::array<T, N>> {
    using type = T;
    static constexpr std::size_t count = N;
};

template <class Row, std::size_t I>
void addColumn(Columns& columns, const Row& row) {
    const auto& member = boost::pfr::get<I>(row);
    using Member = Elements<std::remove_cvref_t<decltype(member)>>;
    if constexpr (Cell<typename Member::type>::isColumn)
        columns.add(memberName<Row, I>(), &member, &Cell<typename Member::type>::parse, Member::count,
                    sizeof(typename Member::type));
}

template <class Row>
const Columns& columnsOf() {
    static const Columns columns = [] {
        const ColumnName* names = nullptr;
        std::size_t count = 0;
        if constexpr (requires { Row::columnNames; }) {
            names = std::data(Row::columnNames);
            count = std::size(Row::columnNames);
        }
        const Row row{};
        Columns found(&row, names, count);
        [&]<std::size_t... I>(std::index_sequence<I...>) { (addColumn<Row, I>(found, row), ...); }
        (std::make_index_sequence<boost::pfr::tuple_size_v<Row>>());
        return found;
    }();
    return columns;
}
}  // namespace tableCode

// Reads a whole table. A value that doesn't fit its member is told with file, line and column and leaves the member's
// default, as a missing or empty one does without a word. In a list of numbers only that piece is left out.
template <class Row>
std::vector<Row> readTable(std::string_view path) {
    std::vector<Row> rows;
    tableCode::read(path, tableCode::columnsOf<Row>(), &rows,
                    [](void* all) -> void* { return &static_cast<std::vector<Row>*>(all)->emplace_back(); });
    return rows;
}

}  // namespace engine

/*
 * Fills structs from the attributes of an XML file without knowing their types. Columns turns the
 * members of a sample struct into names, offsets and parsers; read() then appends one row for each
 * child element, finds the column of each attribute and lets its parser write at the row's address
 * plus the offset. Parsers answer a text if the value is wrong and nullptr if it was stored, and
 * read() adds the place in the file to that text.
 */
#include "engine/table.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <pugixml.hpp>

#include "engine/error.h"
#include "engine/files.h"
#include "engine/utils.h"
#include "engine/xml.h"

namespace engine::tableCode {

namespace {
constexpr char lower(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }
bool sameWithoutCase(std::string_view a, std::string_view b) {
    if (a.size() != b.size()) return false;
    for (std::size_t i = 0; i < a.size(); ++i)
        if (lower(a[i]) != lower(b[i])) return false;
    return true;
}

// The columns of a file in the order in which its rows have them, so that mostly the next one is the right one.
class SeenColumns {
public:
    explicit SeenColumns(const Columns& columns) : columns_(columns) {}
    void startRow() { next_ = 0; }
    const Columns::Column* find(const char* name) {
        // The search starts behind the last hit, so columns that this row leaves out are skipped.
        for (std::size_t i = next_; i < seen_.size(); ++i)
            if (std::strcmp(seen_[i].name.c_str(), name) == 0) {
                next_ = i + 1;
                return seen_[i].column;
            }
        const Columns::Column* found = nullptr;
        for (const Columns::Column& column : columns_.columns)
            if (sameWithoutCase(column.name, name)) found = &column;
        // An unknown name is kept too, with a null column, so that the next row needn't search the
        // struct again. Put in at next_, it keeps the order of the file: after a row with a and c,
        // one with a, b and c makes the list a, b, c, and c is found at once. The pointers stay
        // good only while the columns aren't added to.
        seen_.insert(seen_.begin() + static_cast<std::ptrdiff_t>(next_), {name, found});
        ++next_;
        return found;
    }

private:
    struct Seen {
        std::string name;
        const Columns::Column* column;
    };
    const Columns& columns_;
    std::vector<Seen> seen_;
    std::size_t next_ = 0;
};
}  // namespace

Columns::Columns(const void* sampleRow, const ColumnName* columnNames, std::size_t count)
    : sample(static_cast<const char*>(sampleRow)), names(columnNames), nameCount(count) {}

void Columns::add(std::string_view memberName, const void* member, Parser parser, std::size_t elements,
                  std::size_t elementSize) {
    const auto columnName = [this](std::string name) {
        for (std::size_t i = 0; i < nameCount; ++i)
            if (names[i].member == name) return std::string(names[i].column);
        return name;
    };
    // The sample is needed only while columns are added; the offset then holds for each row of the
    // same struct.
    const std::size_t offset = static_cast<std::size_t>(static_cast<const char*>(member) - sample);
    const std::string name = columnName(std::string(memberName));
    if (elements == 0) columns.push_back({name, offset, parser});
    // An array is renamed as a whole first and then by element: if "quality" is "q" in the file,
    // its third element is "q3", which an entry for "q3" can rename once more.
    for (std::size_t i = 0; i < elements; ++i)
        columns.push_back({columnName(name + std::to_string(i + 1)), offset + i * elementSize, parser});
}

void read(std::string_view path, const Columns& columns, void* rows, void* (*append)(void* rows)) {
    // The document points into this buffer, so the buffer has to be declared first and outlive it.
    auto text = files.read(path);
    if (!text) return complain(std::string(path) + ": there is no such table");
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer_inplace(text->data(), text->size());
    // Parsing has changed the text, so the place of a fault is looked up in a fresh one.
    const auto report = [path](std::ptrdiff_t offset, const std::string& what) {
        complain(std::string(path) + ":" + placeInText(files.read(path).value_or(""), offset) + ": " + what);
    };
    // A fault doesn't end the reading: the elements parsed before it still become rows.
    if (!result) report(result.offset, result.description());
    constexpr int mostTold = 10;  // a wrong column has a wrong value in every row
    int wrong = 0;
    SeenColumns seen(columns);
    for (const pugi::xml_node row : document.document_element().children()) {
        if (row.type() != pugi::node_element) continue;
        // The address is good only until the next append, which may move the rows.
        char* const filled = static_cast<char*>(append(rows));
        seen.startRow();
        for (const pugi::xml_attribute attribute : row.attributes()) {
            const Columns::Column* column = seen.find(attribute.name());
            const char* value = attribute.value();
            if (!column || !*value) continue;
            // Each wrong value is counted but only the first ten are told: 13 of them give ten
            // messages and "3 more wrong values".
            if (const char* problem = column->parser(value, filled + column->offset); problem && ++wrong <= mostTold)
                report(row.offset_debug(), std::string(attribute.name()) + "=\"" + value + "\" " + problem);
        }
    }
    if (wrong > mostTold) complain(std::string(path) + ": " + std::to_string(wrong - mostTold) + " more wrong values");
}

std::string_view nextPiece(std::string_view& rest) {
    const std::size_t comma = rest.find(',');
    const std::string_view piece = rest.substr(0, comma);
    // After the last piece the rest has a null data(), which ends the loop over a list. "3,"
    // leaves an empty rest that isn't null, so one empty piece still follows.
    rest = comma == rest.npos ? std::string_view() : rest.substr(comma + 1);
    return piece;
}

const char* Cell<std::string>::parse(std::string_view text, void* member) {
    static_cast<std::string*>(member)->assign(text);
    return nullptr;
}

const char* Cell<double>::parse(std::string_view text, void* member) {
    return parseNumber(text, *static_cast<double*>(member)) ? nullptr : "is no number";
}

const char* Cell<float>::parse(std::string_view text, void* member) {
    double value = 0;
    if (!parseNumber(text, value)) return "is no number";
    *static_cast<float*>(member) = static_cast<float>(value);
    return nullptr;
}

const char* Cell<bool>::parse(std::string_view text, void* member) {
    const bool yes = text == "1" || text == "true";
    if (!yes && text != "0" && text != "false") return "is neither 0 nor 1";
    *static_cast<bool*>(member) = yes;
    return nullptr;
}

// Plain digits take the short way. The rest, such as "3.0", is read as a double and accepted if it
// is whole and at most 1e15 in size, where a double still holds whole numbers exactly. The range
// of the member comes last: 300 for a highest of 255 "is too large".
const char* parseWhole(std::string_view text, std::int64_t lowest, std::int64_t highest, std::int64_t& value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) {
        double real = 0;  // "3.0" and " 3 " are whole as well
        if (!parseNumber(text, real)) return "is no number";
        if (real != std::floor(real)) return "is no whole number";
        if (std::abs(real) > 1e15) return "is too large";
        value = static_cast<std::int64_t>(real);
    }
    if (value < lowest) return lowest == 0 ? "is below 0" : "is too small";
    return value > highest ? "is too large" : nullptr;
}

}  // namespace engine::tableCode

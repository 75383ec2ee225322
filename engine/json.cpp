/*
 * Writes JSON by appending to a string and reads it from the tree that nlohmann's parser builds.
 * The templates in the header come here with tables of names, offsets and functions, so members
 * are reached through untyped pointers. Writers look back no further than the last character.
 */
#include "engine/json.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace engine::jsonCode {

void writeNumber(std::string& json, std::int64_t number) {
    char digits[24];
    json.append(digits, std::to_chars(digits, std::end(digits), number).ptr);
}

// Bytes that aren't valid UTF-8 become the replacement character; with the default handler `dump`
// would throw.
void writeText(std::string& json, std::string_view text) {
    json += Json(text).dump(-1, ' ', false, Json::error_handler_t::replace);
}

// The last character tells whether an element came before, so the opening bracket must already be
// written. A text that ends in '[' can't mislead it, since its closing quote comes last.
void startElement(std::string& json) {
    if (json.back() != '[' && json.back() != '{') json += ',';
}

void writeMembers(std::string& json, const void* value, const Member* members, std::size_t count) {
    json += '{';
    for (std::size_t i = 0; i < count; ++i) {
        startElement(json);
        json.append("\"").append(members[i].name).append("\":");
        members[i].write(json, static_cast<const char*>(value) + members[i].offset);
    }
    json += '}';
}

bool readNumber(const Json& json, std::int64_t& number) {
    if (!json.is_number_integer()) return false;
    number = json.get<std::int64_t>();
    return true;
}

void readText(const Json& json, std::string& text) {
    if (json.is_string()) text = json.get_ref<const std::string&>();
}

// In a value that is no object `find` finds nothing, so all members stay as they are.
void readMembers(const Json& json, void* value, const Member* members, std::size_t count) {
    for (std::size_t i = 0; i < count; ++i)
        if (const auto found = json.find(members[i].name); found != json.end())
            members[i].read(*found, static_cast<char*>(value) + members[i].offset);
}

std::size_t sizeOf(const Json& list) { return list.is_array() ? list.size() : 0; }
const Json& elementOf(const Json& list, std::size_t index) { return list[index]; }
bool isNothing(const Json& json) { return json.is_null(); }

bool parse(std::string_view text, void* value, void (*read)(const Json& json, void* value)) {
    const Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded()) return false;
    read(json, value);
    return true;
}

}  // namespace engine::jsonCode

bool engine::isJson(std::string_view text) { return nlohmann::json::accept(text); }

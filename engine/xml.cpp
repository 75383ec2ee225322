/*
 * Loads XML into a pugixml document and reports faults with name, line and column. readXml fetches
 * the text for parseXml; load_buffer copies it, so the document may outlive it.
 */
#include "engine/xml.h"

#include <algorithm>

#include "engine/error.h"
#include "engine/files.h"

namespace engine {

std::string placeInText(std::string_view text, std::ptrdiff_t offset) {
    const std::string_view before = text.substr(0, offset < 0 ? 0 : static_cast<std::size_t>(offset));
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    // On the first line rfind gives npos, and npos + 1 is 0. Offset 4 in "ab\ncd" gives 2:2.
    const std::size_t column = before.size() - (before.rfind('\n') + 1) + 1;
    return std::to_string(line) + ":" + std::to_string(column);
}

bool parseXml(std::string_view text, std::string_view name, pugi::xml_document& document) {
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (result) return true;
    complain(std::string(name) + ":" + placeInText(text, result.offset) + ": " + result.description());
    // After a fault, true still means that a root element was read.
    return document.document_element();
}

bool readXml(std::string_view path, pugi::xml_document& document) {
    const auto text = files.read(path);
    if (text) return parseXml(*text, path, document);
    complain(std::string(path) + ": there is no such file");
    return false;
}

}  // namespace engine

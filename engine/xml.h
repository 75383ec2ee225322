#pragma once
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace engine {

// Reads a resource. What is wrong with it is told with file and line; what stands before the fault stays readable.
// False if there is no such file or nothing in it could be read.
bool readXml(std::string_view path, pugi::xml_document& document);

// The same for a text at hand; `name` stands for it in messages.
bool parseXml(std::string_view text, std::string_view name, pugi::xml_document& document);

// Where a byte stands in a text, as "line:column", both from 1.
std::string placeInText(std::string_view text, std::ptrdiff_t offset);

}  // namespace engine

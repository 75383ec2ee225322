#pragma once
#include <string>
#include <string_view>
#include <vector>

// What the standard library leaves out about texts. split() stands in engine/utils.h, format() in engine/format.h.

std::string_view trim(std::string_view text);
std::vector<std::string_view> toWordArray(std::string_view text);
std::string replaceAll(std::string_view text, std::string_view old, std::string_view by);
// The same but for capitals, of Latin letters only.
bool equali(std::string_view one, std::string_view other);
// How many characters have to be added, dropped or changed to come from one text to the other.
std::size_t levenshtein(std::string_view one, std::string_view other);
// Any bytes in printable ones, in lines of 45 bytes; without the lines that name a file.
std::string uuencode(std::string_view bytes);
std::string uudecode(std::string_view lines);

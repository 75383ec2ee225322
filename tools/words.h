#pragma once
#include <optional>
#include <string>
#include <vector>

#include "tools/parts.h"

namespace art {

// Splits a line at spaces; quotes keep a text with spaces together; "#" with a space after it starts a comment.
std::vector<std::string> splitWords(const std::string& line);

// Fills in "{name}" and small sums such as "{n*45+3}". Nothing when a name has no value.
std::optional<std::string> fill(const std::string& text, const Settings& values);

// True for words such as "160x80", which give a size.
bool isSize(const std::string& word);

// Throws, with the text, if it is no number.
double number(const std::string& text);
// "12", "12,8" and so on.
std::vector<double> numbers(const std::string& text);

// The values of "0..9" or "jade,amber,red".
std::vector<std::string> choices(const std::string& text);

}  // namespace art

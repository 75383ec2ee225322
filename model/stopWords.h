#pragma once
#include <string_view>

// Whether a text holds a word that no name, chat line, mail or notice may hold.
bool holdsStopWord(std::string_view text);

#pragma once
#include <string_view>

#include "engine/format.h"

namespace engine {

// The log file, "log.txt" in the writable root, new with each start. It never grows beyond 10 MB: the oldest lines go.
struct Log {
    void WriteLog(std::string_view line);
};
inline constinit Log Loger;

// For developers, to be switched on here: the debug log writes, and the window's title shows the frame statistics.
inline constinit bool debugging = false;

// To the log file and the console.
void writeDebugLine(std::string_view line);

// Formats nothing unless debugging. Without values the text is written as it is.
template <class... Values>
void debugLog(std::string_view text, const Values&... values) {
    if (!debugging) return;
    if constexpr (sizeof...(Values) == 0)
        writeDebugLine(text);
    else
        writeDebugLine(format(text, values...));
}

}  // namespace engine

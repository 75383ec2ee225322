#include "engine/error.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <string>

#include "engine/clock.h"
#include "engine/log.h"

namespace engine {

namespace {
std::atomic<std::size_t> count = 0;  // threads complain, too
}

void complain(std::string_view line) {
    ++count;
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

// How many there were so far: who reads many things learns which of them had mistakes.
std::size_t complaints() { return count; }

void reportError(std::string_view error) {
    static std::string last;
    static double told = 0;
    if (error == last && std::abs(clock::seconds() - told) < 1) return;
    last = error;
    told = clock::seconds();
    const std::string dashes(40, '-');
    complain(dashes);
    complain("Error: " + std::string(error));
    complain(dashes);
}

}  // namespace engine

#include "engine/error.h"

#include <cmath>
#include <cstdio>
#include <string>

#include "engine/clock.h"
#include "engine/log.h"

namespace engine {

void complain(std::string_view line) {
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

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

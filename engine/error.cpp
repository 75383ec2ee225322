#include "engine/error.h"

#include <cstdio>
#include <string>

#include "engine/log.h"

namespace engine {

void complain(std::string_view line) {
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

void reportError(std::string_view error) {
    const std::string dashes(40, '-');
    complain(dashes);
    complain("Error: " + std::string(error));
    complain(dashes);
}

}  // namespace engine

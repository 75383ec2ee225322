#include "engine/error.h"

#include <cstdio>

namespace engine {

void complain(std::string_view line) { std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data()); }

}  // namespace engine

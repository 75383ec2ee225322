#include "engine/error.h"

#include <cstdio>
#include <exception>

namespace engine {

void complain(std::string_view line) { std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data()); }

void guarded(const std::function<void()>& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        complain(error.what());
    }
}

}  // namespace engine

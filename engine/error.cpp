#include "engine/error.h"

#include <cstdio>
#include <exception>

#include "engine/log.h"

namespace engine {

void complain(std::string_view line) {
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

void guarded(const std::function<void()>& callback) {
    const auto report = [](const char* error) {
        const std::string rule(40, '-');
        complain(rule);
        complain(std::string("Error: ") + error);
        complain(rule);
    };
    try {
        callback();
    } catch (const std::exception& error) {
        report(error.what());
    } catch (...) {
        report("unknown");
    }
}

}  // namespace engine

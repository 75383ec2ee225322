#include "engine/log.h"

#include <cstdio>
#include <memory>
#include <mutex>

#include "engine/clock.h"
#include "engine/files.h"

namespace engine {

void Log::WriteLog(std::string_view line) {
    // Pictures are loaded by other threads, which tell of broken ones.
    static std::mutex writing;
    const std::lock_guard lock(writing);
    static std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(nullptr, std::fclose);
    static std::string place;
    // There is nowhere to write before the writable root is known.
    if (files.GetRootPath().empty()) return;
    if (place != files.GetRootPath()) {
        place = files.GetRootPath();
        file.reset(std::fopen((place + "log.txt").c_str(), "w"));
    }
    if (!file) return;
    std::fprintf(file.get(), "%s %.*s\n", clock::localText(clock::now(), "%H:%M:%S").c_str(),
                 static_cast<int>(line.size()), line.data());
    std::fflush(file.get());
}

void writeDebugLine(std::string_view line) {
    std::printf("%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

}  // namespace engine

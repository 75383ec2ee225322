#include "engine/log.h"

#include <cstdio>
#include <memory>
#include <mutex>
#include <string>

#include "engine/clock.h"
#include "engine/files.h"

namespace engine {

namespace {
constexpr long most = 10'000'000;  // bytes

// The later half of a log that has grown too long.
std::string laterHalf(std::FILE* file) {
    std::string half(most / 2, 0);
    std::fseek(file, -most / 2, SEEK_END);
    half.resize(std::fread(half.data(), 1, half.size(), file));
    return half.substr(half.find('\n') + 1);
}
}  // namespace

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
        file.reset(std::fopen((place + "log.txt").c_str(), "w+"));
    }
    if (!file) return;
    line = line.substr(0, most / 4);
    if (std::ftell(file.get()) + static_cast<long>(line.size()) + 16 > most) {
        const std::string kept = laterHalf(file.get());
        file.reset(std::fopen((place + "log.txt").c_str(), "w+"));
        if (!file) return;
        std::fwrite(kept.data(), 1, kept.size(), file.get());
    }
    std::fprintf(file.get(), "%s %.*s\n", clock::localText(clock::now(), "%H:%M:%S").c_str(),
                 static_cast<int>(line.size()), line.data());
    std::fflush(file.get());
}

void writeDebugLine(std::string_view line) {
    std::printf("%.*s\n", static_cast<int>(line.size()), line.data());
    Loger.WriteLog(line);
}

}  // namespace engine

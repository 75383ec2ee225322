#include <SDL.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "bench/measure.h"

namespace {
struct Run {
    double milliseconds = 0, megabytes = 0;
};

// A process from its start to its end, and the most memory it held.
Run run(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const double start = milliseconds();
    pid_t process = 0;
    int status = 0;
    rusage usage{};
    if (posix_spawn(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0 ||
        wait4(process, &status, 0, &usage) != process || status != 0)
        throw std::runtime_error(fmt::format("{} failed", fmt::join(words, " ")));
    return {milliseconds() - start, static_cast<double>(usage.ru_maxrss) / 1024};
}

// The game up to a visible node and the picture that it then saves.
Run playUntil(const std::string& commands) {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("bench{}", getpid());
    std::filesystem::create_directory(folder);
    const auto script = folder / "bench.script";
    std::ofstream(script) << commands << "\nshot " << (folder / "bench.png").string() << "\n";
    const std::string game = std::filesystem::read_symlink("/proc/self/exe").replace_filename("game");
    Run best = run({game, "--script", script});
    for (int again = 0; again < 2; ++again) {
        const Run next = run({game, "--script", script});
        best = {std::min(best.milliseconds, next.milliseconds), std::min(best.megabytes, next.megabytes)};
    }
    std::filesystem::remove_all(folder);
    return best;
}
}  // namespace

// What SDL and its drivers take by themselves.
int showEmptyWindow() {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1024, 768, 0);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    SDL_RenderClear(renderer);
    std::uint32_t pixel = 0;
    const SDL_Rect corner{0, 0, 1, 1};
    const int error = SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    SDL_Quit();
    return error;
}

void measureStart() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const Run window = run({std::filesystem::read_symlink("/proc/self/exe"), "window"});
    const Run first = playUntil("until background");
    report("start to the first picture", first.milliseconds / 1000, 1, "s",
           fmt::format("an empty window: {:.2f} s", window.milliseconds / 1000));
    report("memory at the login scene", first.megabytes - window.megabytes, 200, "MB",
           fmt::format("an empty window, not counted: {:.0f} MB", window.megabytes));
}

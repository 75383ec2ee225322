#include <SDL.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "bench/measure.h"

namespace fs = std::filesystem;

namespace {
struct Run {
    double seconds = 0;  // from the process's start to its picture
    double megabytes = 0;
};

pid_t start(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawn(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0)
        throw std::runtime_error(words[0] + " can't be started");
    return process;
}

void end(pid_t process) {
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
}

// Starts a program that saves a picture, then another one, and waits. It is measured then, and ended.
Run watch(const std::vector<std::string>& words, const fs::path& picture, const fs::path& next) {
    const double began = milliseconds();
    double drawn = 0;
    const pid_t process = start(words);
    // The file appears as soon as the picture is drawn; to pack it takes longer.
    const auto look = [&] {
        if (drawn == 0 && fs::exists(picture)) drawn = milliseconds();
    };
    for (; !fs::exists(next); look()) {
        if (waitpid(process, nullptr, WNOHANG) != 0) throw std::runtime_error(words[0] + " ended too early");
        usleep(1000);
    }
    look();
    long pages = 0, resident = 0;
    std::ifstream(fmt::format("/proc/{}/statm", process)) >> pages >> resident;
    end(process);
    return {(drawn - began) / 1000,
            static_cast<double>(resident) * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20)};
}

// The best of some runs, since a busy machine can only make them worse.
template <class Start>
Run best(const Start& start) {
    const fs::path folder = fs::temp_directory_path() / fmt::format("bench{}", getpid());
    Run least{1e9, 1e9};
    for (int count = 0; count < 5; ++count) {
        fs::create_directory(folder);
        const Run run = start(folder);
        least = {std::min(least.seconds, run.seconds), std::min(least.megabytes, run.megabytes)};
        fs::remove_all(folder);
    }
    return least;
}

std::string game() { return fs::read_symlink("/proc/self/exe").replace_filename("game"); }

// The game, after some commands.
Run play(const std::string& commands) {
    return best([&](const fs::path& folder) {
        const fs::path first = folder / "first.png", second = folder / "second.png", script = folder / "bench.script";
        std::ofstream(script) << commands << "\nshot " << first.string() << "\nshot " << second.string()
                              << "\nwait 1000000\n";
        return watch({game(), "--script", script, "--data", folder / "data"}, first, second);
    });
}

// How many hundredths of a core the login takes once it has come to rest, with all threads that draw. A server
// elsewhere has the game keep to real time, though nobody answers there.
double restingLogin() {
    const fs::path folder = fs::temp_directory_path() / fmt::format("bench{}", getpid());
    fs::create_directory(folder);
    std::ofstream(folder / "bench.script") << "until btnLogin\nwait 1000000\n";
    const pid_t process =
        start({game(), "--server", "127.0.0.1:1", "--script", folder / "bench.script", "--data", folder / "data"});
    clockid_t clock{};
    clock_getcpuclockid(process, &clock);
    double share = 100;
    // Its scenery lives for half a minute, on a busy machine longer.
    for (int count = 0; count < 30 && share > 5; ++count) {
        const double before = milliseconds(clock), since = milliseconds();
        sleep(3);
        share = 100 * (milliseconds(clock) - before) / (milliseconds() - since);
    }
    end(process);
    fs::remove_all(folder);
    return share;
}
}  // namespace

// What SDL and its drivers take by themselves.
void showEmptyWindow(const std::string& folder) {
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 1024, 768, 0);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    SDL_RenderClear(renderer);
    std::uint32_t pixel = 0;
    const SDL_Rect corner{0, 0, 1, 1};
    SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    std::ofstream(folder + "/first.png") << pixel;
    std::ofstream(folder + "/second.png") << pixel;
    pause();
}

void measureStart() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    const Run window = best([](const fs::path& folder) {
        return watch({fs::read_symlink("/proc/self/exe"), folder}, folder / "first.png", folder / "second.png");
    });
    // The very first one: the scene is there, and what it needs later still loads.
    report("start to the first picture", play("").seconds, 0.5, "s",
           fmt::format("an empty window: {:.2f} s", window.seconds));
    report("memory at the home hub", play("until btnLogin\nopen home\nwait 5").megabytes - window.megabytes, 200, "MB",
           fmt::format("an empty window, not counted: {:.0f} MB", window.megabytes));
    report("memory in a fight",
           play("until btnLogin\nopen home\nwait 5\nopen battle\nuntil talks\nwait 15").megabytes - window.megabytes,
           200, "MB", "");
    report("a still screen", restingLogin(), 5, "%", "a core, drawing in software");
}

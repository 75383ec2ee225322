#include <SDL.h>
#include <fmt/format.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <thread>

#include "client/placeholder.h"
#include "client/startOptions.h"
#include "client/tour.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/events.h"
#include "engine/script.h"

namespace fs = std::filesystem;

#ifdef __SANITIZE_ADDRESS__
// The graphics driver stays loaded, or the leak check couldn't tell what the driver itself keeps.
extern "C" int dlclose(void*) { return 0; }
#endif

namespace {
bool hasScreen() {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    if (driver && std::string_view(driver) == "offscreen") return false;
    return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
}

// Resources are named from the project's folder: the program lies in build/NAME below it.
void goToResources() {
    if (char* folder = SDL_GetBasePath()) {
        fs::current_path(fs::path(folder) / ".." / "..");
        SDL_free(folder);
    }
}

// A fresh install that is gone afterwards.
class TemporaryFolder {
public:
    TemporaryFolder() : path_((fs::temp_directory_path() / "buzhoushan-XXXXXX").string()) {
        if (!mkdtemp(path_.data())) throw std::runtime_error(path_ + " can't be made");
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        fs::remove_all(path_, ignored);
    }
    const std::string& path() const { return path_; }

private:
    std::string path_;
};

void play() {
    using Clock = std::chrono::steady_clock;
    constexpr float longest = 0.1f;  // so that nothing jumps after a pause
    auto last = Clock::now();
    while (events.pump()) {
        const auto now = Clock::now();
        const float seconds = std::chrono::duration<float>(now - last).count();
        last = now;
        director.frame(std::min(longest, seconds), seconds);
        // Where nothing waits for the screen, 125 frames a second are enough.
        std::this_thread::sleep_until(now + std::chrono::milliseconds(8));
    }
}

void playScript(Script& script) {
    constexpr float frame = 1.f / 60;
    director.setWatched(hasScreen());
    while (script.step(frame)) {
        if (!events.pump()) throw std::runtime_error("the window was closed before the script's end");
        director.frame(frame);
    }
}
}  // namespace

int main(int count, char** arguments) {
    try {
        startOptions = StartOptions::read({arguments + 1, arguments + count});
        if (startOptions.help) {
            fmt::print("{}", StartOptions::helpText());
            return 0;
        }
        const fs::path startedFrom = fs::current_path();
        goToResources();
        const bool scripted = !startOptions.script.empty();
        if (!hasScreen() && !scripted && !startOptions.tour) {
            fmt::print("There is no display: the game plays its tour and saves the pictures.\n");
            startOptions.tour = true;
        }
        if (startOptions.tour)
            return playTour(fs::read_symlink("/proc/self/exe"),
                            fmt::format("{}x{}", startOptions.width, startOptions.height))
                       ? 0
                       : 1;

        std::optional<Script> script;
        if (scripted) script.emplace(startOptions.script, startedFrom);
        std::optional<TemporaryFolder> fresh;
        if (startOptions.data.empty() && scripted) startOptions.data = fresh.emplace().path();
        display.openWindow("不周山", startOptions.width, startOptions.height, !hasScreen());
        director.replaceScene(placeholderScene());
        if (script)
            playScript(*script);
        else
            play();
        director.forgetAllScenes();
        display.close();
        return 0;
    } catch (const std::exception& error) {
        complain(error.what());
        return 1;
    }
}

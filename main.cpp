#include <SDL.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <thread>
#include <utility>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/config/config.h"
#include "client/startOptions.h"
#include "client/tour.h"
#include "engine/archive.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/error.h"
#include "engine/events.h"
#include "engine/files.h"
#include "engine/httpLoader.h"
#include "engine/mainThread.h"
#include "engine/random.h"
#include "engine/script.h"
#include "server/gameServer.h"

namespace fs = std::filesystem;

#ifdef __SANITIZE_ADDRESS__
// The graphics driver stays loaded, or the leak check couldn't tell what the driver itself keeps.
extern "C" int dlclose(void*) { return 0; }
// What the check learns of its libraries' thread storage is now and then wrong, and then it crashes.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace {
// Whether there is a display that really answers.
bool findScreen() {
    const char* driver = std::getenv("SDL_VIDEODRIVER");
    if (driver && std::string_view(driver) == "offscreen") return false;
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
    const bool found = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (found) SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return found;
}

// Resources are named from the project's folder: the program lies in build/NAME below it.
void goToResources() {
    if (char* folder = SDL_GetBasePath()) {
        fs::current_path(fs::path(folder) / ".." / "..");
        SDL_free(folder);
    }
}

std::string settingsFolder() {
    char* folder = SDL_GetPrefPath(nullptr, "buzhoushan");
    const std::string path = folder ? folder : "build/data";
    SDL_free(folder);
    return path;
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

// Where the game fetches its configuration: from the small server in here, as a phone does from one far away. A game
// server elsewhere is connected at once.
std::optional<GameServer> server;
void chooseServer(const std::string& savedGame) {
    if (startOptions.serverHost.empty()) {
        server.emplace(savedGame);
        if (!savedGame.empty() && !server->keeps()) files.keepNothing();  // so that the player is told
        Config.UPDATE_URL = fmt::format("http://127.0.0.1:{}/alpha/", server->httpPort());
        Config.Monitor_URL = fmt::format("http://127.0.0.1:{}/api/userCourse.do", server->httpPort());
        return;
    }
    Config.m_IsStartAutoUpdate = false;
    Config.ServerIP = startOptions.serverHost;
    Config.ServerPort = startOptions.serverPort;
    Config.PLATFORM_ID = Platform::IOS_Test;
    Config.PLATFORM = PlatformName::IOS_Test;
}

// Everybody who sends or waits gets a turn.
bool exchange() {
    bool worked = runPosted();
    worked |= clientNet.poll();
    worked |= httpLoader.poll();
    if (server) worked |= server->poll();
    return worked;
}

void exchangeAll() {
    // On this machine answers come at once: when nobody has had anything to do for some turns, all are waiting.
    for (int idle = 0; idle < 3; ++idle)
        while (exchange()) idle = 0;
}

void play(Script* script, bool watched) {
    constexpr float simulatedFrame = 1.f / 60;
    constexpr float longest = 0.1f;  // so that nothing jumps after a pause
    using Clock = std::chrono::steady_clock;
    // Pictures wait for the screen; where they don't, 125 a second are enough, or 50 where the processors draw them.
    const int busy = display.drawsSlowly() ? 20 : 8;
    if (display.drawsSlowly() && !clock::simulated()) director.setSceneryStep(0.07f);
    auto drawn = Clock::now();
    double last = clock::seconds();
    while (events.pump()) {
        const auto now = Clock::now();
        const double time = clock::seconds();
        auto seconds = static_cast<float>(time - std::exchange(last, time));
        if (clock::simulated()) {
            clock::advance(seconds = simulatedFrame);
            // It runs as fast as it can; who watches sees some of its frames.
            director.setWatched(watched && now - drawn > std::chrono::milliseconds(15));
            if (watched && now - drawn > std::chrono::milliseconds(15)) drawn = now;
        }
        if (script && !script->step(seconds)) return;
        if (clock::simulated())
            exchangeAll();
        else
            exchange();
        const bool moves = director.frame(std::min(longest, seconds), seconds);
        // While nothing moves, 60 frames a second are prompt.
        if (!clock::simulated()) std::this_thread::sleep_until(now + std::chrono::milliseconds(moves ? busy : 16));
    }
    if (script && script->step(0)) throw std::runtime_error("the game ended before the script did");
}
}  // namespace

int main(int count, char** arguments) {
#ifdef __GLIBC__
    // The memory of pictures goes back to the system as soon as they are in the graphics memory.
    mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
    try {
        startOptions = StartOptions::read({arguments + 1, arguments + count});
        if (startOptions.help) {
            fmt::print("{}", StartOptions::helpText());
            return 0;
        }
        const fs::path startedFrom = fs::current_path();
        goToResources();
        const bool screen = findScreen();
        const bool scripted = !startOptions.script.empty();
        if (!screen && !scripted && !startOptions.tour) {
            fmt::print("There is no display: the game plays its tour and saves the pictures.\n");
            startOptions.tour = true;
        }
        // Pictures that scripts save are alike on all screens.
        if ((scripted || startOptions.tour) && startOptions.width == 0) {
            startOptions.width = static_cast<int>(Display::design.width);
            startOptions.height = static_cast<int>(Display::design.height);
        }
        if (startOptions.tour)
            return playTour(fs::read_symlink("/proc/self/exe"),
                            fmt::format("{}x{}", startOptions.width, startOptions.height))
                       ? 0
                       : 1;

        std::optional<Script> script;
        std::optional<TemporaryFolder> fresh;
        if (scripted) {
            script.emplace(startOptions.script, startedFrom);
            if (startOptions.data.empty()) startOptions.data = fresh.emplace().path();
            // Each run is the same, unless a server elsewhere has its own time.
            if (!startOptions.seed) startOptions.seed = 1;
            if (startOptions.serverHost.empty()) clock::simulate(clock::fromLocalDate({2026, 3, 2, 10, 0, 0}));
        }
        if (startOptions.seed) chance.seed(*startOptions.seed);
        files.setRoot(startOptions.data.empty() ? settingsFolder() : startOptions.data.string());
        finishInstallation();
        chooseServer(fresh ? "" : files.GetRootPath() + "world.sqlite");
        display.openWindow("不周山", startOptions.width, startOptions.height, !screen);
        sceneManage.gotoScene(SceneID::LoginSceneID);
        if (const std::string aside = server ? server->aside() : ""; !aside.empty())
            alert.show(
                fmt::format("存档已损坏，游戏将从头开始。\n原存档保留为：{}", fs::path(aside).filename().string()),
                Alert::OK, nullptr, {.mustAnswer = true});
        play(script ? &*script : nullptr, screen);
        director.forgetAllScenes();
        display.close();
        server.reset();
        return 0;
    } catch (const std::exception& error) {
        complain(error.what());
        return 1;
    }
}

/*
 * Runs the tour scripts as child processes and reports on them. playTour keeps a list of waiting
 * scripts and a map of running children by process id; it fills the free places through start,
 * then waits for a child to end, prints its result and log, and goes on until both are empty.
 */
#include "client/tour.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <stdexcept>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {
struct Run {
    fs::path script, log;
};

// What the script prints goes to a file, so that several don't mix. An ended tour ends its games.
pid_t start(const std::string& program, const std::string& size, const fs::path& folder, const Run& run) {
    // The child changes its directory before it runs the game, so a relative script path has to be
    // resolved first. program is passed on as it is and would be looked up from build/tour if
    // relative.
    const std::string script = fs::absolute(run.script);
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no more games can be started");
    if (process != 0) return process;
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    const int log = open(run.log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    dup2(log, 1);
    dup2(log, 2);
    if (chdir(folder.c_str()) == 0)
        execl(program.c_str(), program.c_str(), "--script", script.c_str(), "--size", size.c_str(), nullptr);
    // Reached only if chdir or execl failed. The child must not return into playTour's loop, and
    // the 1 has the parent count it as failed.
    _exit(1);
}
}  // namespace

bool playTour(const std::string& program, const std::string& size) {
    const fs::path folder = fs::absolute("build/tour");
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::vector<Run> waiting;
    for (const auto& entry : fs::directory_iterator("resource/tour"))
        if (entry.path().extension() == ".script")
            waiting.push_back({entry.path(), folder / entry.path().stem().concat(".log")});
    // Descending, because the loop takes from the back: scripts start in ascending order.
    std::sort(waiting.begin(), waiting.end(),
              [](const Run& left, const Run& right) { return left.script > right.script; });
    setenv("SDL_VIDEODRIVER", "offscreen", 1);

    // hardware_concurrency may answer 0 when it can't tell; without the 1 nothing would ever
    // start.
    const std::size_t all = waiting.size(), atOnce = std::max(1u, std::thread::hardware_concurrency());
    std::size_t failed = 0;
    std::map<pid_t, Run> running;
    while (!waiting.empty() || !running.empty()) {
        if (!waiting.empty() && running.size() < atOnce) {
            running[start(program, size, folder, waiting.back())] = waiting.back();
            waiting.pop_back();
            continue;
        }
        int status = 0;
        const auto ended = running.find(wait(&status));
        if (ended == running.end()) continue;
        const bool good = WIFEXITED(status) && WEXITSTATUS(status) == 0;
        if (!good) ++failed;
        fmt::print("{:8}{}\n", good ? "" : "FAILED ", ended->second.script.stem().string());
        std::fflush(stdout);
        // An empty log is skipped, since streaming an empty buffer sets failbit on std::cout and
        // would mute the logs after it.
        if (std::ifstream log(ended->second.log, std::ios::binary); log.peek() != EOF) std::cout << log.rdbuf();
        fs::remove(ended->second.log);
        running.erase(ended);
    }
    fmt::print("{} of {} screens went through; their pictures are in build/tour\n", all - failed, all);
    return failed == 0;
}

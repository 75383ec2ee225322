#include "client/tour.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <thread>
#include <vector>

namespace fs = std::filesystem;

namespace {
struct Run {
    fs::path script, log;
};

// What the script prints goes to a file, so that several don't mix.
pid_t start(const std::string& program, const std::string& size, const fs::path& folder, const Run& run) {
    std::vector<std::string> words{program, "--script", fs::absolute(run.script), "--size", size};
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
    posix_spawn_file_actions_addopen(&actions, 1, run.log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    posix_spawn_file_actions_adddup2(&actions, 1, 2);
    pid_t process = 0;
    const int error = posix_spawn(&process, program.c_str(), &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    return error == 0 ? process : 0;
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
    std::sort(waiting.begin(), waiting.end(),
              [](const Run& left, const Run& right) { return left.script > right.script; });
    setenv("SDL_VIDEODRIVER", "offscreen", 1);

    const std::size_t all = waiting.size(), atOnce = std::max(1u, std::thread::hardware_concurrency());
    std::size_t failed = 0;
    std::map<pid_t, Run> running;
    while (!waiting.empty() || !running.empty()) {
        if (!waiting.empty() && running.size() < atOnce) {
            if (const pid_t process = start(program, size, folder, waiting.back())) {
                running[process] = waiting.back();
                waiting.pop_back();
                continue;
            }
            fmt::print("{} can't be started\n", program);
            return false;
        }
        int status = 0;
        const auto ended = running.find(wait(&status));
        if (ended == running.end()) continue;
        const bool good = WIFEXITED(status) && WEXITSTATUS(status) == 0;
        if (!good) ++failed;
        fmt::print("{:8}{}\n", good ? "" : "FAILED ", ended->second.script.stem().string());
        std::fflush(stdout);
        if (std::ifstream log(ended->second.log, std::ios::binary); log.peek() != EOF) std::cout << log.rdbuf();
        fs::remove(ended->second.log);
        running.erase(ended);
    }
    fmt::print("{} of {} screens went through; their pictures are in build/tour\n", all - failed, all);
    return failed == 0;
}

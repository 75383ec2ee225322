#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// What the command line asks for.
struct StartOptions {
    // A game server elsewhere: configuration and update are skipped, and the test channel logs in. Without one the
    // small server of this program answers.
    std::string serverHost;
    std::uint16_t serverPort = 0;
    // Settings, updates and the players of the small server; an empty folder is a fresh install and a new world.
    // Scripts start with one, and play in memory, unless they are given another.
    std::filesystem::path data;
    int width = 0, height = 0;  // of the window; 0 is as large as the screen allows
    std::filesystem::path script;
    std::optional<std::uint32_t> seed;
    bool tour = false, help = false;

    // Throws with one clear line. Paths become absolute.
    static StartOptions read(const std::vector<std::string>& arguments);
    static std::string helpText();
};
extern StartOptions startOptions;

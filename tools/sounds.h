#pragma once
#include <filesystem>
#include <string>
#include <vector>

namespace art {

// A sound as text: which instruments play which notes. resource/sound/README.md describes it.
struct Sound {
    std::string name;    // "music/com_click"
    std::string source;  // file and line, for errors
    std::vector<std::string> settings;
    std::vector<std::vector<std::string>> parts;
};

std::vector<Sound> readSounds(const std::filesystem::path& folder);

// The finished sound as a WAV file: 16 bits, mono.
std::string playSound(const Sound& sound);

}  // namespace art

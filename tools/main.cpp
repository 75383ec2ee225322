// Turns the text in resource/ into every picture and sound of the game.
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>

#include <filesystem>

#include "tools/build.h"

int main(int count, char** words) {
    if (count != 3) {
        fmt::print(stderr, "usage: art SOURCE_FOLDER OUTPUT_FOLDER\n");
        return 2;
    }
    const std::filesystem::path source = words[1], output = words[2];
    std::filesystem::create_directories(output);
    // Two builds may want the same folder at once.
    const int lock = open((output / ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    if (lock >= 0) flock(lock, LOCK_EX);
    return art::build(source, output) ? 0 : 1;
}

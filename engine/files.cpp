#include "engine/files.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace engine {

namespace {
std::string place(std::string_view path) {
    for (const char* root : {"build/art/", "resource/"})
        if (std::filesystem::is_regular_file(root + std::string(path))) return root + std::string(path);
    return {};
}
}  // namespace

bool Files::exists(std::string_view path) const { return !place(path).empty(); }

std::optional<std::string> Files::read(std::string_view path) const {
    std::ifstream stream(place(path), std::ios::binary);
    if (!stream) return std::nullopt;
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}

}  // namespace engine

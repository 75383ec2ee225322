#pragma once
#include <filesystem>

namespace art {

// Makes what is new or changed since the last time, on all cores, and removes what no recipe makes any more.
// False when something could not be made; everything else is made all the same.
bool build(const std::filesystem::path& source, const std::filesystem::path& output);

}  // namespace art

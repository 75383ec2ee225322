#pragma once
#include <string>

namespace engine {

// A new version-4 UUID in upper case with hyphens. Its digits come from the system, not from the game's chance.
std::string makeUuid();

}  // namespace engine

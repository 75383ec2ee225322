#pragma once
#include <string>

namespace art {

// Recolours a part: where `base` becomes `changed`, a colour that was drawn as its shade or light becomes the same
// shade or light of the new one. All are "#rrggbb".
std::string follow(const std::string& base, const std::string& related, const std::string& changed);

}  // namespace art

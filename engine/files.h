#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Looks resources up by relative path.
class Files {
public:
    bool exists(std::string_view path) const;
    std::optional<std::string> read(std::string_view path) const;
};
inline constinit Files files;

}  // namespace engine

#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Settings that outlive the game, in "settings.txt" of the writable root. Each change is on the disk when its call
// returns, and a crash leaves the old settings or the new ones, never half of them. Any text can be a key.
class Storage {
public:
    // "", 0 and false for an absent key.
    std::string getString(std::string_view key) const;
    std::int64_t getInteger(std::string_view key) const;
    bool getBool(std::string_view key) const { return getInteger(key) != 0; }

    void setString(std::string_view key, std::string_view value);
    void setInteger(std::string_view key, std::int64_t value) { setString(key, std::to_string(value)); }
    void setBool(std::string_view key, bool value) { setInteger(key, value ? 1 : 0); }
};
inline constinit Storage storage;

}  // namespace engine

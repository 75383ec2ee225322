#include "server/password.h"

#include <crypt.h>

#include <memory>

namespace {
// By yescrypt, as the system does it for its users. The setting is what gensalt gave, or an older hash.
std::string hashWith(const std::string& password, const char* setting) {
    if (!setting || password.find('\0') != password.npos) return {};
    const auto memory = std::make_unique<crypt_data>();
    const char* const hash = crypt_rn(password.c_str(), setting, memory.get(), sizeof(crypt_data));
    return hash ? hash : "";
}
}  // namespace

std::string hashPassword(const std::string& password) {
    char setting[CRYPT_GENSALT_OUTPUT_SIZE];
    return hashWith(password, crypt_gensalt_rn("$y$", 0, nullptr, 0, setting, sizeof setting));
}

bool isPassword(const std::string& password, const std::string& hash) {
    const std::string typed = hashWith(password, hash.c_str());
    // Always to the end, so that the time tells nothing of how much is right.
    unsigned difference = typed.size() != hash.size();
    for (std::size_t i = 0; i < std::min(typed.size(), hash.size()); ++i)
        difference |= static_cast<unsigned>(typed[i] ^ hash[i]);
    return !difference && !hash.empty();
}

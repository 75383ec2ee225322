#pragma once
#include <string>
#include <string_view>

// One of very many names, each as likely as any other.
std::string randomRoleName();
// Whether a typed name may be sent; if not, the player is told why.
bool checkRoleName(std::string_view name);

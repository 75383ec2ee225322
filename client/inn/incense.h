#pragma once
#include <functional>

#include "client/client.h"

namespace engine {
class Layout;
}

// Before a draw its incense flares up, and guests rush by in the smoke. Until it has burnt, the window takes no taps.
void burn(Layout& incense, Node& window, std::function<void()> burnt);

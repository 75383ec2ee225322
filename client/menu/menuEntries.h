#pragma once
#include <span>

#include "client/menu/door.h"

// An entry of the ring menu.
struct MenuEntry {
    int system;  // SysytemID
    // What a tap opens. Nothing: not built yet.
    Door door = nullptr;
    // Whether a hint tells that something waits here.
    bool (*waits)() = nullptr;
};

// In the order of the ring, from the front to the right.
std::span<const MenuEntry> menuEntries();

#pragma once
#include <span>
#include <vector>

#include "client/menu/door.h"
#include "client/menu/guideHooks.h"

// An entry of the ring menu.
struct MenuEntry {
    int system;  // SysytemID
    // What a tap opens. Nothing: not built yet.
    Door door = nullptr;
    // Whether a hint tells that something waits here.
    bool (*waits)() = nullptr;
    // Steps of the tutorial that end with the tap, and what is reported then.
    struct Guide {
        GuideHooks::Step step;
        int milestone = 0;
    };
    std::vector<Guide> guides = {};
};

// In the order of the ring, from the front to the right.
std::span<const MenuEntry> menuEntries();

#pragma once
#include <span>

#include "client/menu/door.h"
#include "model/enumerations.h"

// A building of the hub's wheel.
struct Building {
    SysytemID::Value system;
    // What a tap opens. Nothing: not built yet.
    Door door = nullptr;
    // The hub rests while a window covers all of it.
    bool hidesHub = false;
    // Whether a red dot tells that something waits here. With `needsLevel`, only once the player could open it.
    bool (*waits)() = nullptr;
    bool needsLevel = true;
};

std::span<const Building> homeBuildings();

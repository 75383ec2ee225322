#pragma once
#include "engine/actions.h"
#include "engine/node.h"

// What takes the whole screen comes out of the dark instead of standing there at once.
inline void fadeIn(Node& node) {
    node.setOpacity(0);
    node.runAction(fadeTo(0.15f, 255));
}

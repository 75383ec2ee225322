#pragma once
#include <functional>

#include "client/client.h"

// A scene that a finger drags sideways, as the hub's wheel and the campaign's map. A finger that never moves fast taps,
// and so does every finger while the tutorial points at a place, which has to stay there.
//     layout().setTouchHandler(sidewaysDrag({.dragged = ..., .released = ..., .tapped = ...}));
struct SidewaysDrag {
    std::function<void(float step)> dragged;  // since the last call; also before it is known to be no tap
    std::function<void(float way)> released;  // from where the finger came down
    std::function<void(Point point)> tapped;
};
TouchHandler sidewaysDrag(SidewaysDrag scene);

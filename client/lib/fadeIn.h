#pragma once
#include "engine/actions.h"
#include "engine/sprite.h"

// What takes the whole screen comes out of the dark instead of standing there at once. The dark lies over it: pictures
// that fade one by one show what is behind them.
inline void fadeIn(Node& node) {
    constexpr int aboveAll = 1 << 24;
    const auto dark = make<ColorLayer>(Color{0, 0, 0});
    dark->runAction(sequence(fadeTo(0.15f, 0), callNode([](Node& done) { done.removeFromParent(); })));
    node.addChild(dark, aboveAll);
}

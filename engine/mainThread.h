#pragma once
#include <functional>

namespace engine {

// Has a function called in the next frame, never inside the call that asks for it. May be called from any thread; the
// function runs in the game's.
void nextFrame(std::function<void()> function);

// For the frame loop: runs what was asked for before this call. True if there was anything.
bool runPosted();

}  // namespace engine

#pragma once
#include <functional>

#include "client/awards/awardData.h"

namespace engine {
class Layout;
}

// Fills what an <award> of a list tells of its state. `claim` is what its button does.
void showAward(Layout& row, AwardState state, std::function<void()> claim);
// The player claims something that goes into his bag. False, after a toast, if that is full.
bool bagTakesAward();

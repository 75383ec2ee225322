#pragma once
#include <functional>

#include "client/awards/awardData.h"

namespace engine {
class Layout;
}

// Fills what an <award> of a list tells of its state. `claim` is what its button does.
void showAward(Layout& row, AwardState state, std::function<void()> claim);

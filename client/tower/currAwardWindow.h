#pragma once
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// What one layer brings besides its pay: to look forward to, or just won.
class CurrAwardWindow : public Window {
public:
    void pushWindow(const std::vector<Reward>& awards, bool won);
};
extern CurrAwardWindow currAwardWindow;

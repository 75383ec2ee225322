#pragma once
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// Everything that the player gained at once, five to a row.
class GainsWindow : public Window {
public:
    void pushWindow(const std::vector<Reward>& gains);
};
inline GainsWindow mutilGetItemNotice;  // from an opened chest
inline GainsWindow huoDeJiangLiWindow;  // from the refinery

#pragma once
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"

// What a chest or a stage gives: up to five rewards. Its end function runs when the player confirms, and at a log-out.
class RewardFrame : public Window {
public:
    void pushWindow(const std::vector<Reward>& rewards);
    // Lets the player leave without confirming: then the end function is forgotten. `claims` says so on the button.
    void setBtnStatus(bool canConfirm, bool claims);
};
extern RewardFrame rewardFrame;

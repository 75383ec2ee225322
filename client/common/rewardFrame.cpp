/*
 * Shows a list of rewards until the player confirms. setBtnStatus does nothing before pushWindow
 * has opened the window, and pushWindow hides the close button again at each opening.
 */
#include "client/common/rewardFrame.h"

#include <algorithm>

RewardFrame rewardFrame;

void RewardFrame::pushWindow(const std::vector<Reward>& rewards) {
    if (!open("rewardFramewin")) return;
    std::vector<Reward> merged;
    for (const Reward& reward : rewards) addTo(merged, reward);
    showRewards(get<Node>("rewards"), merged);
    onTap("btnQueDing", [this] { close(); });
    get("btnClose")->setVisible(false);
    // Closing runs the end function, so it has to be cleared first.
    onTap("btnClose", [this] {
        setEndFun(nullptr);
        close();
    });
}

void RewardFrame::setBtnStatus(bool canConfirm, bool claims) {
    if (!isOpen()) return;
    get("btnClose")->setVisible(true);
    get<MenuItem>("btnQueDing")->setEnabled(canConfirm);
    setText("btnQueDing", claims ? "领 取" : "确 定");
}

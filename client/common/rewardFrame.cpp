#include "client/common/rewardFrame.h"

#include <algorithm>

void RewardFrame::pushWindow(const std::vector<Reward>& rewards) {
    if (!open("rewardFramewin")) return;
    std::vector<Reward> merged;
    for (const Reward& reward : rewards) {
        const auto same = std::find_if(merged.begin(), merged.end(), [&](const Reward& other) {
            return other.type == reward.type && other.itemID == reward.itemID;
        });
        if (same == merged.end())
            merged.push_back(reward);
        else
            same->number += reward.number;
    }
    showRewards(get<Node>("rewards"), merged);
    onTap("btnQueDing", [this] { close(); });
    get("btnClose")->setVisible(false);
    onTap("btnClose", [this] {
        setEndFun(nullptr);
        close();
    });
}

void RewardFrame::setBtnStatus(bool canConfirm, bool claims) {
    if (!isOpen()) return;
    get("btnClose")->setVisible(true);
    get("btnQueDing")->setEnabled(canConfirm);
    setText("btnQueDing", claims ? "领 取" : "确 定");
}

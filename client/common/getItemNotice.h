#pragma once
#include <optional>

#include "client/common/noticeQueue.h"
#include "client/common/rewardSlot.h"

// Small notices of what was just gained. They rise over the running scene, one after another, and go by themselves.
class GetItemNotice {
public:
    // Nothing happens until the player has entered the game. Without a place they start below the middle.
    void addNotice(const Reward& gain, std::optional<Point> place = {});

private:
    NoticeQueue queue_{0.3f};
};
inline GetItemNotice getItemNotice;

#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/client.h"
#include "engine/dataList.h"
#include "model/campaign.h"

// The way through a part of a chapter, and that of the elite: a row of places in a list of "stageItem".

// How a stage shows there.
struct StageItem {
    const Stage* stage = nullptr;
    bool open = false;
    int stars = 0;          // won; elite stages have none
    std::string condition;  // what a closed one waits for
    bool spent = false;     // no fight there is left today
};
// Marks one of them as the next to play. A tap is told which stage it was, also a closed one. Their buttons are called
// "stage1", "stage2" and on.
void showWay(KXDataList& list, const std::vector<StageItem>& stages, const Stage* marked,
             const std::function<void(const Stage&)>& tapped);

// The picture in avatar/ of whoever leads the foes of a stage.
int foeOf(const Stage& stage);

// What a closed stage waits for: a player's level, or another stage. Empty if it has no such condition, or has met it.
std::string conditionOf(const Stage& stage);
// For one that only the stage before it keeps closed.
std::string conditionAfter(const Stage& stage);

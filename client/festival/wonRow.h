#pragma once
#include "client/common/rewardSlot.h"

namespace engine {
class Layout;
}

// What somebody has won, in a row of those who were lucky (dazhuangpanItem): "元宝*288", in the colour of its quality.
void showWon(engine::Layout& row, const std::string& playerName, const Reward& reward);

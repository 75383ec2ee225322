#pragma once
#include <string>
#include <string_view>

#include "client/common/rewardSlot.h"

// Where more of a thing comes from, as far as the game's tables tell: "仙家小店、宝箱". Nothing if they don't.
std::string whereFrom(const Reward& thing);
// The same for a popup: "来自 仙家小店、宝箱".
std::string tellSource(const Reward& thing);
// Behind a text that says what is missing: "精炼材料不足，仙家小店里有".
std::string tellWhere(std::string_view missing, const Reward& thing);

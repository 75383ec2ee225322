#pragma once
#include <string>
#include <string_view>

#include "client/common/rewardSlot.h"

// Where more of a thing comes from, as far as the game's tables tell: "仙家小店、宝箱". Nothing if they don't.
// Places that the player can't enter yet are left out; if there is no other, the first to open says when:
// "27级开启的试炼". Who has room for it may name the elite foe.
std::string whereFrom(const Reward& thing, const std::string& elite = "精英副本");
// The same for a popup: "来自 仙家小店、宝箱".
std::string tellSource(const Reward& thing, const std::string& elite = "精英副本");
// Behind a text that says what is missing: "精炼材料不足，仙家小店里有".
std::string tellWhere(std::string_view missing, const Reward& thing);

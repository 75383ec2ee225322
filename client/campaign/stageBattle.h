#pragma once
#include <functional>
#include <string_view>

#include "client/text/gameString.h"
#include "model/campaign.h"
#include "model/enumerations.h"

// Fights a stage at a difficulty, 1 to 3, on the battle scene, which takes over at once. `ended` runs when it has gone;
// playerInfoData.isLevelUp() then tells whether this fight brought a level.
void fightStage(const Stage& stage, int difficulty, std::function<void(BattleResult::Value)> ended);

// What a fight needs. Both say what is missing.
bool hasRoomForGains();  // for a partner and a thing
// One more use of a daily counter, by the counter of its purchases; while some are left, only `someLeft` is said.
void buyTries(int times, int purchases, std::string_view someLeft,
              std::string_view question = GameString::FSB_BuyTimes);

#pragma once
#include <functional>

#include "model/campaign.h"
#include "model/enumerations.h"

// Fights a stage at a difficulty, 1 to 3, on the battle scene, which takes over at once. `ended` runs when it has gone;
// playerInfoData.isLevelUp() then tells whether this fight brought a level.
void fightStage(const Stage& stage, int difficulty, std::function<void(BattleResult::Value)> ended);

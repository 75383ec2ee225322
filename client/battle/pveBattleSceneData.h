#pragma once
#include <map>
#include <memory>
#include <string_view>

#include "model/battle/fight.h"

// The wave of the campaign or of a trial that the client fights itself.
struct PveBattleSceneDataModule {
    // The line-up names partners by their slot, 1 to 6. Those whom the player doesn't own stay away, also as assistant.
    void initMobilesData(const std::map<int, std::int64_t>& lineUp, std::string_view wave,
                         std::int64_t assistantID = 0);

    std::unique_ptr<Fight> fight;
};
extern PveBattleSceneDataModule pveBattleSceneData;

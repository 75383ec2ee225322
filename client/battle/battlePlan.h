#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/battle/instanceChouQianWindow.h"
#include "client/battle/instanceSettlementWindow.h"
#include "client/battle/loseHelpWindow.h"
#include "model/battle/record.h"
#include "model/enumerations.h"

// What a fight has to know of the feature that it belongs to. The feature hands it over when it arms the scene; a fight
// that the server has fought needs little of it.
struct BattlePlan {
    // --- of campaign and trials, which the client fights itself
    struct Wave {
        std::string fighters;             // "<0,311><4,312>", or the name of a fight of the story
        std::vector<BattleTalk> talks{};  // before it begins
    };
    std::vector<Wave> waves{};
    std::optional<std::map<int, std::int64_t>> lineUp{};  // of a trial; else the player's own, and his assistant
    // Tells the server how it ended, and what the player's side did to the last wave.
    std::function<void(BattleResult::Value result, std::uint64_t hurt)> report = nullptr;

    // --- on the field
    int map = 0;  // battleMap_N; 0 for any
    SpecialInstanceType::Value weather = SpecialInstanceType::normal;
    struct Life {
        std::uint32_t remains = 0, whole = 0;
    };
    std::function<Life()> bossLife = nullptr;  // of the world's boss, whom many strike

    // --- afterwards
    std::optional<Settlement> settlement{};  // where the usual gains of a won fight are wrong
    std::optional<LotDraw> lots{};
    std::optional<Defeat::Stage> stage{};
};

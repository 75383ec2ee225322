#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "model/arenaRules.h"
#include "model/lineUpText.h"

// Who stands where, and what for: the last three are told by one ranking each.
struct RankingRow {
    std::string playerName;
    std::uint32_t rank = 0;
    std::uint16_t lv = 0;
    std::string guideName;                   // his guild; empty for none
    std::vector<std::uint16_t> headListAry;  // templates of those who fight for him
    std::uint32_t power = 0;
    std::optional<ArenaAward> adwardSet{};  // the arena
    std::optional<std::uint32_t> lingQi{};  // the ladder
    std::optional<int> layer{};             // the tower
};
// What the packets of arena and ladder tell alike.
template <class Hero>
RankingRow rankingRow(const Hero& hero) {
    return {.playerName = hero.playerName,
            .rank = hero.rank,
            .lv = hero.lv,
            .guideName = hero.guideName,
            .headListAry = lineUpOf(hero.lineUp),
            .power = hero.power};
}

// What areaPaiHangBanWindow shows. A feature describes its ranking, and opens the window with it:
//
//     const Ranking heroes{.heading = "arenaHeading", .ask = [] { areaData.sendHeroList(); }, ...};
//     onTap("btnRanking", [this] { openOver(getWindow(), areaPaiHangBanWindow, heroes); });
struct Ranking {
    std::string_view heading;  // a node of the layout
    void (*ask)();             // the server, when the window opens
    const std::vector<RankingRow>& (*rows)();
    RankingRow (*own)();  // the player's rank and score; the window knows who he is
    bool lucky = false;   // some ranks bring ingots
};

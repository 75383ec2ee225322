#pragma once
#include <string>

#include "client/battle/battleScene.h"

// A fight against another player. The server fights it: the battle scene opens with its answer, and lots are drawn
// after a victory.
//
//     awaitDuel(BattleSource::Area, rival.playerName, whileOpen([this](BattleResult::Value, bool) { ... }));
//     areaData.sendStartBattle(rival.playerID);
//
// `ended` runs when the scene has gone; playerInfoData.isLevelUp() then tells whether this fight brought a level. The
// lots also tell what became of a raid.
void awaitDuel(BattleSource::Value source, std::string rival, BattleScene::Ended ended,
               std::function<LotDraw::Raid()> raid = nullptr);

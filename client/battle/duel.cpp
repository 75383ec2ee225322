/*
 * Hands source, rival and lots to the battle scene, then shows the loading sign while the server's
 * answer is awaited.
 */
#include "client/battle/duel.h"

#include "client/battle/lots.h"
#include "client/common/smallLoading.h"

void awaitDuel(BattleSource::Value source, std::string rival, BattleScene::Ended ended,
               std::function<LotDraw::Raid()> raid) {
    LotDraw lots = lotsOfVictory();
    lots.raid = std::move(raid);
    battleScene.setBattleSource(source, std::move(ended), std::move(rival), {.lots = std::move(lots)});
    smallLoading.startLoading();
}

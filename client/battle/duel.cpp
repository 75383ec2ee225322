#include "client/battle/duel.h"

#include "client/battle/lots.h"
#include "client/common/smallLoading.h"
#include "client/player/playerInfoData.h"

void awaitDuel(BattleSource::Value source, std::string rival, BattleScene::Ended ended) {
    playerInfoData.isLevelUp() = false;
    battleScene.setBattleSource(source, std::move(ended), std::move(rival), {.lots = lotsOfVictory()});
    smallLoading.startLoading();
}

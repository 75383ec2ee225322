#include "client/battle/duel.h"

#include "client/campaign/instanceData.h"
#include "client/common/smallLoading.h"
#include "client/player/playerInfoData.h"

void awaitDuel(BattleSource::Value source, std::string rival, BattleScene::Ended ended) {
    playerInfoData.isLevelUp() = false;
    LotDraw lots{.prize = [] { return instanceData.getLotPrize(); }};
    for (const auto& [id, prize] : instanceData.fanPaiInfoAry.rows())
        lots.prizes.push_back({prize.itemType, prize.itemID, prize.number});
    battleScene.setBattleSource(source, std::move(ended), std::move(rival), {.lots = std::move(lots)});
    smallLoading.startLoading();
}

/*
 * Turns the campaign's prize table into a lot draw that looks up the winning prize when asked.
 */
#include "client/battle/lots.h"

#include "client/campaign/instanceData.h"

LotDraw lotsOfVictory() {
    LotDraw lots{.prize = [] { return instanceData.getLotPrize(); }};
    for (const auto& [id, prize] : instanceData.fanPaiInfoAry.rows())
        lots.prizes.push_back({prize.itemType, prize.itemID, prize.number});
    return lots;
}

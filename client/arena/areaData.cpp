#include "client/arena/areaData.h"

#include <algorithm>

#include "client/client.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/gameTable.h"
#include "model/tables/arenaTables.h"

static const GameList<LingQiAward> lingQiAwards{"xml/arealingqiaward.xml"};

std::uint32_t AreaDataModule::getLingQiAward(std::uint32_t rank) const {
    const auto award = std::ranges::find_if(*lingQiAwards, [rank](const LingQiAward& row) { return row.holds(rank); });
    return rank && award != lingQiAwards->end() ? award->lingQi : 0;
}

void AreaDataModule::sendReceiveAreaAward() { clientNet.send(packet::ClaimAreaAward{}); }

const Receives<&AreaDataModule::receiveAreaSettlement> receivesSettlement{areaData};
void AreaDataModule::receiveAreaSettlement(const packet::AreaSettlement& settlement) {
    playerInfo.setAreaRankForAward(settlement.rank);
}

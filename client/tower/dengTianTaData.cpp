/*
 * Keeps the player's state in the tower and talks to the server about it. Requests go out through
 * the send methods; answers come in through the receivers, which store them in player_. A climb by
 * itself is stored as its end time and target layer, and getplayerDTTinfo works out the present
 * layer from the clock, so readers need it instead of the stored info.
 */
#include "client/tower/dengTianTaData.h"

#include <algorithm>

#include "client/common/countDown.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "engine/gameTable.h"

DengTianTaDataModule dengTianTaData;

static const GameTable<&DTTAvatarRow::id> guardians{"xml/dttavatar.xml"};
static const GameList<DTTAwardRow> awards{"xml/dttaward.xml"};

const DTTAvatarRow* DengTianTaDataModule::getDTTAvatarImg(int layer) const {
    return guardians.find(static_cast<std::uint32_t>(layer));
}

const std::vector<DTTAwardRow>& DengTianTaDataModule::getDTTAwardDataSet() const { return *awards; }

// The first match counts, so the rows have to be in ascending order of layer. With rows at 5 and
// 10, layer 6 gives the row of 10 and layer 11 gives null.
const DTTAwardRow* DengTianTaDataModule::getAwardSet(int layer) const {
    const auto next = std::ranges::find_if(*awards, [&](const DTTAwardRow& row) { return row.layer >= layer; });
    return next == awards->end() ? nullptr : &*next;
}

int DengTianTaDataModule::layersToGo() const { return layersLeft(secondsLeft(player_->info.nSaoDangEndTimes)); }

// Corrects a copy and leaves the stored state alone. With target 8 and 3 layers to go the player
// stands on 5, with 1 to go on 7; at 0 the copy says layer 8 and no climb.
PlayerDTTInfo DengTianTaDataModule::getplayerDTTinfo() const {
    PlayerDTTInfo info = player_->info;
    if (info.nTrageLayer == 0) return info;
    const int left = layersToGo();
    info.currLayer = info.nTrageLayer - left;
    if (left == 0) info.nTrageLayer = 0;
    return info;
}

// ---- Requests

void DengTianTaDataModule::sendDTTInfo() { clientNet.send(packet::RequestDTTInfo{}); }
void DengTianTaDataModule::sendDTTRankListInfo() { clientNet.send(packet::RequestDTTRanking{}); }

template <class Packet>
static void spend(const Packet& request) {
    smallLoading.startLoading();
    clientNet.send(request);
}
void DengTianTaDataModule::sendDTT_Challenge(int layer) {
    spend(packet::ChallengeDTT{static_cast<std::uint8_t>(layer)});
}
void DengTianTaDataModule::sendDTTResetInfo() { spend(packet::ResetDTT{}); }
void DengTianTaDataModule::sendDTTWipeOutInfo(int trageLayer) {
    spend(packet::WipeOutDTT{static_cast<std::uint16_t>(trageLayer)});
}
void DengTianTaDataModule::sendDTTQuickWipeOutInfo() { spend(packet::QuickWipeOutDTT{}); }

// ---- What the server says

const Receives<&DengTianTaDataModule::receiveDTTInfo> receivesInfo{dengTianTaData};
void DengTianTaDataModule::receiveDTTInfo(const packet::DTTInfo& info) {
    smallLoading.endLoading();
    player_->info.maxLayer = info.maxLayer;
    player_->info.currLayer = info.currLayer;
    reckonTrageLayer();
}

const Receives<&DengTianTaDataModule::receiveDTTWipeOutInfoList> receivesClimb{dengTianTaData};
void DengTianTaDataModule::receiveDTTWipeOutInfoList(const packet::DTTWipeOutInfo& info) {
    smallLoading.endLoading();
    player_->info.nSaoDangEndTimes = info.endTime;
    reckonTrageLayer();
}

// Called after either message, because the target needs the layer from one and the end time from
// the other, whichever comes first. Layer 5 with 3 to go gives target 8.
void DengTianTaDataModule::reckonTrageLayer() {
    const int left = layersToGo();
    player_->info.nTrageLayer = left ? player_->info.currLayer + left : 0;
}

const Receives<&DengTianTaDataModule::receiveDTTRankList> receivesRanking{dengTianTaData};
void DengTianTaDataModule::receiveDTTRankList(const packet::DTTRanking& ranking) {
    player_->info.rank = ranking.rank;
    player_->rankList.clear();
    // The rank is the place in the packet's list: size() is read before the row goes in, so the
    // first gets 1.
    for (const auto& player : ranking.players)
        player_->rankList.push_back({.playerName = player.playerName,
                                     .rank = static_cast<std::uint32_t>(player_->rankList.size() + 1),
                                     .lv = player.lv,
                                     .guideName = player.guideName,
                                     .layer = player.layer});
}

/*
 * Keeps what the server last told of the arena: rivals, heroes and lucky ranks. The send methods
 * put a packet on the wire and return at once. The Receives objects tie each kind of reply to its
 * receive method, which replaces the stored data that the windows read through the getters. A
 * challenge is answered by the next list of rivals, so that receiver also runs the callback left
 * by sendStartBattle.
 */
#include "client/arena/areaData.h"

#include <algorithm>

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/lineUpText.h"
#include "model/tables/arenaTables.h"

AreaDataModule areaData;

static const GameList<LingQiAward> lingQiAwards{"xml/arealingqiaward.xml"};

// Null when nobody in the present list has that id. The pointer leads into the list itself, so it
// must not be kept past the next one.
const ArenaRival* AreaDataModule::getBattlePlayer(std::uint64_t playerID) const {
    return lookUp(player_->rivals, playerID, &ArenaRival::playerID);
}

std::uint32_t AreaDataModule::getLingQiAward(std::uint32_t rank) const { return lingQiOf(*lingQiAwards, rank); }

// ---- Requests

void AreaDataModule::sendBattlePlayerList() { clientNet.send(packet::QueryBattlePlayers{}); }
void AreaDataModule::sendStartBattle(std::uint64_t playerID, std::function<void()> answered) {
    // Stored before the packet leaves, so that it is in place whenever the list arrives.
    player_->challenged = std::move(answered);
    clientNet.send(packet::StartBattle{playerID});
}
void AreaDataModule::sendHeroList() { clientNet.send(packet::QueryHeroes{}); }
void AreaDataModule::sendAreaLuckRankInfo() { clientNet.send(packet::QueryLuckyRanks{}); }
void AreaDataModule::sendReceiveAreaAward() { clientNet.send(packet::ClaimAreaAward{}); }

// ---- What the server says

const Receives<&AreaDataModule::receiveBattlePlayerList> receivesBattlePlayers{areaData};
void AreaDataModule::receiveBattlePlayerList(const packet::BattlePlayers& list) {
    smallLoading.endLoading();  // a challenge may have been refused
    playerInfo.setAreaRank(list.areaRank);
    player_->rivals.clear();
    // A rival whose avatar is not in the partner table is left out, so the list may be shorter
    // than what was sent.
    for (const auto& rival : list.players)
        if (const auto* const head = partnerInfoData.getPartnerItemInfo(rival.headImageID))
            player_->rivals.push_back({rival.playerID, rival.playerName, rival.rank, head->image,
                                       lineUpOf(rival.lineUp), rival.lv, getAwardDataByRank(rival.rank)});
    // Ranks 12, 9 and 10 become 9, 10 and 12; the window fills its places in this order.
    std::ranges::sort(player_->rivals, {}, &ArenaRival::rank);
    // Comes last, since the callback compares the new list and the new rank of the player with
    // those before the challenge.
    player_->challenged();
}

const Receives<&AreaDataModule::receiveHeroList> receivesHeroes{areaData};
void AreaDataModule::receiveHeroList(const packet::Heroes& list) {
    player_->heroes.clear();
    for (const auto& hero : list.players)
        player_->heroes.emplace_back(rankingRow(hero)).adwardSet = getAwardDataByRank(hero.rank);
}

const Receives<&AreaDataModule::receiveAreaLuckRankInfo> receivesLuckyRanks{areaData};
void AreaDataModule::receiveAreaLuckRankInfo(const packet::LuckyRanks& ranks) { player_->luckyRanks = ranks; }

const Receives<&AreaDataModule::receiveAreaSettlement> receivesSettlement{areaData};
void AreaDataModule::receiveAreaSettlement(const packet::AreaSettlement& settlement) {
    playerInfo.setAreaRankForAward(settlement.rank);
    // Rank 0 is stored as well but asks for nothing more.
    if (settlement.rank) sendAreaLuckRankInfo();
}

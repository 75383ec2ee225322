/*
 * Keeps what the client knows of the ladder: the tables of awards, chests and official ranks, and
 * in player_ the standing, challengers, enemies and tools of the player. Requests don't wait for
 * their answers; these arrive in the receive methods, and the getters return what was stored last.
 * A challenge can end in two ways: receiveFSBInfo drops the stored refused function,
 * receiveFSB_ChallengerList calls it.
 */
#include "client/ladder/fengshenbangData.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/lineUpText.h"

FengshenbangDataModule fengshenbangData;

namespace {

const GameList<LadderAward> awards{"xml/fsbaward.xml"};

// Makes the title of each tier from its range of places: 1 to 1 gives 第1名, 4 to 10 gives 第4-10名. A
// negative maxrank means that the range has no end, so minrank 101 gives 第101名以外.
std::vector<AwardTier> readTiers() {
    std::vector<AwardTier> tiers;
    for (const LadderAward& award : *awards) {
        std::string title = fmt::format("第{}名", award.maxrank);
        if (award.maxrank < 0)
            title = fmt::format("第{}名以外", award.minrank);
        else if (award.maxrank != award.minrank)
            title = fmt::format("第{}-{}名", award.minrank, award.maxrank);
        tiers.push_back({title, award.rewards()});
    }
    return tiers;
}

const GameList<OfficialRank> officials{"xml/official.xml"};
const GameList<WinChest> chests{"xml/fsbchest.xml"};
const FromTables<std::vector<AwardTier>> tiers{readTiers};

}  // namespace

const std::vector<OfficialRank>& FengshenbangDataModule::getAllOfficial() const { return *officials; }
const std::vector<WinChest>& FengshenbangDataModule::getFSBChestData() const { return *chests; }
const std::vector<AwardTier>& FengshenbangDataModule::getFSBAwardDataSet() const { return *tiers; }
std::size_t FengshenbangDataModule::tiersAhead() const {
    const auto isAhead = [this](const LadderAward& award) { return !award.holds(getRank()); };
    return static_cast<std::size_t>(std::ranges::count_if(*awards, isAhead));
}

const OfficialRank* FengshenbangDataModule::getOfficialByID(int id) const {
    return lookUp(*officials, id, &OfficialRank::id);
}
const OfficialRank* FengshenbangDataModule::getOfficialPost() const {
    return officialOf(*officials, playerInfo.getLingQi());
}

std::uint32_t FengshenbangDataModule::getToolEnd(int tool) const {
    const std::uint32_t* const end = lookUp(player_->tools, tool);
    return end ? *end : 0;
}
// A tool that was never bought has the end 0 and so isn't active. One that ends at 1000 is active
// at 999 and no longer at 1000.
bool FengshenbangDataModule::checkToolActivating(int tool) const {
    return getToolEnd(tool) > playerInfo.getNowForServerTime();
}

// The pointer leads into the stored list, which receiveFSB_ChallengerList clears. Keep the id
// rather than the pointer until later.
const Challenger* FengshenbangDataModule::getChallenger(std::uint64_t playerID) const {
    return lookUp(player_->challengers, playerID, &Challenger::PlayerID);
}
// Marks him at once, without waiting for a new list. An id that isn't in the list, as a week
// enemy's may be, changes nothing.
void FengshenbangDataModule::setBeaten(std::uint64_t playerID) {
    if (Challenger* const beaten = lookUp(player_->challengers, playerID, &Challenger::PlayerID))
        beaten->isBeated = true;
}

// ---- Requests

void FengshenbangDataModule::sendFSBInfo() { clientNet.send(packet::QueryFSBInfo{}); }
void FengshenbangDataModule::sendFSB_ChallengerList() {
    // receiveFSB_ChallengerList ends this loading again.
    smallLoading.startLoading();
    clientNet.send(packet::RefreshChallengers{});
}
void FengshenbangDataModule::sendFSB_Challenge(std::uint64_t playerID, std::function<void()> refused) {
    // Stored before the packet goes out. There is room for one function, so a further challenge
    // replaces it.
    player_->refused = std::move(refused);
    clientNet.send(packet::ChallengeFSB{playerID});
}
void FengshenbangDataModule::sendFSB_HeroList() { clientNet.send(packet::QueryFSBHeroes{}); }
void FengshenbangDataModule::sendReceiveFSBWeekEnemyInfo() { clientNet.send(packet::QueryWeekEnemies{}); }
void FengshenbangDataModule::sendReceiveWinAward(int chest) {
    clientNet.send(packet::ClaimWinAward{static_cast<std::uint8_t>(chest)});
}
void FengshenbangDataModule::sendReceiveSalary() { clientNet.send(packet::ClaimSalary{}); }
void FengshenbangDataModule::sendBuyFSBTools(int tool) {
    smallLoading.startLoading();  // a second tap would pay again
    clientNet.send(packet::BuyFSBTool{static_cast<std::uint8_t>(tool)});
}

// ---- What the server says

const Receives<&FengshenbangDataModule::receiveFSBInfo> receivesInfo{fengshenbangData};
void FengshenbangDataModule::receiveFSBInfo(const packet::FSBInfo& info) {
    player_->winTimes = info.winTimes;
    // One bit for each chest, read by chestIsClaimed, with chest 1 in the lowest bit: a record of
    // 5 means that chests 1 and 3 are claimed.
    player_->winAwardRecord = info.winAwardRecord;
    player_->rank = info.Rank;
    player_->refused = nullptr;  // this comes after a fight
}

const Receives<&FengshenbangDataModule::receiveFSB_ChallengerList> receivesChallengers{fengshenbangData};
void FengshenbangDataModule::receiveFSB_ChallengerList(const packet::Challengers& list) {
    smallLoading.endLoading();  // also of a challenge that was refused
    player_->rank = list.ownRank;
    // The list is replaced as a whole, and with it the marks made by setBeaten; isBeated now comes
    // from the server's rows.
    player_->challengers.clear();
    for (const auto& row : list.challengers)
        player_->challengers.push_back({row.PlayerID, row.PlayerName, row.Rank, row.headImg, lineUpOf(row.lineUp),
                                        row.post, row.strengthType, row.isBeated == 1, row.lv, row.power});
    // Called last, so that the function already finds the new rank and list.
    player_->refused();
}

const Receives<&FengshenbangDataModule::receiveFSB_HeroList> receivesHeroes{fengshenbangData};
void FengshenbangDataModule::receiveFSB_HeroList(const packet::FSBHeroes& list) {
    player_->heroes.clear();
    // emplace_back returns the row it has just added, so lingQi can be set on it in the same
    // statement.
    for (const auto& hero : list.players) player_->heroes.emplace_back(rankingRow(hero)).lingQi = hero.lingQi;
}

const Receives<&FengshenbangDataModule::receiveFSBWeekEnemyInfo> receivesEnemies{fengshenbangData};
void FengshenbangDataModule::receiveFSBWeekEnemyInfo(const packet::WeekEnemies& list) {
    player_->enemies.clear();
    for (const auto& enemy : list.enemies)
        player_->enemies.push_back({enemy.PlayerID, enemy.name, lineUpOf(enemy.lineUp), enemy.power, enemy.leve});
}

const Receives<&FengshenbangDataModule::receiveBuyFSBTools> receivesTool{fengshenbangData};
void FengshenbangDataModule::receiveBuyFSBTools(const packet::FSBToolBought& tool) {
    smallLoading.endLoading();
    // Overwrites the end time, so buying a tool again moves its end to what the server says.
    player_->tools[tool.index] = tool.endTime;
}

const Receives<&FengshenbangDataModule::receiveFSBToolsInfo> receivesTools{fengshenbangData};
void FengshenbangDataModule::receiveFSBToolsInfo(const packet::FSBTools& list) {
    // Merged into the map without clearing it: a tool that the list doesn't name keeps the end
    // time it had.
    for (const auto& [index, endTime] : list.tools) player_->tools[index] = endTime;
}

const Receives<&FengshenbangDataModule::receiveFSBChampionInfo> receivesChampion{fengshenbangData};
void FengshenbangDataModule::receiveFSBChampionInfo(const packet::FSBChampion& champion) {
    // If the head's partner is unknown, the champion shown before stays, or image 0 if there was
    // none.
    if (const auto* const head = partnerInfoData.getPartnerItemInfo(champion.headImg))
        player_->champion = {head->image, champion.name};
}

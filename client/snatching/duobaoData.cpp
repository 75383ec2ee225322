/*
 * Holds what the server has told about the player's shards, their holders, truces and composing
 * times, and sends the requests that change them. The windows read from here; the receive methods,
 * each tied to its packet by a Receives object, write to player_. Requests that block the screen
 * start smallLoading, and the matching answer ends it. Ten snatches at once need more care, as
 * their answer can get lost with the link and has to be asked for again. Composing times are
 * watched by one shared timer, which runs while something is still to be claimed.
 */
#include "client/snatching/duobaoData.h"

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/campaign/instanceData.h"
#include "client/common/alert.h"
#include "client/common/getItemNotice.h"
#include "client/common/smallLoading.h"
#include "client/lib/screen.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"
#include "model/lineUpText.h"

DuobaoDataModule duobaoData;

// ---- Shards and treasures

int DuobaoDataModule::getTreasureShredCount(std::uint16_t shardID) const {
    // A shard that was never reported counts as 0, and looking it up adds no entry.
    const int* const count = lookUp(player_->shards, shardID);
    return count ? *count : 0;
}

// The test for an empty list matters: all_of is true for no shards, and things that aren't
// composed at all would pass.
bool DuobaoDataModule::canCompose(const ItemTemplate* treasure) const {
    return treasure && !treasure->faBaoLingJian.empty() &&
           std::ranges::all_of(treasure->faBaoLingJian,
                               [this](const auto* shard) { return getTreasureShredCount(shard->itemID) > 0; });
}

bool DuobaoDataModule::getNewDuoBaoTiShi() const {
    // Goes from each shard held to the treasure it belongs to, rather than through all treasures.
    // Entries with a count of 0 can stay in the table after an update and are passed over.
    return std::ranges::any_of(player_->shards, [this](const auto& entry) {
        const ItemTemplate* const shard = entry.second > 0 ? itemTemplateData.getItemTemplate(entry.first) : nullptr;
        return shard && canCompose(itemTemplateData.getItemTemplate(shard->hechengwu));
    });
}

// With no truce the end is 0 and this is false. At the very second of the end the truce is over.
bool DuobaoDataModule::getIsProtect() const { return player_->truceEnd > playerInfo.getNowForServerTime(); }

const std::vector<TreasureHolder>* DuobaoDataModule::getHolders(std::uint16_t shardID) const {
    return lookUp(player_->holders, shardID);
}

// ---- Requests

void DuobaoDataModule::sendTreasureHeroList(std::uint16_t shardID, bool opening, bool guided) {
    if (!opening) smallLoading.startLoading();  // those who show are about to go
    clientNet.send(packet::QueryTreasurePlayers{guided, shardID, opening});
}
void DuobaoDataModule::sendStartBattle(std::uint16_t shardID, std::uint64_t playerID, bool guided) {
    clientNet.send(packet::RobTreasure{shardID, playerID, guided});
}
void DuobaoDataModule::sendSnatchTen(std::uint16_t shardID) {
    // The old result goes first, so that the window for it stays empty until the new one is there.
    // The shard is remembered for askForTenAgain(), and 0 there means that no answer is awaited.
    player_->snatchedTen.reset();
    player_->askedTen = shardID;
    clientNet.send(packet::SnatchTen{shardID});
}
void DuobaoDataModule::askForTenAgain() {
    if (!player_->askedTen) return;
    // The first one hasn't left yet: the question before it tells the server that it is no repeated one.
    if (clientNet.waits(packet::SnatchTen::packetID)) return playerInfoData.sendQueryPlayerInfo();
    // Tells receiveSnatchTen() that the next answer may be an old one repeated.
    player_->askedAgain = true;
    clientNet.send(packet::SnatchTen{player_->askedTen});
}
void DuobaoDataModule::sendTreasurecompound(std::uint16_t treasureID) {
    clientNet.send(packet::CompoundTreasure{0, treasureID});
    smallLoading.startLoading();
}
void DuobaoDataModule::sendProtect(packet::Protect::Kind kind) {
    clientNet.send(packet::Protect{kind});
    smallLoading.startLoading();
}

// ---- What the server says

const Receives<&DuobaoDataModule::receiveTreasureHeroList> receivesHolders{duobaoData};
void DuobaoDataModule::receiveTreasureHeroList(const packet::TreasurePlayers& list) {
    // Has to be asked before the next line, which creates the entry and would make the list look
    // known.
    if (getHolders(list.shardID)) smallLoading.endLoading();  // for a first list nobody waits
    auto& holders = player_->holders[list.shardID];
    holders.clear();
    for (const auto& row : list.players)
        holders.push_back({row.playerID, row.playerName, row.fight, row.playerLvl, lineUpOf(row.lineUp)});
}

const Receives<&DuobaoDataModule::receiveDuobaoBattleResult> receivesResult{duobaoData};
void DuobaoDataModule::receiveDuobaoBattleResult(const packet::TreasureRobbed& answer) {
    // Kept for getRobResult(); the refusals named below also get a message at once.
    player_->robResult = answer.result;
    smallLoading.endLoading();
    if (answer.result == SnatchResult::truce) alert.show("对方处于免战状态下,无法抢夺");
    if (answer.result == SnatchResult::lastShard) alert.show("无法抢夺对方最后一个碎片");
    if (answer.result == SnatchResult::truceOfAll) alert.show("现在是系统休战时间无法抢夺该对象");
}

const Receives<&DuobaoDataModule::receiveTreasurecompoundResult> receivesComposed{duobaoData};
void DuobaoDataModule::receiveTreasurecompoundResult(const packet::TreasureCompounded&) { smallLoading.endLoading(); }

const Receives<&DuobaoDataModule::receiveProtect> receivesTruce{duobaoData};
void DuobaoDataModule::receiveProtect(const packet::Protected& answer) {
    smallLoading.endLoading();
    player_->truceEnd = answer.endTime;
}

const Receives<&DuobaoDataModule::receiveSnatchTen> receivesTen{duobaoData};
// After a repeated request, prizes equal to those of the last result mean that the server has
// answered with that one, so the snatch is sent once more. The mark is cleared in the same step,
// and the answer after that is accepted even if its prizes are equal again.
void DuobaoDataModule::receiveSnatchTen(const packet::SnatchedTen& answer) {
    // The server knows only of those before: these got lost on the way there.
    if (std::exchange(player_->askedAgain, false) && answer.prizeIDs == player_->lastPrizes)
        return clientNet.send(packet::SnatchTen{player_->askedTen});
    // From here on nothing is awaited. The prizes are kept as the mark by which an old answer can
    // be told next time.
    player_->askedTen = 0;
    player_->lastPrizes = answer.prizeIDs;
    TenSnatches ten{answer.attempts, answer.shardID, {}};
    // Ids that the table doesn't know are left out, so there may be fewer prizes than ids.
    for (const std::uint16_t prizeID : answer.prizeIDs)
        if (const FanPaiInfo* const prize = instanceData.fanPaiInfoAry.find(prizeID))
            ten.prizes.push_back({prize->itemType, prize->itemID, prize->number});
    player_->snatchedTen = std::move(ten);
}

const Receives<&DuobaoDataModule::receiveTreasureShred> receivesShards{duobaoData};
void DuobaoDataModule::receiveTreasureShred(const packet::TreasureShreds& list) {
    // This list is complete: shards that it doesn't name are gone.
    player_->shards.clear();
    for (const auto& [shardID, count] : list.shreds) player_->shards[shardID] = count;
}

const Receives<&DuobaoDataModule::receiveUpdateTreasureShred> receivesShard{duobaoData};
void DuobaoDataModule::receiveUpdateTreasureShred(const packet::UpdateTreasureShred& update) {
    // A shard that is new to the table starts at 0, so its first pieces count as gained.
    int& held = player_->shards[update.shardID];
    // The new count is stored and the old one subtracted in one step: from 2 to 5 gives 3 more.
    // From 5 to 4 gives -1, and no notice follows.
    const int more = update.count - std::exchange(held, update.count);
    if (update.gained && more > 0)
        getItemNotice.addNotice({GetGameItemType::Item, update.shardID, static_cast<std::uint32_t>(more)});
}

// ---- What takes time to compose

ComposeTimer* DuobaoDataModule::getComposeTimer(std::uint16_t itemID) {
    const ItemTemplate* const item = itemTemplateData.getItemTemplate(itemID);
    if (!item) return nullptr;
    const bool isShard = item->type == ItemType::Shred && item->subType == ShredType::ShredType_BaoWu;
    if (!isShard && item->faBaoLingJian.empty()) return nullptr;
    // An existing timer is returned as it is; a new one starts with both times at 0. The pointer
    // stays valid while other timers are added, as map entries don't move.
    return &player_->timers.try_emplace(itemID, ComposeTimer{itemID, itemID}).first->second;
}

const Receives<&DuobaoDataModule::receiveComposeInfo> receivesTimers{duobaoData};
void DuobaoDataModule::receiveComposeInfo(const packet::CompositeInfo& info) {
    for (const auto& [itemID, endTime, protectEndTime] : info.timers)
        if (ComposeTimer* const timer = getComposeTimer(itemID)) {
            timer->endTime = endTime;
            timer->protectEndTime = protectEndTime;
        }
    watchTimers();
}

const Receives<&DuobaoDataModule::receiveComposeComplete> receivesComplete{duobaoData};
void DuobaoDataModule::receiveComposeComplete(const packet::ComposeCompleted& answer) {
    ComposeTimer* const timer = getComposeTimer(answer.itemID);
    if (!timer) return;
    timer->endTime = answer.endTime;
    // An end that has already passed, 0 included, also ends the protection.
    if (answer.endTime < playerInfo.getNowForServerTime()) timer->protectEndTime = 0;
    watchTimers();
}

void DuobaoDataModule::watchTimers() {
    // A check that is running picks up new times by itself, so one is enough for all timers.
    if (!player_->check.running()) player_->check = scheduler.every(1, [this] { checkTimers(); });
}

void DuobaoDataModule::checkTimers() {
    bool anyRuns = false;
    for (auto& [itemID, timer] : player_->timers) {
        // Claimed once the end lies in the past: an end of 1000 is claimed at 1001, not at 1000.
        if (timer.endTime > 0 && timer.endTime < playerInfo.getNowForServerTime()) {
            clientNet.send(packet::CompleteCompose{itemID});
            // Cleared at once, or the claim would be sent again every second until the answer
            // came.
            timer.endTime = 0;
        }
        anyRuns |= timer.endTime > 0;
    }
    // watchTimers() starts it again when the server sends new times.
    if (!anyRuns) player_->check.stop();
}

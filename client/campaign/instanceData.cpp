#include "client/campaign/instanceData.h"

#include <algorithm>
#include <utility>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

InstanceDataModule instanceData;

const Stage* InstanceDataModule::getInstanceSubItemInfo(int stageID) const {
    return lookUp(campaign->stages, static_cast<std::uint16_t>(stageID));
}
const Chapter* InstanceDataModule::getInstanceItemInfo(int chapterID) const {
    return lookUp(campaign->chapters, static_cast<std::uint8_t>(chapterID));
}
const DropInfo* InstanceDataModule::getInstanceDropInfo(int dropID) const {
    return lookUp(campaign->drops, static_cast<std::uint16_t>(dropID));
}
std::vector<const Stage*> InstanceDataModule::getDropInstances(const packet::Reward& thing) const {
    std::vector<const Stage*> stages;
    for (const auto& [id, drop] : campaign->drops)
        if (drop.itemType == thing.type && drop.itemID == thing.itemID)
            if (const Stage* const stage = getInstanceSubItemInfo(drop.instanceID)) stages.push_back(stage);
    return stages;
}

// ---- How far the player has come

bool InstanceDataModule::instanceIsOpen(int stageID) const {
    return mayEnter(
        {playerInfo.getPlayerLv(), playerInfo.getCompleteInstanceID(), playerInfo.getCompleteEliteInstanceID()},
        static_cast<std::uint16_t>(stageID));
}

const Stage* InstanceDataModule::lastCompleted() const {
    return getInstanceSubItemInfo(playerInfo.getCompleteInstanceID());
}
const Stage* InstanceDataModule::next() const { return getInstanceSubItemInfo(playerInfo.getCompleteInstanceID() + 1); }

const InstanceDataModule::Played& InstanceDataModule::played(const Stage& stage) const {
    static const Played never;
    const Played* const known = lookUp(player_->stages, int{stage.instanceID});
    return known ? *known : never;
}
int InstanceDataModule::getStars(const Stage& stage) const { return played(stage).stars; }
int InstanceDataModule::getBuyTimes(const Stage& stage) const { return played(stage).bought; }
int InstanceDataModule::getRemainTimes(const Stage& stage) const { return getTimes(stage) - played(stage).used; }

int InstanceDataModule::getStars(const SubChapter& part) const {
    int sum = 0;
    for (const Stage* const stage : part.stages) sum += std::max(0, getStars(*stage));
    return sum;
}

int InstanceDataModule::getTimes(const Stage& stage) const {
    const bool common = stage.instanceType == InstanceType::common;
    return stage.times +
           (common ? timesCDConfigData.getVipExtraTimes(TimesCDType::TCDT_Instance, playerInfo.getVipLevel()) : 0);
}

bool InstanceDataModule::chestIsClaimed(int chapterID, int childID, int chest) const {
    const auto* const part = lookUp(player_->parts, Part{chapterID, childID});
    return part && (part->starChestRecord >> (chest - 1) & 1);
}

// ---- Requests

void InstanceDataModule::sendPlayInstance(const packet::PlayInstance& fight, std::function<void(Gains)> answered) {
    clientNet.send(fight);
    if (fight.result != BattleResult::Win) return;
    player_->reported = fight;
    player_->settled = std::move(answered);
    smallLoading.startLoading(true);
}

void InstanceDataModule::reportAgain() {
    if (!player_->reported) return;
    smallLoading.startLoading(true);
    // The first one hasn't left yet: the question before it tells the server that it is no repeated one.
    if (clientNet.waits(packet::PlayInstance::packetID)) return playerInfoData.sendQueryPlayerInfo();
    clientNet.send(*player_->reported);
}

void InstanceDataModule::sendInstanceMopUp(const packet::MopUpInstance& request,
                                           std::function<void(std::vector<Gains>)> answered) {
    player_->mopUpStage = request.instanceID;
    player_->moppedUp = std::move(answered);
    clientNet.send(request);
    smallLoading.startLoading();
}

void InstanceDataModule::sendReceiveStarAward(int chapterID, int childID, int chest) {
    clientNet.send(packet::ReceiveStarAward{static_cast<std::uint8_t>(chapterID), static_cast<std::uint8_t>(childID),
                                            static_cast<std::uint8_t>(chest)});
}

void InstanceDataModule::sendResetBattleTimes(int stageID) {
    clientNet.send(packet::ResetBattleTimes{static_cast<std::uint16_t>(stageID)});
    player_->resets = true;
    smallLoading.startLoading();
}

void InstanceDataModule::sendYaoQianShuBattle() {
    clientNet.send(packet::YaoQianShuBattle{});
    smallLoading.startLoading();
}

std::optional<packet::Reward> InstanceDataModule::getLotPrize() {
    const FanPaiInfo* const prize = fanPaiInfoAry.find(std::exchange(player_->lotPrize, 0));
    return prize ? std::optional(packet::Reward{prize->itemType, prize->itemID, prize->number}) : std::nullopt;
}

// ---- What the server says

const Receives<&InstanceDataModule::receiveInstanceList> receivesInstanceList{instanceData};
void InstanceDataModule::receiveInstanceList(const packet::InstanceList& list) {
    for (const auto& part : list.scenes) player_->parts[{part.sceneID, part.childId}] = part;
}

// Partners who came by it belong to the player from now on; their values follow.
InstanceDataModule::Gains InstanceDataModule::gainsOf(int stageID, const List<std::uint8_t, std::uint16_t>& drops,
                                                      const List<std::uint8_t, packet::DropPartner>& partners) {
    Gains gains;
    for (const std::uint16_t dropID : drops)
        if (const DropInfo* const drop = getInstanceDropInfo(dropID)) packet::addTo(gains.rewards, drop->reward());
    const Stage* const stage = getInstanceSubItemInfo(stageID);
    for (const auto& [partnerID, templateID] : partners) {
        gains.rewards.push_back({GetGameItemType::Partner, templateID, 1});
        partnerInfoData.addWonPartner(partnerID, templateID, stage ? stage->lv : std::uint16_t{1});
    }
    return gains;
}

const Receives<&InstanceDataModule::receiveInstanceSettlement> receivesSettlement{instanceData};
void InstanceDataModule::receiveInstanceSettlement(const packet::InstanceSettlement& settlement) {
    smallLoading.endLoading();
    alert.withdraw(GameString::error_Relogin);  // it was only late
    player_->reported.reset();
    if (settlement.instanceID) {
        Played& stage = player_->stages[settlement.instanceID];
        stage.stars = std::max<int>(stage.stars, settlement.stars);
    }
    player_->settled(gainsOf(settlement.instanceID, settlement.drops, settlement.partners));
}

const Receives<&InstanceDataModule::receiveTurnOverCard> receivesCard{instanceData};
void InstanceDataModule::receiveTurnOverCard(const packet::TurnOverCard& card) {
    smallLoading.endLoading();
    player_->lotPrize = card.prizeID;
}

const Receives<&InstanceDataModule::receiveOpenInstance> receivesOpenInstance{instanceData};
void InstanceDataModule::receiveOpenInstance(const packet::OpenInstance& opened) {
    const Stage* const stage = getInstanceSubItemInfo(opened.instanceID);
    if (!stage) return;
    if (stage->instanceType == InstanceType::common) playerInfo.setCompleteInstanceID(opened.instanceID);
    if (stage->instanceType == InstanceType::special) playerInfo.setCompleteEliteInstanceID(opened.instanceID);
}

const Receives<&InstanceDataModule::receiveInstanceStarList> receivesStarList{instanceData};
void InstanceDataModule::receiveInstanceStarList(const packet::InstanceStarList& list) {
    for (const auto& [instanceID, starBits, usedTimes, buyTimes] : list.stages)
        player_->stages[instanceID] = {starsOf(starBits), usedTimes, buyTimes};
    if (std::exchange(player_->resets, false)) smallLoading.endLoading();
}

const Receives<&InstanceDataModule::receiveInstanceMopUp> receivesMopUp{instanceData};
void InstanceDataModule::receiveInstanceMopUp(const packet::InstanceMoppedUp& answer) {
    smallLoading.endLoading();
    std::vector<Gains> runs;
    for (const auto& run : answer.runs) runs.push_back(gainsOf(player_->mopUpStage, run.drops, run.partners));
    player_->moppedUp(std::move(runs));
}

const Receives<&InstanceDataModule::receiveYaoQianShuBattle> receivesTree{instanceData};
void InstanceDataModule::receiveYaoQianShuBattle(const packet::YaoQianShuFought& answer) { player_->tree = answer; }

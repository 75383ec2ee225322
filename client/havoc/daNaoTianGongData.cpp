/*
 * Keeps how far the player is in the five games, looks up awards and floors in the tables, and
 * carries requests and answers between the windows and the server. A request with a result stores
 * its callback in player_ first and then sends its packet; the Receives object for the answer
 * leads to a receive method, which calls that callback with plain values. Horses, peaches and
 * gourds share the one callback slot prize, so only one of these requests may be waiting at a
 * time.
 */
#include "client/havoc/daNaoTianGongData.h"

#include <algorithm>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

DaNaoTianGongDataModule daNaoTianGongData;

// The stored count belongs to the present game alone. With game 2 being played and a count of 3,
// asking for 2 gives 3, and asking for 1 gives wholeOf(1).
int DaNaoTianGongDataModule::getCurFinishTime(int guanQia) const {
    return guanQia == player_->state.guanQia ? player_->state.finishTimes : wholeOf(guanQia);
}

// ---- The tables

static packet::Reward rewardOf(const HavocAward& award) { return {award.item_type, award.item_id, award.num}; }

// Places count from 1, so place 1 is element 0; place 0 or one past the end gives an empty list.
// Every game but Stables reads the gourd list, so ask here for these two only.
std::vector<packet::Reward> DaNaoTianGongDataModule::awardAt(int guanQia, int place) const {
    const std::vector<HavocAward>& awards = guanQia == HavocGame::Stables ? *horseAwards_ : *gourdAwards_;
    if (place < 1 || place > static_cast<int>(awards.size())) return {};
    return {rewardOf(awards[static_cast<std::size_t>(place - 1)])};
}

const SkywarRow* DaNaoTianGongDataModule::getSkywarInfo(int floor) const {
    return lookUp(*floors_, floor, &SkywarRow::id);
}

// Searches by scene_id with the number of the present game, where getSkywarInfo searches by id.
// Without such a row the field is 1.
int DaNaoTianGongDataModule::getDaNaoWarCurScence() const {
    const SkywarRow* const row = lookUp(*floors_, getCurGuanQia(), &SkywarRow::scene_id);
    return row ? row->war_scene : 1;
}

// ---- Requests and answers

const Receives<&DaNaoTianGongDataModule::receiveQueryDNTG_info> receivesState{daNaoTianGongData};
const Receives<&DaNaoTianGongDataModule::receiveDNTG_LingXiaoInfo> receivesBosses{daNaoTianGongData};
// Two packets answer these two requests, and each overwrites only its own part of player_.
void DaNaoTianGongDataModule::sendQueryDNTG_info() {
    clientNet.send(packet::RequestHavoc{});
    clientNet.send(packet::RequestLingXiao{});
}
void DaNaoTianGongDataModule::receiveDNTG_LingXiaoInfo(const packet::LingXiaoState& state) {
    player_->zhanHun = state.zhanHun;
    player_->bosses = state.bosses;
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_YuMa> receivesHorse{daNaoTianGongData};
// The callback has to be in place before the answer comes, because the receiver calls whatever
// prize holds then.
void DaNaoTianGongDataModule::sendDNTG_YuMa(Prize answered) {
    player_->prize = std::move(answered);
    clientNet.send(packet::ReleaseHorse{});
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_KaiShiTouTao> receivesBeginning{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_KaiShiTouTao() { clientNet.send(packet::BeginPeaches{}); }
const Receives<&DaNaoTianGongDataModule::receiveDNTG_PanTao> receivesPeach{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_PanTao(Prize answered) {
    player_->prize = std::move(answered);
    clientNet.send(packet::PickPeach{});
}
const Receives<&DaNaoTianGongDataModule::receiveDNTG_JieShuTouTao> receivesPeachesEnd{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_JieShuTouTao(std::function<void()> answered) {
    player_->peachesEnded = std::move(answered);
    clientNet.send(packet::EndPeaches{});
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_KaiShiYaoChi> receivesPool{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_KaiShiYaoChi() { clientNet.send(packet::BeginPool{}); }
void DaNaoTianGongDataModule::sendDNTG_YaoChi(const std::vector<int>& catches,
                                              std::function<void(std::vector<packet::Reward>)> answered) {
    player_->poolEnded = std::move(answered);
    packet::EndPool request;
    // Element i is the catch of kind i + 1. Zeros at the end are dropped, those in between stay:
    // 2, 0, 1, 0 goes out as kinds 1, 2 and 3 with 2, 0 and 1. No catch at all sends an empty
    // list.
    for (std::size_t i = 0; i < catches.size(); ++i)
        request.catches.push_back({static_cast<std::uint8_t>(i + 1), static_cast<std::uint16_t>(catches[i])});
    while (!request.catches.empty() && !request.catches.back().count) request.catches.pop_back();
    clientNet.send(request);
}
const Receives<&DaNaoTianGongDataModule::reveiveDNTG_YaoChi> receivesPoolEnd{daNaoTianGongData};
void DaNaoTianGongDataModule::reveiveDNTG_YaoChi(const packet::PoolEnded& ended) {
    std::vector<packet::Reward> paid;
    // Payment i belongs to row i of poolKinds, and the shorter list sets the end. Amounts of 5, 0,
    // 3 become two rewards, from rows 0 and 2. The callback runs even if nothing was paid.
    for (std::size_t i = 0; i < std::min(ended.paid.size(), poolKinds->size()); ++i)
        if (ended.paid[i].num) paid.push_back({(*poolKinds)[i].item_type, (*poolKinds)[i].item_id, ended.paid[i].num});
    player_->poolEnded(paid);
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_DouShuaiGong> receivesGourd{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_DouShuaiGong(Prize answered) {
    player_->prize = std::move(answered);
    clientNet.send(packet::OpenGourd{});
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_LingXiaoBaoDian> receivesBossFight{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_LingXiaoBaoDian(std::function<void(int, int)> answered) {
    player_->fought = std::move(answered);
    clientNet.send(packet::FightBoss{});
}
// Hands the numbers on without storing them; zhanHun in player_ changes through setLingXiaoZhanHun
// or another answer.
void DaNaoTianGongDataModule::receiveDNTG_LingXiaoBaoDian(const packet::BossFought& fought) {
    player_->fought(fought.beaten, fought.zhanHun);
}

const Receives<&DaNaoTianGongDataModule::receiveDNTG_DuiHuan> receivesExchange{daNaoTianGongData};
void DaNaoTianGongDataModule::sendDNTG_DuiHuan(std::uint16_t partner) { clientNet.send(packet::ExchangeBoss{partner}); }

const Receives<&DaNaoTianGongDataModule::receiveDNTG_Challenge> receivesRefusal{daNaoTianGongData};
// Ends the loading that sendDNTG_Challenge began.
void DaNaoTianGongDataModule::receiveDNTG_Challenge(const packet::FloorNotFought& answer) {
    smallLoading.endLoading();
    if (answer.passed) alert.show(GameString::DNTG_Pass);
}
// The floor travels in one byte, so it must not exceed 255: 256 would arrive as 0.
void DaNaoTianGongDataModule::sendDNTG_Challenge(int floor) {
    clientNet.send(packet::FightFloor{static_cast<std::uint8_t>(floor)});
    smallLoading.startLoading();
}
void DaNaoTianGongDataModule::sendDNTG_Refresh() { clientNet.send(packet::RefreshFloors{}); }

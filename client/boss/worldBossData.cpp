#include "client/boss/worldBossData.h"

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/clock.h"

WorldBossDataModule worldBossData;

bool WorldBossDataModule::isInFight() const { return player_->boss && clock::now() < player_->boss->endTime; }

void WorldBossDataModule::sendWBInfo() {
    // What is known is of a visit that is over.
    if (!isInFight()) {
        player_->boss.reset();
        player_->killer.reset();
        player_->self = {};
    }
    clientNet.send(packet::RequestWB{});
}

const Receives<&WorldBossDataModule::receiveWBInfo> receivesInfo{worldBossData};
void WorldBossDataModule::receiveWBInfo(const packet::WBInfo& info) {
    const std::int64_t endTime = player_->boss ? player_->boss->endTime : 0;
    player_->boss = {info, clock::now() + info.untilStart, endTime};
}

void WorldBossDataModule::sendEnterWB() { clientNet.send(packet::EnterWB{}); }

const Receives<&WorldBossDataModule::receiveEnterWB> receivesEntry{worldBossData};
void WorldBossDataModule::receiveEnterWB(const packet::WBEntered& entered) {
    player_->self = entered;
    player_->killer.reset();
    if (player_->boss) player_->boss->endTime = clock::now() + entered.timeLeft;
}

void WorldBossDataModule::sendKillWB() {
    clientNet.send(packet::KillWB{});
    smallLoading.startLoading();
}
void WorldBossDataModule::sendRevive() {
    clientNet.send(packet::ReviveWB{});
    smallLoading.startLoading();
}

const Receives<&WorldBossDataModule::receiveKillWB> receivesBlow{worldBossData};
void WorldBossDataModule::receiveKillWB(const packet::WBStruck& struck) {
    smallLoading.endLoading();
    player_->self.rank = struck.rank;
    player_->self.totalHurt += struck.hurt;
    ++player_->self.attackTimes;
    player_->lastHurt = struck.hurt;
    if (player_->boss) player_->boss->remainHP = struck.remainHP;
}

const Receives<&WorldBossDataModule::receiveBroadcastHurt> receivesOthers{worldBossData};
void WorldBossDataModule::receiveBroadcastHurt(const packet::BroadcastHurt& hurt) {
    if (player_->boss) player_->boss->remainHP = hurt.remainHP;
    if (otherStruck) otherStruck(hurt);
}

void WorldBossDataModule::sendWBGuWu(packet::WBGuWu::Kind kind) {
    clientNet.send(packet::WBGuWu{kind});
    smallLoading.startLoading();
}

const Receives<&WorldBossDataModule::receiveWBGuWu> receivesGuWu{worldBossData};
void WorldBossDataModule::receiveWBGuWu(const packet::WBGuWuAnswer& answer) {
    smallLoading.endLoading();
    const bool worked = answer.guWuVale != player_->self.guWuVale;
    player_->self.guWuVale = answer.guWuVale;
    alert.show(worked ? GameString::WorldBossGuWu1 : GameString::WorldBossGuWu2);
}

const Receives<&WorldBossDataModule::receiveEndWB> receivesEnd{worldBossData};
void WorldBossDataModule::receiveEndWB(const packet::EndWB& end) {
    smallLoading.endLoading();
    player_->killer = end.killer;
    if (player_->boss) player_->boss->endTime = 0;
}

const Receives<&WorldBossDataModule::receiveHurtRank> receivesRanks{worldBossData};
void WorldBossDataModule::sendHurtRank() { clientNet.send(packet::RequestHurtRank{}); }

#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/boss.h"

// The world's boss, as the player has heard of him. Times are the device's own.
struct WorldBossDataModule {
    struct Boss : packet::WBInfo {
        std::int64_t startTime = 0;
        std::int64_t endTime = 0;  // of the fight that the player has entered
    };
    const std::optional<Boss>& getWBInfo() const { return player_->boss; }
    const packet::WBEntered& getWBSelfInfo() const { return player_->self; }
    bool isInFight() const;  // he has entered, and time isn't up
    std::uint32_t lastHurt() const { return player_->lastHurt; }
    const std::optional<std::string>& killer() const { return player_->killer; }  // once the boss has gone
    const std::vector<packet::HurtRank::Row>& getHurtRanks() const { return player_->ranks; }

    void sendWBInfo();
    void sendEnterWB();
    void sendKillWB();
    void sendRevive();
    void sendWBGuWu(packet::WBGuWu::Kind kind);
    void sendHurtRank();
    // Hears of others' blows, as long as somebody shows them.
    std::function<void(const packet::BroadcastHurt&)> otherStruck;

    void receiveWBInfo(const packet::WBInfo& info);
    void receiveEnterWB(const packet::WBEntered& entered);
    void receiveKillWB(const packet::WBStruck& struck);
    void receiveBroadcastHurt(const packet::BroadcastHurt& hurt);
    void receiveWBGuWu(const packet::WBGuWuAnswer& answer);
    void receiveEndWB(const packet::EndWB& end);
    void receiveHurtRank(const packet::HurtRank& ranks) { player_->ranks = ranks.rows; }

private:
    struct OfPlayer {
        std::optional<Boss> boss;
        packet::WBEntered self;
        std::uint32_t lastHurt = 0;
        std::optional<std::string> killer;
        std::vector<packet::HurtRank::Row> ranks;
    };
    PerLogin<OfPlayer> player_;
};
extern WorldBossDataModule worldBossData;

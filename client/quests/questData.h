#pragma once
#include <map>
#include <optional>

#include "client/lib/perLogin.h"
#include "model/packets/quests.h"

// The tasks of the day, and the feats of the first days.
struct QuestDataModule {
    int getProgress(int taskID) const;
    std::uint32_t getHuoYue() const { return player_->chests.points; }
    bool isChestClaimed(int chest) const { return player_->chests.claimed >> (chest - 1) & 1; }
    void sendMeiRiRenWuAry();
    void sendMeiRiRenWuLingQu(int chest);

    bool isTargetComplete(int target) const { return player_->targets.complete >> (target - 1) & 1; }
    bool isTargetClaimed(int target) const { return player_->targets.claimed >> (target - 1) & 1; }
    // Of those that only so many players get; nothing until the server has told.
    std::optional<int> getTargetAwardsLeft(int conditionID) const;
    void sendTargetActivityInfo();
    void sendTargetAward(int activityID);

    void receiveMeiRiRenWuAry(const packet::DailyTasks& tasks);
    void receiveMeiRiRenWuLingQu(const packet::DailyChests& chests) { player_->chests = chests; }
    void receiveTargetActivityInfo(const packet::Targets& targets);
    void receiveTargetAward(const packet::TargetClaimed& answer);

private:
    struct OfPlayer {
        std::map<int, int> progress;
        packet::DailyChests chests;
        packet::Targets targets;
        std::map<int, int> awardsLeft;
    };
    PerLogin<OfPlayer> player_;
};
extern QuestDataModule questData;

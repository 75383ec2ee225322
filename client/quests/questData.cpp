/*
 * Keeps what the server last told about daily tasks, chests and targets, and sends the requests
 * for them. The send methods change nothing here; the state moves only when an answer reaches a
 * receive method. Chests and targets count from 1 and are kept as bits, so number 1 is bit 0.
 */
#include "client/quests/questData.h"

#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

QuestDataModule questData;

int QuestDataModule::getProgress(int taskID) const {
    const int* const progress = lookUp(player_->progress, taskID);
    // A task that the server has not mentioned counts as not begun.
    return progress ? *progress : 0;
}

std::optional<int> QuestDataModule::getTargetAwardsLeft(int conditionID) const {
    const int* const left = lookUp(player_->awardsLeft, conditionID);
    // Keeps "not told yet" apart from a real 0, which means that no award is left.
    return left ? std::optional(*left) : std::nullopt;
}

void QuestDataModule::sendMeiRiRenWuAry() { clientNet.send(packet::QueryDailyTasks{}); }
void QuestDataModule::sendMeiRiRenWuLingQu(int chest) {
    clientNet.send(packet::ClaimDailyChest{static_cast<std::uint8_t>(chest)});
}
void QuestDataModule::sendTargetActivityInfo() { clientNet.send(packet::QueryTargets{}); }
void QuestDataModule::sendTargetAward(int activityID) {
    clientNet.send(packet::ClaimTarget{static_cast<std::uint8_t>(activityID)});
}

const Receives<&QuestDataModule::receiveMeiRiRenWuAry> receivesDailyTasks{questData};
void QuestDataModule::receiveMeiRiRenWuAry(const packet::DailyTasks& tasks) {
    // The list replaces the old one, so a task missing from it falls back to 0.
    player_->progress.clear();
    for (const auto& task : tasks.tasks) player_->progress[task.taskID] = task.progress;
}
const Receives<&QuestDataModule::receiveMeiRiRenWuLingQu> receivesDailyChests{questData};

const Receives<&QuestDataModule::receiveTargetActivityInfo> receivesTargets{questData};
void QuestDataModule::receiveTargetActivityInfo(const packet::Targets& targets) {
    player_->targets = targets;
    // Unlike `targets`, this map is not emptied: a condition missing from the packet keeps its
    // last count.
    for (const auto& target : targets.targets) player_->awardsLeft[target.id] = target.awardsLeft;
}
const Receives<&QuestDataModule::receiveTargetAward> receivesTargetAward{questData};
void QuestDataModule::receiveTargetAward(const packet::TargetClaimed& answer) {
    // A claim's answer carries only the claimed bits and one count, so the `complete` bits stay as
    // they were.
    player_->targets.claimed = answer.claimed;
    player_->awardsLeft[answer.id] = answer.awardsLeft;
}

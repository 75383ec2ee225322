// The chain of main quests, the tasks of each day, and the feats of the first days.
#include "server/quests.h"

#include <algorithm>
#include <limits>
#include <map>
#include <set>

#include "engine/lookUp.h"
#include "model/packets/player.h"
#include "model/packets/quests.h"
#include "model/quests.h"
#include "server/activities.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/times.h"

using namespace packet;

namespace {

// ---- Main quests

struct MainQuest {
    // Progress is kept at or below what the task asks, and the award is due when both are equal.
    std::uint16_t taskID = 1, progress = 0;
    std::map<int, int> deeds;  // how often the player has met each condition
    std::set<int> done;        // saved games from before know only that he has
};

// Zero stands for deeds that no main quest asks for, such as advancing or climbing; countForQuest
// drops them.
int conditionOf(Deed deed) {
    using namespace TaskConditionType;
    switch (deed) {
        case Deed::wonStage:
            return TCT_CompleteInstance;
        case Deed::wonEliteStage:
            return TCT_CompleteEliteInstance;
        case Deed::moppedUp:
            return TCT_MopUpInstance;
        case Deed::strengthened:
            return TCT_ItemStrengthen;
        case Deed::composedGem:
            return TCT_HeChengBaoShi;
        case Deed::sacrificed:
            return TCT_XianJi;
        case Deed::challenged:
            return TCT_Challenge;
        case Deed::snatched:
            return TCT_Snatch;
        case Deed::cultivated:
            return TCT_XiuXian;
        case Deed::robbed:
            return TCT_DaJie;
        default:
            return 0;
    }
}

// What was done before its turn came counts, too: who has used up the arena's challenges of the day isn't kept waiting.
int progressOf(Account& account, const MainTask& task) {
    const UserInfo& info = account.of<Player>().info;
    // Stages are a matter of yes or no, 1 or 0, read from the player's record and not from the
    // counted deeds. A stage with a higher id than the one asked for fulfils the task, too.
    if (task.condition == TaskConditionType::TCT_CompleteInstance) return info.completeInstanceID >= task.value;
    if (task.condition == TaskConditionType::TCT_CompleteEliteInstance)
        return info.completeEliteInstanceID >= task.value;
    const MainQuest& quest = account.of<MainQuest>();
    const int* const times = engine::lookUp(quest.deeds, task.condition);
    // The three may tell of the same deeds, so the greatest counts and not their sum: progress 2,
    // 5 deeds and a mark in done give 5.
    return std::max({int{quest.progress}, times ? *times : 0, int{quest.done.contains(task.condition)}});
}

// Works out the progress anew before sending it, cut to what the task asks: 5 deeds for a task of
// 3 are told as 3. claimQuest compares for equality and relies on that cut. Past the last task
// there is no row, and the stored values go out as they are.
void tellQuest(Account& account) {
    MainQuest& quest = account.of<MainQuest>();
    const MainTask* const task = getMainTask(quest.taskID);
    if (task) quest.progress = static_cast<std::uint16_t>(std::min(progressOf(account, *task), int{task->number}));
    account.send(PlayerZhuXian{quest.taskID, quest.progress});
}
const AtLogin tellsQuest{tellQuest};

void countForQuest(Account& account, Deed deed, int times) {
    const int condition = conditionOf(deed);
    if (!condition) return;
    MainQuest& quest = account.of<MainQuest>();
    const MainTask* const task = getMainTask(quest.taskID);
    const bool isAsked = task && task->condition == condition;
    // Counted even when the present task asks for something else, so that a later one finds it.
    int& deeds = quest.deeds[condition];
    // No task asks for more than its progress can tell.
    constexpr int most = std::numeric_limits<decltype(quest.progress)>::max();
    // Progress may be ahead of the deeds, as in a save that has no count of them: with progress 4
    // and no deeds, one more makes 5, not 1. Limiting before adding keeps the sum from growing
    // without end over many calls.
    deeds = std::min(std::max(deeds, isAsked ? int{quest.progress} : 0), most) + times;
    // For stages this reads the player's record, so the caller has to enter the win there before
    // he counts it.
    if (isAsked) tellQuest(account);
}

void claimQuest(Account& account, const ClaimZhuXianAward&) {
    MainQuest& quest = account.of<MainQuest>();
    const MainTask* const task = getMainTask(quest.taskID);
    if (task && quest.progress == task->number) {
        // The quest moves on before the award is granted, so whatever the award sets off finds the
        // next task already. Progress has to go back to 0, since progressOf would otherwise carry
        // it over into that task.
        ++quest.taskID;
        quest.progress = 0;
        grant(account, task->awardAry, "主线奖励");
    }
    // Sent after a refusal as well, so the client sees where the quest really stands. After a
    // claim it may show the next task as already fulfilled by earlier deeds.
    tellQuest(account);
}
const Serves<claimQuest> servesQuest;

// ---- Tasks of a day

struct DailyDeeds {
    int day = 0;
    std::map<int, int> progress;  // by the task's id
    DailyChests chests;
};
DailyDeeds& today(Account& account) {
    DailyDeeds& deeds = account.of<DailyDeeds>();
    // The first look on another day replaces the whole struct, so progress, points and claimed
    // chests start over together. Code that went to the part directly instead of through here
    // could still see yesterday's.
    if (deeds.day != gameDay()) deeds = {.day = gameDay()};
    return deeds;
}

// Normal stages, elite stages and mopping up all feed one task. Zero is for deeds without a daily
// task, such as composing gems.
int kindOf(Deed deed) {
    switch (deed) {  // target_type in the tasks' table
        case Deed::wonStage:
        case Deed::wonEliteStage:
        case Deed::moppedUp:
            return 1;
        case Deed::strengthened:
            return 2;
        case Deed::advanced:
            return 3;
        case Deed::sacrificed:
            return 4;
        case Deed::recruited:
            return 5;
        case Deed::cultivated:
            return 6;
        case Deed::climbed:
            return 7;
        case Deed::meditated:
            return 8;
        case Deed::challenged:
            return 9;
        case Deed::wonRaceTrial:
            return 10;
        case Deed::wonTrial:
            return 11;
        default:
            return 0;
    }
}

void countForDay(Account& account, Deed deed, int times) {
    const auto task = getMeiRiRenWuAry().find(kindOf(deed));
    if (task == getMeiRiRenWuAry().end()) return;
    DailyDeeds& deeds = today(account);
    int& progress = deeds.progress[task->second.id];
    // Only what is still missing counts, and only that earns points. With a target of 5, progress
    // 4 and 3 more deeds, 1 is added, and huoyue is credited once. A finished task gives nothing
    // and sends nothing.
    const int more = std::min(times, task->second.target_mum - progress);
    if (more <= 0) return;
    progress += more;
    deeds.chests.points += static_cast<std::uint32_t>(more * task->second.huoyue);
    account.send(deeds.chests);
}

void tellTasks(Account& account, const QueryDailyTasks&) {
    DailyTasks answer;
    // Tasks without an entry for today are left out of the answer. Id and progress travel in one
    // byte each, which bounds what the table may ask for.
    for (const auto& [id, progress] : today(account).progress)
        answer.tasks.push_back({static_cast<std::uint8_t>(id), static_cast<std::uint8_t>(progress)});
    account.send(answer);
}
const Serves<tellTasks> servesDailyTasks;

void tellChests(Account& account) { account.send(today(account).chests); }
const AtLogin tellsChests{tellChests};
// At midnight the call to today clears the old day, and the message shows that to those who are
// playing.
const AtNewDay beginsDay{tellChests};

void claimDailyChest(Account& account, const ClaimDailyChest& request) {
    DailyChests& chests = today(account).chests;
    for (const DailyChest& chest : getMeiRiRenWuJiangLiAry()) {
        // Each chest has its bit in claimed, counted from id 1: chest 3 has bit 4. A chest is
        // passed over if it isn't the one requested, if the points fall short or if its bit is
        // set.
        const int bit = 1 << (chest.id - 1);
        if (chest.id != request.chest || chests.points < chest.huoyue || chests.claimed & bit) continue;
        chests.claimed |= static_cast<std::uint8_t>(bit);
        givePoint(account, PlayerPoint::PT_DaoHun, chest.daohun);
    }
    // Goes out whether or not a chest was opened, with the claimed bits as they now stand.
    account.send(chests);
}
const Serves<claimDailyChest> servesDailyChests;

// ---- Feats of the first days

struct ClaimedTargets {
    // One bit for each target, by its index in the table of conditions and not by its id.
    std::uint8_t claimed = 0;
};
struct TargetAwards {  // of the whole server
    // By the condition's id, how many players have claimed the award. All accounts draw on this
    // one tally.
    std::map<int, int> given;
};

std::uint8_t leftOf(const TargetCondition& condition) {
    return static_cast<std::uint8_t>(condition.number - GameServer::running().of<TargetAwards>().given[condition.id]);
}

void tellTargets(Account& account, const QueryTargets&) {
    Targets answer{.claimed = account.of<ClaimedTargets>().claimed};
    for (std::size_t index = 0; index < getTargetConditionAry().size(); ++index) {
        // Whether a target is reached isn't stored but follows from the level at each query; only
        // claims are remembered.
        const TargetCondition& condition = getTargetConditionAry()[index];
        if (account.of<Player>().info.playerLv >= condition.value)
            answer.complete |= static_cast<std::uint8_t>(1 << index);
        answer.targets.push_back({condition.id, leftOf(condition)});
    }
    account.send(answer);
}
const Serves<tellTargets> servesTargets;

void claimTarget(Account& account, const ClaimTarget& request) {
    // The subtraction is unsigned: an id just below the first target becomes the largest size_t,
    // so the one comparison below refuses ids on both sides of the range.
    const std::size_t index = std::size_t{request.activityID} - ActivityID::AID_TargetLevel;
    // The same index goes into conditions and awards, so the shorter table sets the bound.
    if (index >= std::min(getTargetConditionAry().size(), getTargetAward().size())) return;
    const TargetCondition& condition = getTargetConditionAry()[index];
    std::uint8_t& claimed = account.of<ClaimedTargets>().claimed;
    // A condition whose number is 0 has no limit, so what is left matters only for the others. The
    // claimed bit keeps a player from taking the same award twice.
    if (activityRuns(request.activityID) && !(claimed >> index & 1) && (!condition.number || leftOf(condition)) &&
        account.of<Player>().info.playerLv >= condition.value) {
        // Bit and tally are set before the award is granted, so anything that the grant sets off
        // already finds it claimed.
        claimed |= static_cast<std::uint8_t>(1 << index);
        ++GameServer::running().of<TargetAwards>().given[condition.id];
        grant(account, {getTargetAward()[index]}, "目标奖励");
    }
    account.send(TargetClaimed{condition.id, claimed, leftOf(condition)});
}
const Serves<claimTarget> servesTargetAward;

}  // namespace

// The two counts are independent: each ignores the deeds it has no use for, and one deed can
// advance both.
void count(Account& account, Deed deed, int times) {
    countForQuest(account, deed, times);
    countForDay(account, deed, times);
}

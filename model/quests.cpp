/*
 * Turns the tables of main quests, daily tasks and first-day feats into the containers that the
 * getters at the end hand out by reference. Main quests are joined with their awards from a second
 * table.
 */
#include "model/quests.h"

#include "engine/gameTable.h"
#include "engine/lookUp.h"

namespace {

struct TaskAwardRow {
    std::uint16_t taskID = 0;
    std::uint8_t awardType = 0;
    std::uint16_t typeValue = 0;
    std::uint32_t awardNumber = 0;
};
struct TargetAwardRow {
    std::uint8_t type = 0;
    std::uint16_t itemID = 0;
    std::uint32_t number = 0;
};

// The tasks must be there before the awards are read, as an award whose task isn't found is
// dropped. The awards of one task keep their order in the table.
const engine::FromTables<std::map<int, MainTask>> mainTasks{+[] {
    std::map<int, MainTask> tasks;
    for (MainTask& task : engine::readTable<MainTask>("xml/maintask.xml")) tasks[task.id] = std::move(task);
    for (const TaskAwardRow& row : engine::readTable<TaskAwardRow>("xml/taskaward.xml"))
        if (MainTask* const task = engine::lookUp(tasks, row.taskID))
            task->awardAry.push_back({row.awardType, row.typeValue, row.awardNumber});
    return tasks;
}};

const engine::FromTables<std::map<int, DailyTask>> dailyTasks{+[] {
    std::map<int, DailyTask> tasks;
    // The key is target_type, not id, so of two rows with the same target_type the later one
    // stays.
    for (DailyTask& task : engine::readTable<DailyTask>("xml/daily.xml")) tasks[task.target_type] = std::move(task);
    return tasks;
}};
const engine::GameList<DailyChest> dailyChests{"xml/dailyaward.xml"};

const engine::GameList<TargetCondition> targets{"xml/targetcondition.xml"};
// These rows carry no id of their condition. Position alone links them to `targets`, so neither
// list may be sorted or filtered by itself.
const engine::FromTables<std::vector<packet::Reward>> targetAwards{+[] {
    std::vector<packet::Reward> awards;
    for (const TargetAwardRow& row : engine::readTable<TargetAwardRow>("xml/targetaward.xml"))
        awards.push_back({row.type, row.itemID, row.number});
    return awards;
}};

}  // namespace

const MainTask* getMainTask(int id) { return engine::lookUp(*mainTasks, id); }
const std::map<int, DailyTask>& getMeiRiRenWuAry() { return *dailyTasks; }
const std::vector<DailyChest>& getMeiRiRenWuJiangLiAry() { return *dailyChests; }
const std::vector<TargetCondition>& getTargetConditionAry() { return *targets; }
const std::vector<packet::Reward>& getTargetAward() { return *targetAwards; }

#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/columnName.h"
#include "model/packets/reward.h"

// The chain of main quests: one is current at a time.
struct MainTask {
    std::uint16_t id = 0;         // from 1, without gaps
    std::uint8_t condition = 0;   // TaskConditionType
    std::uint16_t value = 0;      // for those of the campaign, the stage
    std::uint16_t number = 0;     // how often
    std::string des, target_des;  // the story, and what to do
    std::vector<packet::Reward> awardAry;

    static constexpr engine::ColumnName columnNames[] = {{"condition", "taskcondition"}, {"value", "taskvalue"}};
};
// nullptr after the last one.
const MainTask* getMainTask(int id);

// What may be done each day, and how lively it makes him.
struct DailyTask {
    std::uint8_t id = 0;
    std::string explain;
    std::uint8_t huoyue = 0;  // for each time
    std::uint8_t target_type = 0;
    std::uint8_t target_mum = 0;  // how often
    std::uint8_t skip = 0;        // where it is done: see client/quests/meiRiRenWuWindow

    static constexpr engine::ColumnName columnNames[] = {{"explain", "des"}, {"skip", "tiaozhuan"}};
};
const std::map<int, DailyTask>& getMeiRiRenWuAry();  // by target_type
// Its three chests.
struct DailyChest {
    std::uint8_t id = 0;
    std::uint16_t huoyue = 0;  // from so many points on
    std::uint32_t daohun = 0;
};
const std::vector<DailyChest>& getMeiRiRenWuJiangLiAry();

// Feats of the first days. The packets name them by the condition's id.
struct TargetCondition {
    std::uint8_t id = 0;
    std::uint16_t value = 0;  // the level
    std::uint8_t number = 0;  // how many players get the award; 0 for all
    std::string des;
};
const std::vector<TargetCondition>& getTargetConditionAry();
const std::vector<packet::Reward>& getTargetAward();  // in the same order

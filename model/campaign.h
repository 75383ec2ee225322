#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/gameTable.h"
#include "model/battle/record.h"
#include "model/packets/reward.h"

// The campaign as its tables tell it, for client and server. The map's chapters (scenes) have one to three parts
// (children); a way of stages leads through each. Elite and activity stages belong to no part.

// instancebattleinfo.xml, as a fight sees it: "<0,311><4,312>", or the name of a fight of the story.
struct Wave {
    std::string fighters;  // empty: there is no such wave
    bool isStory() const { return !fighters.empty() && fighters.find('<') == std::string::npos; }
};
template <>
struct engine::tableCode::Cell<Wave> {
    static constexpr bool isColumn = true;
    static const char* parse(std::string_view text, void* member);
};

// instancebattleinfo.xml: a stage at one difficulty.
struct Difficulty {
    std::uint16_t instanceID = 0;
    std::uint8_t difficulty = 0;
    std::uint32_t daohun = 0, warMoney = 0;
    Wave war1_info, war2_info, war3_info;

    static constexpr engine::ColumnName columnNames[] = {{"warMoney", "war_money"}};
    // Up to the last that there is. Who plays the stage anew is spared as many at the end as are stories.
    std::vector<Wave> waves(bool again = false) const;
};

// instancedropinfo.xml: what may be won. Packets name these rows.
struct DropInfo {
    std::uint16_t id = 0;
    std::uint8_t instanceType = 0;  // 7: of a trial
    std::uint8_t itemType = 0;      // GetGameItemType
    std::uint16_t itemID = 0;
    std::uint32_t number = 0;
    std::uint16_t instanceID = 0;  // the stage; 0 for none
    std::uint16_t gailv = 0;       // chance in percent

    packet::Reward reward() const { return {itemType, itemID, number}; }
};

// instance.xml
struct StageRow {
    std::uint16_t instanceID = 0;   // common stages count from 1, elite ones from 1001, those of activities from 2001
    std::uint8_t instanceNum = 0;   // its place in its part of the chapter, from 1
    std::string instanceName;       // of the stage
    std::string sceneName;          // of the part
    std::uint8_t instanceType = 0;  // InstanceType
    std::uint8_t sceneID = 0;       // the chapter
    std::uint8_t childId = 0;       // the part, from 1
    std::uint8_t warScene = 0;      // battleMap_N
    std::uint8_t openCondition = 0;
    std::uint16_t openValue = 0;
    std::uint16_t tiLi = 0;   // stamina for a fight
    std::uint16_t times = 0;  // fights a day
    std::uint16_t lv = 0;     // of partners who are won here
    std::uint16_t star = 0;   // stars of the whole chapter; its first row tells
    bool isBoss = false;

    static constexpr engine::ColumnName columnNames[] = {
        {"instanceID", "id"},        {"instanceNum", "number"}, {"instanceName", "name"},
        {"sceneName", "scene_name"}, {"instanceType", "type"},  {"sceneID", "scene_id"},
        {"childId", "child_id"},     {"warScene", "war_scene"}, {"openCondition", "open_conditions"},
        {"openValue", "value"},      {"isBoss", "is_boss"}};
};
namespace OpenCondition {
enum Value : std::uint8_t { none = 0, playerLevel = 1, completedStage = 2 };
}

struct Stage : StageRow {
    std::vector<Difficulty> difficulties;  // the easiest first; each can bring a star
    std::vector<const DropInfo*> dropTable;
    std::map<int, std::vector<BattleTalk>> screenTalks;  // what is said before a wave, from 1

    const Difficulty* difficulty(int number) const;  // 1 to 3
};

// instancechest.xml: opens for so many stars of a part.
struct StarChest {
    int starNum = 0;
    std::vector<packet::Reward> prizes;  // four at most
};
struct SubChapter {
    std::vector<const Stage*> stages;
    std::vector<StarChest> chests;  // up to three

    const std::string& name() const { return stages.front()->sceneName; }
    const Stage& first() const { return *stages.front(); }
    const Stage& last() const { return *stages.back(); }
};
struct Chapter {
    std::uint8_t sceneID = 0;
    std::string sceneName;
    std::uint8_t warScene = 0;
    std::uint16_t maxStarCount = 0;
    std::vector<SubChapter> parts;

    const SubChapter* part(int childId) const;  // from 1
};

struct Campaign {
    std::map<std::uint16_t, Stage> stages;
    std::map<std::uint8_t, Chapter> chapters;
    std::map<std::uint16_t, DropInfo> drops;
};
Campaign readCampaign();
inline const engine::FromTables<Campaign> campaign{readCampaign};

// Whether a player who has come so far may enter a stage: the next one of its kind is as far as he gets.
struct CampaignProgress {
    int level = 0;
    std::uint16_t completed = 0, completedElite = 0;
};
bool mayEnter(const CampaignProgress& progress, std::uint16_t stageID);
// The exp of a won stage. Those of activities bring none.
constexpr std::uint32_t stageExp(int playerLv) { return static_cast<std::uint32_t>(playerLv) * 10; }
// Stages can be mopped up from this level of the player on, so many times at once.
inline constexpr int mopUpLevel = 30, mostMopUps = 10;
// One whose fights of the day are used up begins them anew for a flag, or for ingots: more with each reset of the day.
inline constexpr std::uint16_t resetFlag = 447;
constexpr std::uint32_t resetPrice(int boughtToday) { return static_cast<std::uint32_t>(boughtToday + 1) * 10 + 10; }

// yaoqianshu.xml: copper that the money tree gives for so much damage.
struct YaoQianShuInfo {
    std::uint16_t id = 0;
    std::uint32_t shanghai = 0, jiangli = 0;
};

// How many difficulties the packets' bits name.
int starsOf(std::uint8_t starBits);

/*
 * Builds the campaign from its tables and answers what a player may enter. The stages are read
 * first; difficulties, drops and talks are then hung onto them, and rows that match no stage are
 * left out there. Chapters are derived from the common stages and point to them instead of holding
 * copies, and chests are put into the chapters' parts last.
 */
#include "model/campaign.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>

#include "engine/error.h"
#include "model/battle/fighters.h"
#include "model/battle/storyBattle.h"
#include "model/enumerations.h"

using engine::complain;

namespace {

// juqing.xml
struct TalkRow {
    std::uint16_t instance = 0;
    std::uint8_t war = 0;
    std::string dialog;
    std::uint8_t weizhi = 0;
    std::uint16_t image = 0;
    std::string music;
    std::uint8_t seconds = 10;

    static constexpr engine::ColumnName columnNames[] = {
        {"dialog", "dalog"}, {"music", "yinxiao"}, {"seconds", "shijian"}};
};

// One thing that lies in a chest.
struct ChestPrizeRow {
    std::uint16_t id = 0;
    std::uint8_t scene_id = 0, child_id = 0, chest_type = 0;
    std::uint16_t star_num = 0;
    std::uint8_t item_type = 0;
    std::uint16_t item_id = 0;
    std::uint32_t num = 0;
};

void readDifficulties(Campaign& all) {
    // The order of the rows gives a difficulty its number: the first row of a stage is 1, whatever
    // its own difficulty field says.
    for (Difficulty& row : engine::readTable<Difficulty>("xml/instancebattleinfo.xml"))
        if (const auto stage = all.stages.find(row.instanceID); stage != all.stages.end())
            stage->second.difficulties.push_back(std::move(row));
}

void readDrops(Campaign& all) {
    for (const DropInfo& row : engine::readTable<DropInfo>("xml/instancedropinfo.xml")) {
        // A map's entries don't move when others are added, so stages can keep pointers to them.
        const DropInfo& drop = all.drops[row.id] = row;
        const auto stage = all.stages.find(drop.instanceID);
        // Trials and activities have numbers of their own, which some stages have too.
        if (drop.itemID && stage != all.stages.end() && stage->second.instanceType == drop.instanceType)
            stage->second.dropTable.push_back(&drop);
    }
}

void readTalks(Campaign& all) {
    for (TalkRow& row : engine::readTable<TalkRow>("xml/juqing.xml"))
        if (const auto stage = all.stages.find(row.instance); stage != all.stages.end())
            stage->second.screenTalks[row.war].push_back(
                {std::move(row.dialog), row.weizhi, row.image, std::move(row.music), row.seconds});
}

void makeChapters(Campaign& all) {
    for (const auto& [id, stage] : all.stages) {
        if (stage.instanceType != InstanceType::common) continue;
        const auto [place, isNew] = all.chapters.try_emplace(stage.sceneID);
        Chapter& chapter = place->second;
        if (isNew) {
            chapter.sceneID = stage.sceneID;
            chapter.sceneName = stage.sceneName;
            chapter.warScene = stage.warScene;
            chapter.maxStarCount = stage.star;
        }
        // Stages come by rising id, and a change of childId begins a part. Parts are later found
        // by position, so childId has to run 1, 2, 3 in that order; 1, 2, 1 would make three
        // parts.
        if (chapter.parts.empty() || chapter.parts.back().first().childId != stage.childId)
            chapter.parts.emplace_back();
        chapter.parts.back().stages.push_back(&stage);
    }
}

void readChests(Campaign& all) {
    constexpr std::size_t places = 4, kinds = 3;
    for (const ChestPrizeRow& row : engine::readTable<ChestPrizeRow>("xml/instancechest.xml")) {
        const auto chapter = all.chapters.find(row.scene_id);
        // part() refuses a child_id of 0 too, which keeps the index below in range.
        const bool known = chapter != all.chapters.end() && chapter->second.part(row.child_id) && row.chest_type >= 1 &&
                           row.chest_type <= kinds;
        if (!known) continue;
        auto& chests = chapter->second.parts[row.child_id - 1u].chests;
        // Grows but never shrinks, so chests may come in any order: if 3 comes first, 1 and 2
        // stand empty until their rows arrive.
        chests.resize(std::max<std::size_t>(chests.size(), row.chest_type));
        StarChest& chest = chests[row.chest_type - 1u];
        chest.starNum = row.star_num;
        if (chest.prizes.size() < places)
            chest.prizes.push_back({row.item_type, row.item_id, row.num});
        else
            complain(fmt::format("xml/instancechest.xml: no room for row {}, a chest holds {} prizes", row.id, places));
    }
}

}  // namespace

const char* engine::tableCode::Cell<Wave>::parse(std::string_view text, void* member) {
    Wave& wave = *static_cast<Wave*>(member);
    wave.fighters = text;
    if (wave.isStory()) {
        // Reads the whole fight just to learn whether it can be read; the record is thrown away.
        if (createBattData(text)) return nullptr;
        // An empty wave counts as none, so waves() can drop it from the end.
        wave.fighters.clear();
        return "is neither a wave of monsters nor a fight of the story";
    }
    if (!monsterFighters(text).empty()) return nullptr;
    wave.fighters.clear();
    return "brings nobody";
}

std::vector<Wave> Difficulty::waves(bool again) const {
    std::vector<Wave> found{war1_info, war2_info, war3_info};
    while (found.size() > 1 && found.back().fighters.empty()) found.pop_back();
    // Three waves with one story leave two; three stories still leave one wave.
    const auto stories = again ? std::ranges::count_if(found, &Wave::isStory) : 0;
    const auto left = std::max<std::ptrdiff_t>(1, std::ssize(found) - stories);
    if (std::ssize(found) > left) found.resize(static_cast<std::size_t>(left));
    return found;
}

const Difficulty* Stage::difficulty(int number) const {
    // 0 wraps round to the largest index, so the one comparison refuses it along with numbers too
    // high.
    const auto index = static_cast<std::size_t>(number - 1);
    return index < difficulties.size() ? &difficulties[index] : nullptr;
}

const SubChapter* Chapter::part(int childId) const {
    const auto index = static_cast<std::size_t>(childId - 1);
    return index < parts.size() ? &parts[index] : nullptr;
}

Campaign readCampaign() {
    Campaign all;
    for (StageRow& row : engine::readTable<StageRow>("xml/instance.xml")) {
        const std::uint16_t id = row.instanceID;
        all.stages[id] = {std::move(row), {}, {}, {}};
    }
    // These look up stages, and the chests need the chapters, so the order matters. Parts point
    // into the stages, so none may be removed afterwards.
    readDifficulties(all);
    readDrops(all);
    readTalks(all);
    makeChapters(all);
    readChests(all);
    // Moving a map keeps its entries and the pointers to them; a copy of the Campaign would still
    // point into the old one.
    return all;
}

bool mayEnter(const CampaignProgress& progress, std::uint16_t stageID) {
    const Stage* const found = engine::lookUp(campaign->stages, stageID);
    if (!found) return false;
    const Stage& stage = *found;
    constexpr std::uint16_t firstElite = 1001;
    if (stage.instanceType == InstanceType::common && stageID > progress.completed + 1) return false;
    // With no elite stage completed, 1001 is open; after 1004, stages up to 1005 are.
    if (stage.instanceType == InstanceType::special && stageID > std::max<int>(firstElite, progress.completedElite + 1))
        return false;
    // Activity stages are held back by this condition alone. For elite stages completedStage still
    // looks at the common ones.
    switch (stage.openCondition) {
        case OpenCondition::playerLevel:
            return progress.level >= stage.openValue;
        case OpenCondition::completedStage:
            return progress.completed >= stage.openValue;
        default:
            return true;
    }
}

// One bit stands for each difficulty: 5 is binary 101, so two stars. Higher bits are ignored, and
// 13 gives two as well.
int starsOf(std::uint8_t starBits) { return std::popcount(static_cast<std::uint8_t>(starBits & 7)); }

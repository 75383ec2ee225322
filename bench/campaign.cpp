/*
 * Plays fights of random teams against the campaign's stages and reports whether the share of wins
 * is as intended. Each row of the table describes the team expected at a chapter; Teams draws
 * partners of that strength, equips them and sends them through the waves of a stage. The first
 * difficulty is judged chapter by chapter, while the harder ones are collected over the chapters
 * and judged at the end. Line-up, equipment and fights of a Teams draw from one random sequence,
 * so the order of its calls affects the results.
 */
#include "model/campaign.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "bench/measure.h"
#include "engine/table.h"
#include "model/battle/fighters.h"
#include "model/tables/itemTables.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/partnerStrength.h"

namespace {

// Who is expected at the end of a chapter, at its first difficulty.
struct Expected {
    // At most six partners, since any() has only six kinds to place.
    int chapter, partners, level;
    int advances = 0;
    int quality = 0;  // of their equipment, 0 for none
    // If set, the pieces of a partner share the tzid of a weapon drawn for him; otherwise each
    // slot is drawn without regard to it.
    bool suits = false;
    int strengthening = 0;
    int gems = 0;       // their grade: four in each piece, which stand for reforging, affinity and bonds, too
    int treasures = 0;  // their strengthening, once they have any; the team is of silver then
};
constexpr Expected expected[] = {
    {5, 4, 7},
    {6, 5, 8},
    {7, 5, 12},
    {8, 6, 15},
    {9, 6, 18},
    {10, 6, 26, 1, PartnerQuality::iron, false, 8},
    {11, 6, 29, 1, PartnerQuality::copper, false, 8},
    {12, 6, 32, 1, PartnerQuality::copper, true, 8},
    {13, 6, 35, 1, PartnerQuality::copper, true, 8},
    {14, 6, 34, 2, PartnerQuality::copper, true, 30, 2, 3},
    {15, 6, 37, 2, PartnerQuality::copper, true, 24, 4, 5},
    {16, 6, 40, 3, PartnerQuality::copper, true, 24, 4, 7},
    {17, 6, 46, 3, PartnerQuality::silver, true, 38, 5, 8},
    {18, 6, 50, 3, PartnerQuality::silver, true, 30, 6, 8},
    {19, 6, 56, 3, PartnerQuality::gold, true, 33, 7, 9},
    {20, 6, 60, 3, PartnerQuality::gold, true, 37, 7, 9},
    {21, 6, 64, 3, PartnerQuality::gold, true, 50, 7, 9},
    {22, 6, 68, 3, PartnerQuality::gold, true, 34, 8, 10},
    {23, 6, 74, 3, PartnerQuality::gold, true, 38, 8, 10},
    {24, 6, 80, 4, PartnerQuality::gold, true, 52, 8, 12},
    {25, 6, 86, 4, PartnerQuality::gold, true, 62, 8, 13},
};

class Teams {
public:
    explicit Teams(const Expected& who) : who_(who) {}

    // The story's hero, his healer, and whom the inn sends.
    std::vector<Fight::Fighter> any() {
        constexpr std::uint16_t hero = 28, rabbit = 77;
        std::vector<std::uint16_t> kinds{hero, rabbit};
        const int other = who_.treasures ? PartnerQuality::silver : PartnerQuality::copper;
        // Four more kinds are drawn even if fewer partners fight; the surplus is dropped below.
        // With four partners and no treasures the team is the hero, the rabbit, one silver and one
        // copper.
        for (const int quality : {int{PartnerQuality::silver}, other, int{PartnerQuality::silver}, other})
            kinds.push_back(anybody(quality, kinds));
        std::vector<Fight::Fighter> team;
        for (int place = 1; place <= who_.partners; ++place) team.push_back(fighter(kinds[place - 1u], place));
        return team;
    }
    // How many of a hundred fights are won.
    double victories(const Stage& stage, int difficulty = 1, int fights = 400) {
        int won = 0;
        const auto waves = stage.difficulty(difficulty)->waves();
        for (int i = 0; i < fights; ++i) {
            // A new team for each fight, so that the result doesn't hang on one lucky draw.
            const auto team = any();
            // The same team has to beat the waves one after another, and the first lost wave ends
            // the fight. Story waves count as won.
            won += std::ranges::all_of(waves, [&](const Wave& wave) { return wave.isStory() || beats(team, wave); });
        }
        return 100. * won / fights;
    }

    // At all stages of a chapter that no boss ends.
    double victoriesAlongTheWay(const Chapter& chapter, int difficulty) {
        constexpr int fightsEach = 100;
        double sum = 0;
        int stages = 0;
        for (const SubChapter& part : chapter.parts)
            for (const Stage* const stage : part.stages)
                if (!stage->isBoss) sum += victories(*stage, difficulty, fightsEach), ++stages;
        // Each stage has the same weight. The chapter needs at least one stage without a boss, or
        // this divides 0 by 0.
        return sum / stages;
    }

private:
    std::uint16_t anybody(int quality, const std::vector<std::uint16_t>& present) {
        // Draws until a row fits. A kind of this quality that isn't present yet must exist, or the
        // loop never ends.
        for (;;) {
            const PartnerTemplateRow& row = random_.pick(templates_);
            if (row.quality == quality && row.jinjie == 0 && !std::ranges::count(present, row.fuid)) return row.fuid;
        }
    }
    Fight::Fighter fighter(std::uint16_t kind, int place) {
        const PartnerTemplateRow& info = *findPartnerStep(kind, who_.advances);
        OwnedPartner partner;
        partner.templateID = info.itemID;
        partner.level = static_cast<std::uint16_t>(who_.level);
        const std::uint16_t suit = random_.pick(pieces(EquipmentType::Weapon)).tzid;
        for (std::uint8_t slot = EquipmentType::Weapon; who_.quality && slot <= EquipmentType::TouKui; ++slot) {
            const auto choice = pieces(slot, who_.suits ? suit : 0);
            partner.equipment.push_back(
                {0, random_.pick(choice).itemID, slot, static_cast<std::uint8_t>(who_.strengthening), 0, {}});
            // The chains start at 406, 414, 422 and 430. Grade 8 gives 413, 421, 429 and 437; a
            // higher grade would reach into the next chain.
            for (std::uint16_t first = 406; who_.gems && first <= 430; first += 8)  // of each chain
                partner.equipment.back().gems.push_back(static_cast<std::uint16_t>(first + who_.gems - 1));
        }
        constexpr std::uint16_t mirror = 37, sutra = 41;
        if (who_.treasures)
            for (const auto& [treasure, slot] :
                 {std::pair{mirror, EquipmentType::FaBao}, {sutra, EquipmentType::JingShu}})
                partner.equipment.push_back({0, treasure, slot, static_cast<std::uint8_t>(who_.treasures), 0, {}});
        return partnerFighter({info, strengthOf(account_, partner), 255, 1, {}}, static_cast<std::uint8_t>(place));
    }
    std::vector<ItemTemplateRow> pieces(int slot, int suit = 0) const {
        std::vector<ItemTemplateRow> found;
        std::ranges::copy_if(items_, std::back_inserter(found), [&](const ItemTemplateRow& item) {
            // Teams without equipment still draw a weapon for the suit, so quality 0 looks among
            // pieces of quality 1. A suit of 0 accepts each tzid.
            return item.type == ItemType::Equipment && item.subType == slot && item.pinji <= 20 &&
                   item.quality == std::max(who_.quality, 1) && (!suit || item.tzid == suit);
        });
        return found;
    }
    bool beats(const std::vector<Fight::Fighter>& team, const Wave& wave) {
        std::vector<Fight::Fighter> fighters;
        // A Fighter is a shared pointer, so the fight gets copies: whatever it does to them leaves
        // the team fresh for the next wave.
        for (const auto& fighter : team) fighters.push_back(std::make_shared<BattleMobilerData>(*fighter));
        for (const auto& monster : monsterFighters(wave.fighters)) fighters.push_back(monster);
        return Fight(fighters, random_).toEnd().battleResult == BattleResult::Win;
    }

    // Only a reference: the row must live as long as the Teams.
    const Expected& who_;
    const std::vector<PartnerTemplateRow> templates_ = engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml");
    const std::vector<ItemTemplateRow> items_ = engine::readTable<ItemTemplateRow>("xml/item.xml");
    // The fixed seed lets each chapter start from the same sequence, whatever the others drew.
    engine::Random random_{1};
    Account account_{"somebody"};
};

}  // namespace

// Those who come as a chapter expects it win its last stage about nine times of ten, and the middle one more easily.
// Of its other stages they win three of four at the second difficulty, and every second at the third.
void measureCampaign() {
    struct Harder {
        int difficulty, expected;
        std::vector<double> victories;  // in each chapter
    } harder[] = {{2, 75, {}}, {3, 50, {}}};
    for (const Expected& who : expected) {
        const Chapter& chapter = campaign->chapters.at(who.chapter);
        Teams teams(who);
        const double middle = teams.victories(chapter.parts.front().last()),
                     end = teams.victories(chapter.parts.back().last());
        report(fmt::format("chapter {}: middle and end are won", who.chapter),
               fmt::format("{:.0f}, {:.0f} %", middle, end), "85 to 95 %", middle >= 85 && end >= 85 && end <= 95,
               fmt::format("{} partners of level {}", who.partners, who.level));
        for (auto& [difficulty, goal, victories] : harder)
            victories.push_back(teams.victoriesAlongTheWay(chapter, difficulty));
    }
    for (const auto& [difficulty, goal, victories] : harder) {
        const double mean = std::accumulate(victories.begin(), victories.end(), 0.) / double(victories.size());
        const auto [least, most] = std::ranges::minmax(victories);
        // At the second difficulty the mean must lie between 70 and 80, with no chapter below 45;
        // at the third between 45 and 55, with each chapter from 20 to 80. So a chapter far off is
        // a miss even if the mean is right.
        report(fmt::format("difficulty {} of stages without a boss is won", difficulty), fmt::format("{:.0f} %", mean),
               fmt::format("{} to {} %", goal - 5, goal + 5),
               std::abs(mean - goal) <= 5 && least >= goal - 30 && most <= goal + 30,
               fmt::format("the same; {:.0f} to {:.0f} % in each chapter", least, most));
    }
}

/*
 * Replays the scripted battles by applying their rounds, actions and hits in order, and compares
 * who falls and when with a list for each story. On the way it checks that actors are alive, that
 * skills exist in the table and that nobody is hit after falling. A second test looks at single
 * values of one story: a speech, a newcomer and the damage.
 */
#include "model/battle/storyBattle.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/table.h"
#include "model/enumerations.h"
#include "model/tables/battleTables.h"
#include "model/tables/partnerTables.h"

namespace {

// Plays the story as the screen does. Tells who falls in which round.
std::string fallen(const BattleData& battle) {
    std::map<std::uint16_t, std::uint8_t> classes;
    for (const auto& row : engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml"))
        classes[row.itemID] = row.zhiYe;
    // Skill 0 isn't looked for in the table. It stands for an action without a skill, which must
    // have exactly one target, as checked below.
    std::set<std::uint16_t> skills{0};
    for (const auto& row : engine::readTable<SkillRow>("xml/skill.xml")) skills.insert(row.skillId);

    auto field = battle.mobilesInfoAry;
    std::string text;
    for (std::size_t round = 0; round < battle.battleRoundAry.size(); ++round) {
        for (const BattleRound& action : battle.battleRoundAry[round]) {
            // Newcomers take their places first, since the same action may already have them as
            // actor or target. One who comes to a taken place replaces whoever stood there.
            for (const auto& partner : action.juQingPartnerAry) field[partner->Pos] = partner;
            const auto& actor = field[action.attackPos];
            // Adding 0 makes an int of the position, so that a byte-sized one is printed as a
            // number and not as a character.
            EXPECT_TRUE(actor && actor->CurHP > 0) << action.attackPos + 0 << " can't act";
            EXPECT_TRUE(skills.contains(action.skillId)) << action.skillId;
            EXPECT_TRUE(action.skillId || action.beAttackInfoAry.size() == 1);
            // The class is looked up for players only, as at() throws for an item the partner
            // table doesn't have. The hits of a healer take no health away, and the replay doesn't
            // add any either.
            const bool heals =
                actor->MobileType == MobileType::Player && classes.at(actor->MobileItemID) == ZhiYe::NaiMa;
            for (const BeAttackInfo& hit : action.beAttackInfoAry) {
                Mobile& target = *field[hit.Pos];
                EXPECT_GT(target.CurHP, 0) << hit.Pos + 0 << " has fallen before";
                if (heals) continue;
                target.CurHP -= hit.hurt;
                // Rounds are told from 1, positions as they are stored. Within a round the order
                // is that of the hits.
                if (target.CurHP <= 0) text += std::to_string(round + 1) + ":" + std::to_string(hit.Pos) + " ";
            }
        }
    }
    return text;
}

}  // namespace

TEST(StoryBattle, GoesAsItIsTold) {
    // "1:8 2:11 " means that position 8 falls in the first round and position 11 in the second.
    // The space at the end belongs to the text.
    const std::pair<const char*, const char*> stories[] = {
        {"battleData1", "1:8 2:11 "},
        {"battleData2", "1:1 2:9 3:7 4:12 5:10 "},
        {"battleData3", "2:6 2:9 2:12 5:8 "},
        {"battleData4", "1:1 1:7 1:10 "},
        {"battleData5", "2:6 2:9 2:3 2:7 2:10 5:12 "},
        {"battleData6", "1:2 1:3 1:4 1:5 1:6 "},
    };
    for (const auto& [name, falls] : stories) {
        const auto battle = createBattData(name);
        ASSERT_TRUE(battle) << name;
        EXPECT_EQ(fallen(*battle), falls) << name;
        // Replaying lowers the health of mobiles, so a battle created afterwards mustn't show any
        // trace of the one before.
        EXPECT_EQ(fallen(*createBattData(name)), falls) << name << " has to start anew each time";
    }
    EXPECT_FALSE(createBattData("battleData7"));
}

TEST(StoryBattle, TellsWhoComesAndWhatIsSaid) {
    const auto battle = createBattData("battleData5");
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->battleResult, BattleResult::Win);
    EXPECT_EQ(battle->mobilesInfoAry[12]->xingJi, 5);
    EXPECT_EQ(battle->mobilesInfoAry[12]->CurAnger, 2);
    // Indices count from 0 here: this is the seventh action of the second round.
    const BattleRound& action = battle->battleRoundAry.at(1).at(6);
    ASSERT_EQ(action.talks.size(), 1u);
    EXPECT_EQ(action.talks[0].image, 13);
    EXPECT_EQ(action.talks[0].seconds, 5);
    EXPECT_EQ(action.talks[0].dialog, "呆子，闪开！吃俺老孙一棒！");
    EXPECT_EQ(action.juQingPartnerAry.at(0)->CurAnger, 4);
    EXPECT_EQ(action.skillId, 75);
    EXPECT_EQ(action.beAttackInfoAry.at(1).hurt, 15'900u);
}

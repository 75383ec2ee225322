/*
 * Builds fighters out of the xml tables and lets them fight, to find rows that would break a
 * battle or tell the player something untrue. monsterFighters() turns the text of a wave into
 * foes, and partnerFighter() turns a partner's row into one fighter at a given place. Fight takes
 * them all in one list, where places from 7 on are the foes', and yields a BattleData that is
 * packed, unpacked and replayed. The last test begins with the player's partners in the shared
 * playerInfo instead, and looks at the fight before it has run.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "client/battle/pveBattleSceneData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/lookUp.h"
#include "engine/table.h"
#include "model/battle/fighters.h"
#include "model/campaign.h"
#include "model/packets/battle.h"
#include "model/tables/itemTables.h"

// A wave is a row of <slot,monster> pairs, and a slot becomes a place by adding 7: slot 0 stands
// at 7, slot 5 at 12. Five of the seven entries here are unfit, such as slot 6, monster 9999 or a
// missing number, and each is left out without spoiling its neighbours.
TEST(FightTables, MakeFightersAndLeaveOutWhatCannotBe) {
    const auto wave = monsterFighters("<0,313><5,312><6,311><1,9999><,><2><x,311>");
    ASSERT_EQ(wave.size(), 2u);
    EXPECT_EQ(wave[0]->Pos, 7);
    EXPECT_EQ(wave[0]->MobileItemID, 313);
    EXPECT_EQ(wave[1]->Pos, 12);
    EXPECT_GT(wave[1]->HP, 0u);
    ASSERT_TRUE(wave[1]->Skill);

    const auto templates = engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml");
    const ItemTemplateRow treasure{.itemID = 37, .subType = EquipmentType::FaBao, .skill = 401};
    const ItemTemplateRow sword{.itemID = 1, .subType = EquipmentType::Weapon, .skill = 401};
    // The lookup is dereferenced at once, so the table must hold a row of each of these two kinds.
    const PartnerTemplateRow& warrior = *engine::lookUp(templates, ZhiYe::YongShi, &PartnerTemplateRow::zhiYe);
    const PartnerTemplateRow& healer = *engine::lookUp(templates, ZhiYe::NaiMa, &PartnerTemplateRow::zhiYe);
    // Both items name skill 401, but only the one of subtype FaBao may lend it, so one skill is
    // expected and not two. The healer below gets none from the very same treasure.
    const auto fighter = partnerFighter({warrior, {900, 200, 100}, 100, 1, {&treasure, &sword}}, 3);
    EXPECT_TRUE(fighter->Skill);
    EXPECT_EQ(fighter->FaBaoSkills.size(), 1u);
    EXPECT_EQ(fighter->tianfu.size(), warrior.tianfu.size());
    EXPECT_TRUE(partnerFighter({healer, {}, 100, 1, {&treasure}}, 3)->FaBaoSkills.empty());
}

TEST(FightTables, EveryFightEnds) {
    // A fixed seed makes a failing fight come out the same way on the next run.
    engine::Random random(11);
    const auto templates = engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml");
    const auto monsters = engine::readTable<MonsterRow>("xml/monster.xml");
    const auto items = engine::readTable<ItemTemplateRow>("xml/item.xml");
    const auto talents = engine::readTable<TianFuRow>("xml/tianfu.xml");
    const auto partner = [&](int pos, int level) {
        const PartnerTemplateRow& row = random.pick(templates);
        return partnerFighter({row, partnerValues(row, level, talents), 100, 1, {&random.pick(items)}},
                              static_cast<std::uint8_t>(pos));
    };
    for (int i = 0; i < 1000; ++i) {
        std::vector<Fight::Fighter> fighters;
        const int level = static_cast<int>(random.between(1, 100));
        std::string wave;
        // Odd rounds set six partners against the player's side, even ones a wave of monsters.
        // Slots are filled by chance, so a side can stay empty, and such a fight has to end in Win
        // or Lose as well.
        for (int slot = 0; slot < 6; ++slot) {
            if (random.between(1, 4) > 1) fighters.push_back(partner(slot + 1, level));
            if (i % 2)
                fighters.push_back(partner(slot + 7, level));
            else if (random.between(1, 4) > 1)
                wave += "<" + std::to_string(slot) + "," + std::to_string(random.pick(monsters).itemID) + ">";
        }
        for (const auto& monster : monsterFighters(wave)) fighters.push_back(monster);
        const BattleData record = Fight(fighters, random, BattleRoundLimit, partner(1, level)).toEnd();
        ASSERT_TRUE(record.battleResult == BattleResult::Win || record.battleResult == BattleResult::Lose);
        ASSERT_LE(record.battleRoundAry.size(), 30u);

        // Who is shown it sees those who began, and the assistant once he comes.
        BattleData shown = packet::battleDataOf(packet::battleInfoOf(record));
        // This has to come before the replay: the packet alone must already show those who stood
        // there at the start.
        for (const auto& fighter : fighters)
            ASSERT_EQ(shown.mobilesInfoAry[fighter->Pos]->MobileItemID, fighter->MobileItemID);
        // applyAction() changes shown, so the actions must run in their recorded order and on the
        // same object throughout.
        for (const auto& round : shown.battleRoundAry)
            for (const BattleRound& action : round) applyAction(shown, action);
        for (const auto& fighter : record.mobilesInfoAry)
            if (fighter) {
                ASSERT_EQ(shown.mobilesInfoAry[fighter->Pos]->MobileItemID, fighter->MobileItemID);
            }
    }
}

TEST(FightTables, EveryWaveHasAllItsFoesAndEachDifficultyStrongerOnes) {
    for (const auto& [id, stage] : campaign->stages) {
        // A difficulty that is all story has strength 0, which still beats -1. Only the first may
        // be so, since 0 doesn't beat the 0 before it.
        double before = -1;  // the very first fight is a story alone
        for (const Difficulty& difficulty : stage.difficulties) {
            double strength = 0;
            for (const Wave& wave : difficulty.waves()) {
                if (wave.isStory()) continue;
                const auto foes = monsterFighters(wave.fighters);
                // Entries that can't become fighters vanish silently, so the brackets are counted
                // too: "<0,313><5,312>" has to give two foes.
                EXPECT_EQ(std::ssize(foes), std::ranges::count(wave.fighters, '<')) << id << ": " << wave.fighters;
                for (const auto& foe : foes) strength += foe->HP * foe->Attack;
            }
            EXPECT_GT(strength, before) << id << ", difficulty " << int{difficulty.difficulty};
            before = strength;
        }
    }
}

// Who loses reads it.
TEST(FightTables, ALeaderSeemsStrongerThanThreeCommonFoes) {
    engine::Random random(1);
    const auto powerOf = [&](std::string_view wave) {
        // The power is known as soon as the Fight is made, without toEnd(). It is copied out
        // before the temporary Fight is gone.
        return Fight(monsterFighters(wave), random).record().rightBattlePower;
    };
    EXPECT_GT(powerOf("<2,1911><1,1913>"), powerOf("<0,1911><1,1912><2,1911>"));
}

// Words and figures stand side by side in the tables.
TEST(FightTables, SkillsAndTalentsDoWhatTheySay) {
    const auto says = [](const std::string& text, const std::string& words) {
        EXPECT_NE(text.find(words), text.npos) << text << " doesn't say " << words;
    };
    // These two change something on the spot, so their text must name points where the others name
    // rounds.
    const auto comesAtOnce = [](int buff) { return buff == BuffType::NuQiUp || buff == BuffType::NuQiDown; };
    for (const SkillRow& skill : engine::readTable<SkillRow>("xml/skill.xml")) {
        // With xiShu 80 and xiShu2 120 the text has to contain "80%至120%".
        says(skill.des, fmt::format("{}%至{}%", skill.xiShu, skill.xiShu2));
        if (!skill.buffID) continue;
        // A buff that is certain needs no chance in its text, and one of 255 rounds needs no
        // number of rounds.
        if (skill.buffgailv < 100) says(skill.des, fmt::format("{}%几率", skill.buffgailv));
        if (comesAtOnce(skill.buffID))
            says(skill.des, fmt::format("{}点", skill.buffXishuValue));
        else if (skill.buffHuiHe < 255)
            says(skill.des, fmt::format("{}回合", skill.buffHuiHe));
        if (skill.buffID == BuffType::Burning || skill.buffID == BuffType::ZhongDu)
            says(skill.des, fmt::format("该次伤害的{}%", skill.buffXishuValue));
    }
    for (const TianFuRow& talent : engine::readTable<TianFuRow>("xml/tianfu.xml")) {
        if (talent.type != 2) continue;
        // A talent's text names one less than its figure, unlike a skill's: buffgailv 31 has to
        // read "30%几率". Above 100 no chance need be told.
        if (talent.buffgailv <= 100) says(talent.des, fmt::format("{}%几率", talent.buffgailv - 1));
        if (comesAtOnce(talent.buffid)) says(talent.des, fmt::format("{}点", talent.buffxishu));
    }
}

// A buff replaces one of its kind.
TEST(FightTables, NoTreasureCostsItsBearerATalentThatLasts) {
    const auto items = engine::readTable<ItemTemplateRow>("xml/item.xml");
    for (const PartnerTemplateRow& row : engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml"))
        for (const ItemTemplateRow& item : items) {
            // Only skills and talents matter here, so the bearer gets no values of his own. Items
            // that lend no skill leave FaBaoSkills empty and pass through the loops below.
            const auto bearer = partnerFighter({row, {}, 100, 1, {&item}}, 1);
            for (const auto& [itemID, skill] : bearer->FaBaoSkills)
                for (const TianFuRow* const talent : bearer->tianfu)
                    EXPECT_FALSE(skill->buffTarget == SkillBuffTarget::Actor && skill->buffID == talent->buffid &&
                                 talent->atktime == TianFuTouchType::StartBattle)
                        << row.name << " with " << item.itemName;
        }
}

TEST(FightTables, TheLineUpMeetsTheWave) {
    PartnerItemInfo hero;
    hero.itemID = 217;
    hero.zhiYe = ZhiYe::YongShi;
    hero.skillID = 126;
    const auto partner = std::make_shared<Partner>();
    partner->partnerID = 5;
    partner->partnerItemInfo = &hero;
    partner->HP = 1376;
    partner->Critical = 800;
    playerInfo.addPartner(partner);

    constexpr int stranger = 99;
    // Place 1 holds nobody, place 2 the partner made above, and place 3 an id that no partner has,
    // which is also the last argument. Only the second may appear, and "<1,311>" puts the foe at
    // 8.
    pveBattleSceneData.initMobilesData({{1, 0}, {2, 5}, {3, stranger}}, "<1,311>", stranger);
    const BattleData& record = pveBattleSceneData.fight->record();
    ASSERT_TRUE(record.mobilesInfoAry[2] && record.mobilesInfoAry[8]);
    EXPECT_FALSE(record.mobilesInfoAry[1] || record.mobilesInfoAry[3]);
    EXPECT_EQ(record.battleResult, 0);
    const auto& fighter = static_cast<const BattleMobilerData&>(*record.mobilesInfoAry[2]);
    // These come from the Partner as he is now, while his skill comes from his PartnerItemInfo.
    EXPECT_EQ(fighter.CurHP, 1376);
    EXPECT_EQ(fighter.Critical, 800);
    EXPECT_EQ(fighter.Skill->skillId, 126);
}

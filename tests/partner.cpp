/*
 * Checks the partner tables against what the game relies on, then the values worked out from them.
 * The first tests walk all templates, drops and shop goods for gaps that would leave a partner
 * stuck or a battle without its fighter. The later ones look at single partners: what an advance
 * costs, what affinity adds, what survives an advance and what exp a consumed partner gives. They
 * share the global partnerInfoData, so a test that sets affinity there has to clear it again.
 */
#include "client/player/partner.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "client/bonds/juXianTaiData.h"
#include "client/partner/partnerInfoData.h"
#include "model/campaign.h"
#include "model/enumerations.h"
#include "model/tables/shopTables.h"

TEST(PartnerTables, KindsRiseStepByStep) {
    ASSERT_GE(partnerInfoData.partnerTypeInfoAry->size(), 60u);
    for (const auto& [fuid, kind] : *partnerInfoData.partnerTypeInfoAry) {
        const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(fuid);
        ASSERT_FALSE(steps.empty()) << kind.name;
        // The last step has the full list of talents, and each earlier step must hold a beginning
        // of that list in the same order. Otherwise a talent would vanish or change its place when
        // the partner rises.
        const auto& all = steps.back()->tianfu;
        for (std::size_t step = 0; step < steps.size(); ++step) {
            const PartnerItemInfo& info = *steps[step];
            ASSERT_EQ(info.jinjie, step) << kind.name;
            // The detail popup says that the next talents open one by one, from step 2 on.
            ASSERT_LE(info.tianfu.size(), all.size());
            EXPECT_TRUE(std::equal(info.tianfu.begin(), info.tianfu.end(), all.begin())) << kind.name;
            if (info.tianfu.size() < all.size()) {
                // From step 0 to step 1 the number stays the same, and from then on each step adds
                // one until the list is full. The index step + 1 exists here, because the last
                // step is never shorter than the full list.
                EXPECT_EQ(steps[step + 1]->tianfu.size(), info.tianfu.size() + (step > 0)) << kind.name << step;
            }
            // From copper on, each step below 7 needs a row that tells the price of its advance;
            // lower qualities may lack one.
            EXPECT_TRUE(info.quality < PartnerQuality::copper || step == 7 ||
                        partnerInfoData.getAdvanceDataByCount(info));
        }
    }
}

// Whom only the inn has may never come again: he would stay where he first needs another of his kind.
TEST(PartnerTables, WhoeverRisesCanBeMadeOfPieces) {
    // Gathers the partners whose pieces can be had, from the campaign's drops and from the
    // refreshing shop. Only first steps of copper or better are looked up in it, since the later
    // steps are reached by advancing.
    std::set<std::uint16_t> found;
    for (const auto& [id, drop] : campaign->drops)
        if (drop.itemType == GetGameItemType::PartnerShred) found.insert(drop.itemID);
    for (const RefreshShopRow& goods : engine::readTable<RefreshShopRow>("xml/refreshshop.xml"))
        if (goods.Type == GetGameItemType::PartnerShred) found.insert(goods.itemID);
    for (const auto& [id, info] : *partnerInfoData.partnerItemInfoAry)
        EXPECT_TRUE(info.quality < PartnerQuality::copper || info.jinjie || found.contains(id)) << info.name;
}

// The scripted battles, the default head and the feeding rules count on these.
TEST(PartnerTables, HoldWhomTheStoryNames) {
    for (int id :
         {1, 9, 17, 25, 33, 41, 84, 90, 94, 97, 105, 129, 137, 145, 153, 161, 201, 209, 217, 377, 541, 548, 555, 576})
        ASSERT_TRUE(partnerInfoData.getPartnerItemInfo(static_cast<std::uint16_t>(id))) << id;
    for (std::uint16_t id : {1, 2, 4, 5, 6}) EXPECT_TRUE(partnerInfoData.getMonsterItemInfo(id)) << id;
    // The monsters with the IDs 3001 to 3090, one for each floor without a gap.
    for (int floor = 1; floor <= 90; ++floor)
        EXPECT_TRUE(partnerInfoData.getMonsterItemInfo(static_cast<std::uint16_t>(3000 + floor))) << floor;
    EXPECT_EQ(partnerInfoData.getPartnerItemInfo(17)->zhiYe, ZhiYe::NaiMa);
    EXPECT_EQ(partnerInfoData.getPartnerItemInfo(576)->zhiYe, ZhiYe::NaiMa);
    EXPECT_EQ(partnerInfoData.getPartnerItemInfo(393)->fuid, 50);
    EXPECT_FALSE(partnerInfoData.isMingJiang(50));
    EXPECT_EQ(partnerInfoData.getPartnerItemInfo(217)->shredName, "沉香碎片");
    // His later advances take others of his kind, whom the inn never sends.
    EXPECT_TRUE(std::ranges::any_of(campaign->drops, [](const auto& drop) {
        // Pieces of 217 have to drop in a special instance; a drop elsewhere doesn't count here.
        return drop.second.instanceType == InstanceType::special &&
               drop.second.itemType == GetGameItemType::PartnerShred && drop.second.itemID == 217;
    }));
}

TEST(PartnerTables, AnAdvanceAsksForThePartnersOwnKind) {
    // The partner asked for stands last among the needed items. Partners 5 and 13 have to get
    // different answers, so a row chosen by quality and step alone isn't enough.
    const auto last = [](std::uint16_t id) {
        const auto advance = partnerInfoData.getAdvanceDataByCount(*partnerInfoData.getPartnerItemInfo(id));
        return advance->needItemSet.back();
    };
    // Steps 4 of two heroes of one quality.
    EXPECT_EQ(last(5).itemid, 5);
    EXPECT_EQ(last(13).itemid, 13);
    EXPECT_EQ(last(5).type, GetGameItemType::Partner);
    // Nothing lies above step 7: the last row answers.
    EXPECT_EQ(partnerInfoData.getAdvanceDataByCount(*partnerInfoData.getPartnerItemInfo(8))->level,
              partnerInfoData.getAdvanceDataByCount(*partnerInfoData.getPartnerItemInfo(7))->level);
}

// The three numbers set for a kind are its fuid, its affinity level and the exp towards the next
// level. Exp alone, as in level 0 with 30, gives no bonus yet. Level 3 gives the sum of the first
// three rows, not just the third.
TEST(PartnerTables, AffinityAddsUpOverItsLevels) {
    const PartnerItemInfo& info = *partnerInfoData.getPartnerItemInfo(1);
    EXPECT_FALSE(partnerInfoData.getHaoGanJiaChengAry(info));
    partnerInfoData.setMingJiangList({info.fuid, 0, 30});
    EXPECT_FALSE(partnerInfoData.getHaoGanJiaChengAry(info));

    partnerInfoData.setMingJiangList({info.fuid, 3, 0});
    const auto& rows = partnerInfoData.getMingJiangShuXingByID(info.fuid);
    const auto bonus = partnerInfoData.getHaoGanJiaChengAry(info);
    ASSERT_TRUE(bonus);
    EXPECT_EQ(bonus->hp, rows[0].add_life + rows[1].add_life + rows[2].add_life);
    EXPECT_GT(bonus->hp, 0u);

    const int full = rows.back().level;
    EXPECT_FALSE(partnerInfoData.isMingJiangFullLv(info.fuid, full - 1));
    EXPECT_TRUE(partnerInfoData.isMingJiangFullLv(info.fuid, full));
    // A kind without affinity rows is never full, whatever level is asked about.
    EXPECT_FALSE(partnerInfoData.isMingJiangFullLv(9999, full));

    // Forgetting the player takes his affinity out of the global data, so that it doesn't reach
    // the next test.
    forgetPlayer();
    EXPECT_FALSE(partnerInfoData.getHaoGanJiaChengAry(info));
}

// Without the second argument the partner starts fresh, at level 1 and with the template's HP.
// With true only the template and what hangs on it change, while level, HP and stars stay as they
// were.
TEST(PartnerTables, AnAdvancedPartnerKeepsHisValues) {
    Partner partner;
    ASSERT_TRUE(partner.setPartnerItemID(217));
    EXPECT_EQ(partner.level, 1);
    EXPECT_EQ(partner.HP, partner.partnerItemInfo->HP);
    partner.setLevel(40);
    partner.HP = 7000;
    partner.xingJi = 3;

    ASSERT_TRUE(partner.setPartnerItemID(218, true));
    EXPECT_EQ(partner.getJinJie(), 1);
    EXPECT_EQ(partner.partnerNextJinJieInfo->jinjie, 2);
    EXPECT_EQ(partner.level, 40);
    EXPECT_EQ(partner.HP, 7000u);
    EXPECT_EQ(partner.xingJi, 3);

    // An unknown template is refused before anything changes, so he is still 218 afterwards.
    EXPECT_FALSE(partner.setPartnerItemID(60000));
    EXPECT_EQ(partner.MobileItemID, 218);
    ASSERT_TRUE(partner.setPartnerItemID(224, true));
    // 224 is the last step of his kind, so there is no next one to point to.
    EXPECT_FALSE(partner.partnerNextJinJieInfo);
}

TEST(PartnerTables, AConsumedPartnerGivesExp) {
    const struct {
        std::uint16_t id, level;
        std::uint32_t exp;
    } cases[] = {{393, 30, 1000}, {520, 10, 290}, {527, 10, 390}, {225, 10, 100}};
    for (const auto& [id, level, exp] : cases) {
        Partner partner;
        partner.setPartnerItemID(id);
        partner.setLevel(level);
        EXPECT_EQ(partner.getShengJiDevoteExp(), exp) << id;
    }
}

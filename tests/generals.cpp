/*
 * Checks how gifts raise a general's favour and with it the strength of his partners. The server
 * keeps level and points by kind in Generals::affinity, while the client shows its own copy from
 * partnerInfoData. Requests go out through partnerInfoData, and settle() brings the answers back.
 * Where a test writes to the account itself, the client hears of it only later.
 */
#include "server/generals.h"

#include "client/generals/mingJiangWindow.h"
#include "client/guide/guideWindow.h"
#include "client/partner/partnerInfoData.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/lookUp.h"
#include "engine/textLabel.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"

namespace {

constexpr std::uint32_t yangJian = 1, laoJun = 3;  // kinds, both golden
constexpr std::uint16_t herb = 182;                // pleases by 100

struct GeneralsTest : Playing {
    GeneralsTest() {
        give(account,
             {{GetGameItemType::Partner, 1}, {GetGameItemType::Partner, 17}, {GetGameItemType::Item, herb, 3}});
        pushPlayer(account);
        settle();
    }
    // Brings the answers in before time moves on, so that the next request starts from the new
    // state and isn't dropped as a repeat.
    void settle() {
        serve();
        engine::clock::advance(0.4);  // double taps are kept away
        director.frame(0.4f);
    }
    static const MingJiang& general(std::uint32_t kind) { return *lookUp(partnerInfoData.getMingJiangListAry(), kind); }
    // Adds up what he has been given: haoGanExp counts from his last level on, and the row of that
    // level holds what it took to get there. At level 0 without a row, that part is 0.
    static std::uint32_t total(std::uint32_t kind) {
        const auto* const row = partnerInfoData.getInfoByPartnerFidAndLv(kind, general(kind).haoGanLevel);
        return (row ? row->totalexp : 0) + general(kind).haoGanExp;
    }
};

}  // namespace

TEST_F(GeneralsTest, EachGiftIsGivenOnceAndMakesHisPartnersStronger) {
    const std::uint32_t attack = findPartnerByTemplate(account, 1)->Attack,
                        life = findPartnerByTemplate(account, 1)->HP;
    const auto gift = playerInfo.getBag().getPlayerItemByTemplateID(herb);
    ASSERT_TRUE(gift);
    int answers = 0;
    // Both taps come before settle() and make one gift: of 3 herbs 2 are left.
    for (int tap = 0; tap < 2; ++tap)
        partnerInfoData.sendAddPartnerHaoGan(yangJian, gift->ItemID, false, [&] { ++answers; });
    settle();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(herb), 2);
    EXPECT_GE(total(yangJian), 100u);
    // The sum is compared, so a gain in either value is enough.
    EXPECT_GT(findPartnerByTemplate(account, 1)->Attack + findPartnerByTemplate(account, 1)->HP, attack + life);
    layDown(account, pickUp(account, gift->Pos), BagSlotCount + 1);  // as in a bag that a battle has filled
    pushPlayer(account);
    settle();
    // Item 0 with true gives whatever is of use: the 2 herbs left go, and 100 + 200 makes the 300
    // below.
    partnerInfoData.sendAddPartnerHaoGan(yangJian, 0, true, nullptr);
    settle();
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(herb), 0);
    EXPECT_GE(total(yangJian), 300u);
}

TEST_F(GeneralsTest, TheLastPointsTakeTheCheapestGifts) {
    constexpr std::uint16_t drum = 448;  // pleases by 10
    give(account, {{GetGameItemType::Item, drum, 2}});
    const auto& levels = partnerInfoData.getMingJiangShuXingByID(yangJian);
    // Leaves him 10 points short of the last level, which one drum fills; a herb would waste 90.
    // The client hasn't heard of this level when it sends the request.
    account.of<Generals>().affinity[yangJian] = {static_cast<std::uint8_t>(levels.back().level - 1),
                                                 levels.back().exp - 10};
    partnerInfoData.sendAddPartnerHaoGan(yangJian, 0, true, nullptr);
    settle();
    EXPECT_EQ(general(yangJian).haoGanLevel, levels.back().level);
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(herb), 3);
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(drum), 1);
}

TEST_F(GeneralsTest, TheTutorialEndsWhereThereIsNoGiftToPointAt) {
    for (const bool hasGift : {true, false}) {
        // The pass with gifts has to come first, because the herbs taken here don't come back for
        // another one.
        if (!hasGift) take(account, {GetGameItemType::Item, herb, 3});
        serve();
        guideWindow.initStep(MainStepType::XianMoBaoJian);
        for (int step = 1; step < 3; ++step) guideWindow.goNextStep();
        openOver(director.runningScene(), mingJiangWindow);
        EXPECT_EQ(guideWindow.getIsGuide(), hasGift);
        mingJiangWindow.popWindow();
    }
}

TEST_F(GeneralsTest, WhoHasLeftTellsThatGiftsDontHelpNow) {
    openOver(director.runningScene(), mingJiangWindow);
    const Node* const away = mingJiangWindow.layout().get<Node>("labelAway");
    EXPECT_FALSE(away->visible());
    const std::string& shown = mingJiangWindow.layout().get<TextLabel>("labelPartnerName")->text();
    // The loop walks the client's list while partners leave the server's account; the client
    // follows in settle().
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partner->partnerItemInfo->name == shown)
            removePartner(account, static_cast<std::uint32_t>(partner->partnerID));
    settle();
    EXPECT_TRUE(away->visible());
    mingJiangWindow.popWindow();
}

TEST_F(GeneralsTest, WhoCameAndLeftSinceTheLoginStillTakesGifts) {
    constexpr std::uint16_t leiZhenZi = 25;
    // He comes and goes between two calls of settle(), so his kind has to be looked up from the
    // template and not from a partner the client holds.
    removePartner(account, addPartner(account, leiZhenZi)->partnerID);
    settle();
    const std::uint32_t kind = partnerInfoData.getPartnerItemInfo(leiZhenZi)->fuid;
    partnerInfoData.sendAddPartnerHaoGan(kind, 0, true, nullptr);
    settle();
    EXPECT_GE(total(kind), 300u);
}

TEST_F(GeneralsTest, WhoHasRisenToAnotherQualityGainsWhatTheListPromises) {
    const std::uint32_t kind = playerInfo.getPartner(hero)->partnerItemInfo->fuid;
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(kind);
    // With a single quality the change below would prove nothing.
    ASSERT_LT(steps.front()->quality, steps.back()->quality);
    findPartner(account, hero)->templateID = steps.back()->itemID;
    refreshPartners(account);
    pushPlayer(account);
    settle();
    openOver(director.runningScene(), mingJiangWindow);
    director.frame(0);
    const auto* const firstLevel = mingJiangWindow.layout().get<KXDataList>("shuXingList")->item(0);
    const std::string promised = firstLevel->get<TextLabel>("labelShuXingValue")->text();
    // Taken after the change of quality, so that the difference comes from the first level of
    // favour alone.
    const std::uint32_t life = findPartner(account, hero)->HP;
    account.of<Generals>().affinity[kind].level = 1;
    refreshPartners(account);
    EXPECT_EQ(promised, "+" + std::to_string(findPartner(account, hero)->HP - life));
    mingJiangWindow.popWindow();
}

TEST_F(GeneralsTest, TwoOfEqualQualityExchangeForIngots) {
    // All three herbs go to yangJian first, so that he has a level to hand over. The exchange
    // costs 25 ingots.
    partnerInfoData.sendAddPartnerHaoGan(yangJian, 0, true, nullptr);
    settle();
    const int level = general(yangJian).haoGanLevel;
    const std::uint32_t ingots = playerInfo.getYuanBao();
    partnerInfoData.sendHaoGanHuHuan(yangJian, laoJun, nullptr);
    settle();
    EXPECT_EQ(general(laoJun).haoGanLevel, level);
    EXPECT_EQ(general(yangJian).haoGanLevel, 0);
    EXPECT_EQ(account.of<Generals>().affinity[laoJun].level, level);
    EXPECT_EQ(playerInfo.getYuanBao(), ingots - 25);
}

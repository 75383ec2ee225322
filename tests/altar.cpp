/*
 * Plays the altar, where partners are offered for soul points or pass their rank on to an heir,
 * against a server whose account the tests can read and change. Requests go out through xianJiData
 * or through taps in xianJiScene, serve() carries them and their answers, and then the client's
 * playerInfo is compared with the account. Changes made directly in the account reach the client
 * after a push such as pushPlayer or sendPartners and a serve(). Several tests check that a
 * question appears while the partner is still there.
 */
#include "client/altar/xianJiData.h"
#include "client/altar/xianJiScene.h"
#include "client/bag/itemData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/common/sceneManage.h"
#include "client/lineup/formationData.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/format.h"
#include "model/altarRules.h"
#include "model/growthRules.h"
#include "model/recruitRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/player.h"
#include "tests/playing.h"

namespace {

struct AltarTest : Playing {
    // Returns 0 when the offer is refused, as the callback that sets gained doesn't come then.
    // With every offer it also checks that client and server hold the same soul points.
    std::uint32_t offered(const std::vector<std::uint32_t>& partnerIDs) {
        std::uint32_t gained = 0;
        xianJiData.sendImmolatePartner(partnerIDs, [&](std::uint32_t daoHun) { gained = daoHun; });
        serve();
        EXPECT_EQ(playerInfo.getDaoHun(), pointOf(account, PlayerPoint::PT_DaoHun));
        return gained;
    }
    // The first one who may inherit is chosen there.
    const Layout& altarWithHeir() {
        sceneManage.gotoScene(SceneID::XianJiSceneID);
        serve();
        const Layout& altar = xianJiScene.layout();
        // The scene opens on another tab, so the tab for inheriting has to be tapped before the
        // list holds possible heirs.
        altar.get<MenuItem>("btnChuanCheng")->activate();
        pass();
        chooseFirst();
        return altar;
    }
    void chooseFirst() {
        xianJiScene.layout()
            .get<KXDataList>("partnerList")
            ->item(0)
            ->get("btnHead")
            ->get<MenuItem>("frame")
            ->activate();
        pass();
    }
    void offerFirst() {
        chooseFirst();
        xianJiScene.layout().get<MenuItem>("btnFunction")->activate();
        serve();
    }
};

}  // namespace

TEST_F(AltarTest, OfferingsGiveSoulPoints) {
    findPartner(account, monk)->level = 30;  // as he came from a late stage
    givePartnerExp(account, *findPartner(account, monk), 50);
    pushPlayer(account);
    serve();
    const std::uint32_t fed = playerInfo.getPartner(monk)->getShengJiDevoteExp();
    // The same partner is named twice in one offer but is paid for once: what he was fed plus 40.
    EXPECT_EQ(offered({monk, monk}), fed + 40) << "nothing is lost by coming here first";
    EXPECT_FALSE(playerInfo.getPartner(monk));

    // One partner who can't go stops the whole offer: the shrimp would be free to leave but stays,
    // as the last line of this test checks.
    EXPECT_EQ(offered({shrimp, hero}), 0u) << "one of them fights";
    itemData.sendEquiped(static_cast<std::uint8_t>(playerInfo.getBag().getPlayerItemByTemplateID(1)->Pos), yaksha,
                         EquipmentType::Weapon);
    serve();
    EXPECT_EQ(offered({yaksha}), 0u) << "his sword would be gone";
    EXPECT_TRUE(playerInfo.getPartner(yaksha) && playerInfo.getPartner(shrimp));
}

TEST_F(AltarTest, TheHeirTakesRankAndPlaceOfTheDonor) {
    // Copper, and the same hero at the step where he becomes silver.
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
    // The list holds the steps of one hero in rising order, so the index is the step. The
    // assertion below makes sure that the data gives steps 0 and 5 different qualities, without
    // which there would be no rank to pass on.
    const std::uint16_t plain = steps[0]->itemID, risen = steps[5]->itemID;
    ASSERT_LT(steps[0]->quality, steps[5]->quality);
    const std::uint32_t heirID = addPartner(account, plain)->partnerID, donorID = addPartner(account, risen)->partnerID;
    serve();
    // The donor gets position 1 of the line-up, so that the test can see this place go to the
    // heir.
    formationData.sendChangeFormation(0, 1, donorID);
    serve();
    bool answered = false;
    const auto inherit = [&](std::uint32_t from, std::uint32_t to, bool paid) {
        // Reset for every request, or an earlier success would make a later refusal look like an
        // answer.
        answered = false;
        xianJiData.sendChuanCheng(from, to, paid, [&] { answered = true; });
        serve();
        return answered;
    };
    // The two refusals come first because the success after them uses up the donor.
    EXPECT_FALSE(inherit(heirID, donorID, false)) << "the lower rank can't be inherited";
    EXPECT_FALSE(inherit(donorID, heirID, true)) << "not for this VIP level";
    EXPECT_TRUE(inherit(donorID, heirID, false));
    const auto heir = playerInfo.getPartner(heirID);
    EXPECT_EQ(heir->MobileItemID, risen);
    // The experience needed for the next level follows the new quality, so it has to be the value
    // for level 1 at step 5, not the one the heir had before.
    EXPECT_EQ(heir->upgradeNeedExp, *partnerInfoData.getUpGradNeedExpBy(1, steps[5]->quality));
    EXPECT_EQ(heir->Attack, findPartner(account, heirID)->Attack);
    EXPECT_FALSE(playerInfo.getPartner(donorID));
    EXPECT_EQ(formationData.getPartnerPos(heirID), 1);

    // What he has learned is saved for ingots; whoever has learned nothing costs none.
    account.of<Player>().info.vipLevel = keepingVipLevel;
    givePoint(account, PlayerPoint::PT_YuanBao, keepingPrice);
    // The rank is handed along a chain: the heir of the first round is the donor of the second. In
    // round one he has learned 0 and pays nothing, in round two he has learned 100 and pays
    // keepingPrice.
    for (std::uint32_t from = heirID; const std::uint32_t exp : {0u, 100u}) {
        givePartnerExp(account, *findPartner(account, from), exp);
        const std::uint32_t to = addPartner(account, plain)->partnerID;
        serve();
        const std::uint32_t ingots = playerInfo.getYuanBao(), soul = playerInfo.getDaoHun();
        EXPECT_TRUE(inherit(from, to, true));
        EXPECT_EQ(ingots - playerInfo.getYuanBao(), exp ? keepingPrice : 0);
        // Four fifths of what was learned come back as soul points, divided first in whole
        // numbers: 100 / 5 * 4 = 80, and 0 gives 0.
        EXPECT_EQ(playerInfo.getDaoHun() - soul, exp / 5 * 4);
        from = to;
    }
}

TEST_F(AltarTest, NobodyNeedsIngotsToSaveWhatTheDonorHasNeverLearned) {
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
    const std::uint32_t heirID = addPartner(account, steps[0]->itemID)->partnerID;
    addPartner(account, steps[5]->itemID);
    account.of<Player>().info.vipLevel = keepingVipLevel;
    pushPlayer(account);
    // Takes whatever ingots the player has, so that any price at all would stop the inheritance.
    take(account, PlayerPoint::PT_YuanBao, pointOf(account, PlayerPoint::PT_YuanBao));
    serve();
    // The test taps the heir alone; the scene finds the donor by itself, as the new rank at the
    // end shows.
    const Layout& altar = altarWithHeir();
    altar.get<ToggleMenuItem>("btnCheck1")->activate();
    pass();
    altar.get<MenuItem>("btnFunction")->activate();
    serve();
    EXPECT_EQ(toast(), "");
    EXPECT_EQ(playerInfo.getPartner(heirID)->MobileItemID, steps[5]->itemID);
}

TEST_F(AltarTest, NobodyLosesATrainedDonorWithoutBeingAsked) {
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
    addPartner(account, steps[0]->itemID)->level = 3;
    const std::uint32_t donorID = addPartner(account, steps[5]->itemID)->partnerID;
    findPartner(account, donorID)->level = 2;
    sendPartners(account);
    serve();
    altarWithHeir().get<MenuItem>("btnFunction")->activate();
    serve();
    // The question names the donor's level 2 before the heir's level 3. The levels differ so that
    // a mix-up would show.
    EXPECT_EQ(toast(), format(GameString::XianJi_TrainedDonor, 2, 3));
    EXPECT_TRUE(playerInfo.getPartner(donorID));
}

TEST_F(AltarTest, NobodyLosesAnAdvancedPartnerWithoutBeingAsked) {
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
    // Below silver the question about quality has no cause, so the one expected here can come from
    // the step he has risen.
    ASSERT_LT(steps[1]->quality, PartnerQuality::silver);
    const std::uint32_t risen = addPartner(account, steps[1]->itemID)->partnerID;
    serve();
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    const Layout& altar = xianJiScene.layout();
    // Goes to another tab and back, so the offer is made on a tab that was entered anew and not as
    // the scene first showed it.
    for (const char* const tab : {"btnJinJie", "btnXianJi"}) {
        altar.get<MenuItem>(tab)->activate();
        pass();
    }
    offerFirst();
    EXPECT_EQ(toast(), GameString::XianJi_XianJiRisen);
    EXPECT_TRUE(playerInfo.getPartner(risen));
}

TEST_F(AltarTest, WhoeverOffersAPreciousPartnerReadsThatABondBreaksToo) {
    addPartner(account, 1);  // the hero's uncle
    serve();
    // This raises the level in the client's copy; the server's account keeps its own.
    playerInfo.setPlayerLv(40);
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    offerFirst();
    // The broken bond is told first and the question about quality follows in the same message, so
    // one tap answers both.
    EXPECT_EQ(toast(), std::string("仙缘“舅甥恩怨”会拆散。\n") + GameString::XianJi_XianJiQuality);
}

TEST_F(AltarTest, WhatABondStillOwesIsPaidBeforeItsMemberLeaves) {
    constexpr std::uint16_t heroAndUncle = 2;
    // Two of the same partner: after the twin has gone the bond still has its member and the
    // reward just waits. When the last one goes, the reward is paid with the offer.
    const std::uint32_t uncle = addPartner(account, 1)->partnerID, twin = addPartner(account, 1)->partnerID;
    serve();
    const std::uint32_t ingots = playerInfo.getYuanBao();
    offered({twin});
    EXPECT_TRUE(juXianTaiData.rewardWaits(heroAndUncle)) << "the player may fetch it himself";
    offered({uncle});
    EXPECT_EQ(playerInfo.getYuanBao(), ingots + juXianTaiData.getXianYuanItem(heroAndUncle)->money);
    EXPECT_TRUE(juXianTaiData.getLingQuStatusByID(heroAndUncle));
}

TEST_F(AltarTest, ABondOfWhichTwoStayOnlyGrowsWeaker) {
    const std::uint32_t dragon = addPartner(account, 429)->partnerID;  // the third of the eastern sea
    serve();
    // Of the bond's members two remain when the dragon goes, and the bond grows weaker. If the
    // shrimp goes with him, one is left and it breaks.
    EXPECT_EQ(nameLosses({dragon}), "仙缘“东海水府”会减弱。\n");
    EXPECT_EQ(nameLosses({dragon, shrimp}), "仙缘“东海水府”会拆散。\n");
}

TEST_F(AltarTest, OfferingAllCheapPartnersAtOnceKeepsWhoFightsInATrial) {
    // A second partner of the same template as the monk, so the place in the trial is what tells
    // them apart when the cheap ones are gathered.
    const std::uint32_t other = addPartner(account, findPartner(account, monk)->templateID)->partnerID;
    serve();
    // While a trial type is set, changes go to that trial's line-up; 0 leads back to the usual
    // one, as the scene should find it.
    formationData.setCurrShiLianType(ShiLianType::Yao);
    formationData.sendChangeFormation(0, 5, monk);
    formationData.setCurrShiLianType(0);
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    xianJiScene.layout().get<MenuItem>("btnYiJianXianJi")->activate();
    pass();
    // Offering many at once asks first. The question belongs to the running scene, so its button
    // is looked up there and not in the altar's layout.
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_TRUE(playerInfo.getPartner(monk));
    EXPECT_FALSE(playerInfo.getPartner(other));
}

TEST_F(AltarTest, WhoFightsInATrialIsNotOfferedWithoutAQuestion) {
    const auto& plain = *partnerInfoData.getPartnerTemplateByTypeID(23).front();
    const std::uint32_t fighter = addPartner(account, plain.itemID)->partnerID;
    serve();
    formationData.setCurrShiLianType(ShiLianType::Yao);
    formationData.sendChangeFormation(0, 5, fighter);
    formationData.setCurrShiLianType(0);
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    // Unlike the offer of all cheap partners, which passes a trial's fighter over, choosing him by
    // hand is possible but brings a question.
    offerFirst();
    EXPECT_EQ(toast(), plain.name + "还在试炼中出战。\n确定献祭？");
    EXPECT_TRUE(playerInfo.getPartner(fighter));
}

TEST_F(AltarTest, WhoeverOffersAFightersNamesakeReadsThatHeWillNeedHim) {
    addPartner(account, storyHero);
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    offerFirst();
    EXPECT_EQ(toast(), std::string("沉香进阶还用得上同名伙伴。\n") + GameString::XianJi_XianJiQuality);
}

TEST_F(AltarTest, OfferingAllCheapPartnersAtOnceBreaksNoBond) {
    constexpr std::uint16_t cowherd = 527, weaver = 534;
    constexpr std::uint8_t magpieBridge = 23;
    addPartner(account, weaver);
    // The bond needs one cowherd and there are two. The untrained one may go, while the one at
    // level 5 stays and keeps the bond active together with the weaver.
    const std::uint32_t plain = addPartner(account, cowherd)->partnerID;
    const std::uint32_t trained = addPartner(account, cowherd)->partnerID;
    findPartner(account, trained)->level = 5;
    sendPartners(account);
    serve();
    // Fetches the bond's reward beforehand, so that what remains to be protected is the bond
    // itself and not a reward still owed.
    juXianTaiData.sendReceiveXianYuanAward(magpieBridge);
    serve();
    sceneManage.gotoScene(SceneID::XianJiSceneID);
    serve();
    xianJiScene.layout().get<MenuItem>("btnYiJianXianJi")->activate();
    pass();
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_FALSE(playerInfo.getPartner(plain));
    EXPECT_TRUE(playerInfo.getPartner(trained));
    EXPECT_TRUE(juXianTaiData.isActive(magpieBridge));
}

/*
 * Tests the notices that rise over the scene when the player gains something, the windows that
 * present recruited partners, and how these wait for each other. Each test gets a fresh scene, so
 * notices can be counted as its children, and time passes in frames of a tenth of a second.
 * Notices of gains appear only once playerInfo has been told that the player is in the game, hence
 * the calls of setIsLogined() at the start of many tests.
 */
#include <gtest/gtest.h>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/getItemNotice.h"
#include "client/common/propChange.h"
#include "client/common/smallLoading.h"
#include "client/inn/getPartnerNotice.h"
#include "client/inn/getTenPartnersNotice.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/director.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace {
struct GainsTest : testing::Test {
    GainsTest() { director.pushScene(make<Scene>()); }
    // The director outlives the test, so its scenes are dropped here and the next test counts from
    // zero.
    ~GainsTest() override { director.forgetAllScenes(); }
    static void frames(int count) {
        while (count--) director.frame(0.1f);
    }
    // Counts all children of the scene, open windows included. A test that has a window open
    // compares with a number taken beforehand.
    static std::size_t notices() { return director.runningScene()->children().size(); }
    static bool buttonsShow() { return getPartnerNotice.layout().get("nodeButton")->visible(); }
    static void tap(const char* button) { getPartnerNotice.layout().get<MenuItem>(button)->activate(); }
};
constexpr Reward gain{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 5};
}  // namespace

TEST_F(GainsTest, NoticesComeOneAfterAnother) {
    getItemNotice.addNotice(gain);
    EXPECT_EQ(notices(), 0) << "before the player has entered the game";
    playerInfo.setIsLogined();
    // Three gains at once are shown in turn: one immediately, two after 0.4 seconds, three after
    // 0.7. Two seconds later all have gone.
    for (int each = 0; each < 3; ++each) getItemNotice.addNotice(gain);
    EXPECT_EQ(notices(), 1);
    frames(4);
    EXPECT_EQ(notices(), 2);
    frames(3);
    EXPECT_EQ(notices(), 3);
    frames(20);
    EXPECT_EQ(notices(), 0);
}

TEST_F(GainsTest, ANoticeTellsHowManyHaveCome) {
    playerInfo.setIsLogined();
    const auto told = [] { return director.runningScene()->children().back()->get<TextLabel>("labText")->text(); };
    itemData.receiveAddItemToBag({.item = {.itemID = 9, .templateID = 401, .pos = 4, .count = 3}, .notify = 1});
    const std::string name = itemTemplateData.getItemTemplate(401)->itemName;
    EXPECT_EQ(told(), name + " +3");
    // Three seconds let the first notice vanish, so that told() reads the next one.
    frames(30);
    // The update carries the new total, not the gain. Position 4 held 3 and now holds 5, so the
    // notice has to say +2.
    itemData.receiveUpdateItemCountInfo({.pos = 4, .count = 5, .notify = 1});
    EXPECT_EQ(told(), name + " +2");
}

TEST_F(GainsTest, ALogOutDropsTheNoticesThatWait) {
    playerInfo.setIsLogined();
    for (int each = 0; each < 3; ++each) getItemNotice.addNotice(gain);
    // One notice is on display and two wait. After 0.4 seconds the second would have joined it, so
    // a count of 1 shows that the waiting ones are gone.
    forgetPlayer();
    frames(4);
    EXPECT_EQ(notices(), 1);
}

TEST_F(GainsTest, WhoLeavesASceneFindsNoOldNoticeWhenHeComesBack) {
    playerInfo.setIsLogined();
    getItemNotice.addNotice(gain);
    // The notice hangs on the first scene. When that scene runs again after popScene(), it must
    // not carry the notice any more.
    director.pushScene(make<Scene>());
    director.popScene();
    EXPECT_EQ(notices(), 0);
}

TEST_F(GainsTest, NothingRisesBeforeTheCardsOfTenPartners) {
    playerInfo.setIsLogined();
    getTenPartnersNotice.showTenPartnerResult({17, 41});
    const std::size_t cards = notices();
    getItemNotice.addNotice(gain);
    frames(10);
    EXPECT_EQ(notices(), cards);
    // The gain was kept back, not lost: closing the window lets it rise, and it is then the only
    // child of the scene.
    getTenPartnersNotice.popWindow();
    frames(4);
    EXPECT_EQ(notices(), 1);
}

TEST_F(GainsTest, MorePartnersThanCardsDontHoldThePlayer) {
    // Eleven results are more than there are cards. The buttons must appear all the same, because
    // without them the player couldn't go on.
    getTenPartnersNotice.showTenPartnerResult(std::vector<std::uint16_t>(11, 393));
    frames(60);
    EXPECT_TRUE(director.runningScene()->get("getPartner10")->get("nodeButtons")->visible());
    getTenPartnersNotice.popWindow();
}

TEST_F(GainsTest, WhatRisesOverSomebodyGoesWithHim) {
    playerInfo.setIsLogined();
    Node* const stage = director.runningScene()->add(make<Node>());
    for (int each = 0; each < 2; ++each) propChange.addNotice(PlayerProperty::Attack, 5, stage);
    EXPECT_TRUE(stage->find("imgPropName"));
    // The first notice is on the stage and the second still waits for it. Forgetting the stage has
    // to cancel the waiting one, or it would rise over somebody who has left.
    propChange.forget(stage);
    frames(9);
    EXPECT_FALSE(stage->find("imgPropName")) << "the second one didn't come";
}

TEST_F(GainsTest, WhoRecruitsInVainGetsTheButtonsBack) {
    playerInfo.setPlayerPoint(PlayerPoint::PT_YuanBao, 300);
    getPartnerNotice.setSourceType(XianGuanHuoBanType::YuanBao288);
    getPartnerNotice.showGetParnter(17);
    frames(10);
    ASSERT_TRUE(buttonsShow());
    tap("btnJiXuGouMai");
    frames(5);
    EXPECT_FALSE(buttonsShow());
    // No server answers here. Ending the loading by hand plays the failed request, after which the
    // hidden buttons have to return.
    smallLoading.endLoading();
    frames(3);
    EXPECT_TRUE(buttonsShow());
    tap("btnQueDing");
    frames(5);
    EXPECT_FALSE(getPartnerNotice.isShow());
}

TEST_F(GainsTest, WhoHasNoTokenLeftIsToldSo) {
    getPartnerNotice.setSourceType(XianGuanHuoBanType::ZhaoMuLing);
    getPartnerNotice.showGetParnter(17);
    frames(10);
    const Rect button = getPartnerNotice.layout().get("btnJiXuGouMai")->screenBox();
    const Point middle{button.x + button.width / 2, button.y + button.height / 2};
    // The press goes through the touch handling at the middle of the button's box on the screen,
    // where tap() would activate the button directly.
    touch.began(middle);
    touch.ended(middle);
    const auto* const told = director.runningScene()->find<TextLabel>("labText");
    ASSERT_TRUE(told);
    EXPECT_EQ(told->text(), GameString::errorTip_noToken);
    EXPECT_TRUE(buttonsShow());
    getPartnerNotice.popWindow();
}

TEST_F(GainsTest, TheNextPartnerTakesThePlaceOfTheFirst) {
    std::string ended;
    getPartnerNotice.showGetParnter(17, [&] { ended += "first"; });
    frames(10);
    getPartnerNotice.showGetParnter(41, [&] { ended += "second"; });
    EXPECT_FALSE(buttonsShow());
    frames(10);
    EXPECT_TRUE(buttonsShow());
    getPartnerNotice.popWindow();
    // By the time the window is closed, the first callback has run exactly once and the second not
    // at all.
    EXPECT_EQ(ended, "first");
}

/*
 * Opens the windows that may follow a battle over an empty scene and moves time by hand through
 * director.frame, so nothing depends on real seconds. The lot window asks a function for its
 * prize, and the level-up window runs an end function that may open further windows. Windows,
 * alerts and the director are global, so the fixture's destructor closes and forgets them before
 * the next test.
 */
#include <gtest/gtest.h>

#include "client/battle/instanceChouQianWindow.h"
#include "client/battle/levelUpWindow.h"
#include "client/battle/loseHelpWindow.h"
#include "client/common/alert.h"
#include "client/guide/guideWindow.h"
#include "client/login/logOut.h"
#include "client/player/playerInfo.h"
#include "engine/director.h"

namespace {
struct AfterBattleTest : testing::Test {
    AfterBattleTest() { director.pushScene(make<Scene>()); }
    ~AfterBattleTest() override {
        refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
        director.forgetAllScenes();
        alert.forgetAll();  // a start without a folder tells that nothing is kept
    }
    static void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) director.frame(0.05f);
    }
    static bool shows(const char* node) { return instanceChouQianWindow.layout().get(node)->visibleOnScreen(); }
};
}  // namespace

// The server may tell late, or never, what was drawn.
TEST_F(AfterBattleTest, ALotTurnsOnceItsPrizeIsKnownAndTheWayOutIsOpenBefore) {
    std::optional<Reward> prize;
    const Reward ingots{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 20};
    // The lambda reads the local variable by reference: it returns nothing until the assignment
    // below, after which the same window gets its prize.
    openOver(director.runningScene(), instanceChouQianWindow, LotDraw{{ingots}, [&] { return prize; }});
    pass(1);
    EXPECT_FALSE(shows("btnConfirm"));
    pass(10);  // nobody draws
    EXPECT_TRUE(shows("btnConfirm"));
    for (int lot = 1; lot <= 5; ++lot) EXPECT_TRUE(shows(("imgQian" + std::to_string(lot)).c_str()));

    prize = ingots;
    dataChanged();
    pass(3);
    for (int lot = 1; lot <= 5; ++lot) EXPECT_FALSE(shows(("imgQian" + std::to_string(lot)).c_str()));
}

TEST_F(AfterBattleTest, DuringALogOutEndFunctionsRunButNothingOpens) {
    packet::UserInfo info;
    info.playerID = 1;
    info.playerLv = 8;  // has a tutorial
    playerInfo.receivePlayerInfo(info);
    int ended = 0;
    levelUpWindow.setEndFun([&] {
        ++ended;
        // Units count the first end function and tens the second, so 1 means that the first ran
        // once and the second not at all; 11 would mean both.
        loseHelpWindow.setEndFun([&] { ended += 10; });
        openOver(director.runningScene(), loseHelpWindow, Defeat{});
        goOnAfterLevelUp();
    });
    openOver(director.runningScene(), levelUpWindow);
    loginOut();
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(loseHelpWindow.isOpen());
    EXPECT_FALSE(guideWindow.getIsGuide());

    // What didn't open then has no say later.
    openOver(director.runningScene(), loseHelpWindow, Defeat{});
    // If the end function set during the log-out had been kept, closing the window would add 10
    // here.
    loseHelpWindow.popWindow();
    EXPECT_EQ(ended, 1);
}

/*
 * Tests the tutorial, which leads through main steps made of sub-steps and lays a mask over the
 * scene that lets only its target be tapped. GuideTest does without a server: it builds a small
 * scene, feeds packets to the client's data and moves time on with pass(). GuideGoesOn plays the
 * whole client and closes it at one position after another, to see that the guide finds its way to
 * the end. The guide's state is global and outlives a test, so tests start a step or end the guide
 * before they look at it.
 */
#include <gtest/gtest.h>

#include <set>

#include "client/campaign/instanceData.h"
#include "client/config/config.h"
#include "client/createAction/createActionScene.h"
#include "client/guide/guideMask.h"
#include "client/guide/guideWindow.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/touch.h"
#include "tests/ownFolder.h"
#include "tests/wholeClient.h"

namespace {
// Hands the packet straight to playerInfo, as if a server had answered the login.
void logIn(std::uint64_t playerID, std::uint16_t level = 1) {
    packet::UserInfo info;
    info.playerID = playerID;
    info.playerLv = level;
    playerInfo.receivePlayerInfo(info);
}

// A hub with the button that the first hint points at, and another one.
struct GuideTest : testing::Test {
    GuideTest() {
        director.pushScene(make<Scene>());
        hub = director.runningScene()->add(make<Layer>());
        // The guide finds its places by the names of nodes, so this name and btnMenu have to stay
        // as they are.
        hub->setName("homeScene");
        menu = button("btnMenu", {900, 50});
        other = button("btnOther", {200, 400});
    }
    ~GuideTest() override { director.forgetAllScenes(); }

    MenuItem* button(const char* name, Point place) {
        auto* item = hub->add(make<MenuItem>());
        item->setName(name);
        item->setSize(100, 100);
        item->setPosition(place);
        // Notes the sub-step at the moment of the tap: "btnMenu2" means that the guide had moved
        // from 1 to 2 before the button's own action ran. The name is kept as a pointer, so it has
        // to be a literal.
        item->onTap([this, name](std::int64_t, MenuItem*) {
            taps += std::string(name) + std::to_string(guideWindow.getSubStep());
        });
        return item;
    }
    // Goes through touch and not to the button itself, so that a mask above it can hold the tap
    // back.
    static void tap(const Node* node) {
        const Rect box = node->screenBox();
        touch.began({box.x + box.width / 2, box.y + box.height / 2});
        touch.ended({box.x + box.width / 2, box.y + box.height / 2});
    }
    static void pass(float seconds) {
        // Small frames instead of one long one, since the guide looks at the scene anew as frames
        // go by.
        for (; seconds > 0; seconds -= 0.05f) director.frame(0.05f);
    }

    // The scene owns these nodes; they are valid until the destructor forgets the scenes.
    Node* hub;
    MenuItem *menu, *other;
    std::string taps;
};
}  // namespace

TEST_F(GuideTest, ANewRoleWalksThroughTheChainAndAnOpenedSystemThroughItsOwnStep) {
    // Writes each main step once, followed by its sub-steps: " 15:123" is main step 15 with
    // sub-steps 1, 2 and 3. It ends when goNextStep() has ended the guide.
    const auto walk = [] {
        std::string steps;
        for (int last = 0; guideWindow.getIsGuide(); guideWindow.goNextStep()) {
            if (guideWindow.getMainStep() != last)
                steps += " " + std::to_string(last = guideWindow.getMainStep()) + ":";
            steps += std::to_string(guideWindow.getSubStep());
        }
        return steps;
    };
    // The step of an opened system stands alone: the guide ends after it and doesn't go on into
    // the chain.
    guideWindow.initStep(MainStepType::JingYingFuBen);
    EXPECT_EQ(walk(), " 15:123");
    // Steps that he could not follow to their end are passed over: here he has neither partners nor coins.
    guideWindow.initStep(MainStepType::FuBen1Battle);
    EXPECT_EQ(walk(), " 1:1 3:1234 5:12345 7:1234 10:123456 11:1234");
    guideWindow.initStep(MainStepType::XianMeng);
    EXPECT_EQ(walk(), " 18:1");
}

TEST_F(GuideTest, OnlyATapOnTheTargetGetsThroughAndLeadsOn) {
    guideWindow.initStep(MainStepType::ZhenRong);
    pass(0.5f);
    ASSERT_TRUE(guideWindow.getWindow());
    tap(other);
    // No frame runs before the tap, so the mask still stands and has to refuse a target that is
    // disabled.
    menu->setEnabled(false);
    tap(menu);
    EXPECT_EQ(taps, "");
    EXPECT_TRUE(guideWindow.isAt(MainStepType::ZhenRong, 1));
    menu->setEnabled(true);
    tap(menu);
    EXPECT_EQ(taps, "btnMenu2");
    // The target of sub-step 2 isn't in this hub, so no mask comes up and the other button can be
    // tapped again.
    EXPECT_FALSE(guideWindow.getWindow());
    tap(other);
    EXPECT_EQ(taps, "btnMenu2btnOther2");
}

TEST_F(GuideTest, StepsAsideForPopupsAndFollowsItsTarget) {
    guideWindow.initStep(MainStepType::ZhenRong);
    pass(0.5f);
    auto* popup = director.runningScene()->add(make<Layer>(), 100);
    // A mask layer above the hub is what makes the guide give way; once the popup is removed, its
    // own mask returns.
    addMaskLayer(*popup, true);
    pass(0.1f);
    EXPECT_FALSE(guideWindow.getWindow());
    popup->removeFromParent();
    pass(0.5f);
    ASSERT_TRUE(guideWindow.getWindow());
    menu->setPosition(500, 300);
    pass(0.1f);
    EXPECT_EQ(dynamic_cast<GuideMask&>(*guideWindow.getWindow()).hole(), menu->screenBox());
    // Only the target gets through the mask, so one that can't be tapped has to take the mask away
    // with it.
    menu->setEnabled(false);
    pass(0.1f);
    EXPECT_FALSE(guideWindow.getWindow()) << "the player would be stuck";
}

TEST_F(GuideTest, WhatSheSaysLeavesItsSubjectFree) {
    struct Case {
        const char *window, *button;
        std::vector<const char*> subject;
    };
    const Case cases[] = {{"partnerJinJiewin", "btn_Jinjie", {"cost"}},
                          {"partnerShengJiwin", "btn_ShengJi", {"cost"}},
                          {"selectItemWin", "btnFormation", {"labName", "labRace", "labLv", "labZiZhi"}}};
    for (const auto& [window, button, subject] : cases) {
        // Stands in the middle of the screen, (screen - layout) / 2 each way, because the boxes
        // below are compared in screen places.
        const auto layout = Layout::preview(window);
        layout->setPosition((director.size().width - layout->size().width) / 2,
                            (director.size().height - layout->size().height) / 2);
        hub->addChild(layout);
        pass(1);  // it opens
        auto* const mask = hub->add(make<GuideMask>("就是这位了", nullptr));
        mask->setHole(*layout->get(button), *layout);
        for (const char* const part : subject) {
            // An area of 0 means that the bubble covers nothing of the part; touching edges are
            // allowed.
            const Rect common = mask->find("bubble")->screenBox().intersection(layout->get(part)->screenBox());
            EXPECT_EQ(common.width * common.height, 0) << window << " " << part;
        }
        layout->removeFromParent();
        mask->removeFromParent();
    }
}

// As he left it or, if he has played on elsewhere, where he still has something to learn.
TEST_F(GuideTest, GoesOnForTheSamePlayerAsFarAsHeNeedsIt) {
    // The guide's position is kept on disk, so the test needs a folder of its own before the first
    // step is saved.
    files.setRoot(ownFolder());
    struct Case {
        const char* account;
        std::uint32_t server;
        std::uint16_t won;
        int goesOnAt;
    };
    // Acts as a fresh start of the game and returns main step * 10 + sub-step, or 0 without a
    // guide. Account, server and the instances won have to be set before goOn(), which decides by
    // them whether and where to go on.
    const auto logInAs = [](const char* account, std::uint32_t server, std::uint16_t won) {
        forgetPlayer();
        loginData.accountName = account;
        Config.ServerID = server;
        playerInfo.setCompleteInstanceID(won);
        guideWindow.goOn();
        return guideWindow.getIsGuide() ? guideWindow.getMainStep() * 10 + guideWindow.getSubStep() : 0;
    };
    for (const auto& [account, server, won, goesOnAt] :
         {Case{"lan", 1, 2, 51}, Case{"lan", 1, 3, 54}, Case{"lan", 1, 40, 0}, Case{"he", 1, 2, 0},
          Case{"lan", 2, 2, 0}}) {
        // Saves the same position anew for each case: sub-step 2 of main step 5. With 2 instances
        // won he goes on at 51, with 3 at 54, and with 40 there is nothing left to learn. Another
        // account or server doesn't take the position over.
        logInAs("lan", 1, 2);
        guideWindow.initStep(MainStepType::FuBen34Battle);
        guideWindow.goNextStep();
        EXPECT_EQ(logInAs(account, server, won), goesOnAt) << account << server << " " << won;
    }
    logInAs("lan", 1, 2);
    guideWindow.setIsGuide(false);
    EXPECT_EQ(logInAs("lan", 1, 2), 0) << "it has ended";
    logIn(7, 7);
    // Level 8 has main step 12 to show. It is still due after forgetPlayer(), hence 121: step 12
    // from its first sub-step.
    playerInfoData.receivePlayerUpgrade({8});
    menuData.receiveHadOpenedSystem({});
    EXPECT_EQ(logInAs("lan", 1, 6), 121) << "he hasn't read yet of his level";
    // loginData outlives the test, so the next one would otherwise start with this account.
    loginData.accountName.clear();
}

TEST_F(GuideTest, OpenedSystemsAndLevelsStartTheirSteps) {
    struct Case {
        std::set<int> opened;
        int answer, step;
    };
    for (const Case& next : {Case{{SysytemID::Area}, SysytemID::Area, MainStepType::JingJiChang},
                             Case{{SysytemID::MingJiang}, 0, MainStepType::XianMoBaoJian},
                             Case{{SysytemID::Area, SysytemID::MingJiang}, SysytemID::Area, MainStepType::JingJiChang},
                             Case{{SysytemID::XiuXian}, 0, 0}}) {
        // Two of the cases expect the same step, so one left running from an earlier round could
        // pass for a new one.
        guideWindow.setIsGuide(false);
        // The answer and the step are separate: MingJiang starts a step yet answers 0, Area wins
        // when both are open, and XiuXian starts nothing.
        menuData.newOpenSystems() = next.opened;
        EXPECT_EQ(guideWindow.judgeIsGuide(), next.answer);
        EXPECT_EQ(guideWindow.getIsGuide() ? guideWindow.getMainStep() : 0, next.step);
    }
    // Level to main step, with 0 for a level that starts none.
    for (const auto& [level, step] : std::map<int, int>{{8, 12}, {9, 0}, {15, 15}, {25, 19}}) {
        guideWindow.setIsGuide(false);
        logIn(7, static_cast<std::uint16_t>(level));
        EXPECT_EQ(guideWindow.judgeLevelGuide(), step != 0);
        EXPECT_EQ(guideWindow.getIsGuide() ? guideWindow.getMainStep() : 0, step);
    }
}

// --- a new player who closes the game again and again
namespace {

class GuideGoesOn : public WholeClient {
protected:
    // Nothing but the disk and the server remember him then.
    void closeGame() {
        // Kept across loginOut() and put back, because the login that follows has to be for the
        // same player on the same server.
        const std::string account = loginData.accountName;
        const std::uint32_t serverID = Config.ServerID;
        loginOut();
        loginData.accountName = account;
        Config.ServerID = serverID;
        loginData.sendLogin();
        // At least one stretch of time passes before the login scene is looked at, then it goes on
        // until the scene has closed.
        do pass(0.1f);
        while (loginScene.isOpen());
    }

    static Point middle(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }
    static void tap(Point point) {
        touch.began(point);
        touch.ended(point);
    }
    // Reads on, skips the film, confirms what he has won: whatever a player does without being told.
    static void lookOn() {
        const Node& scene = *director.runningScene();
        if (createActionScene.isOpen() || scene.find("talks") || scene.find("xianjilv")) tap(Point{500, 100});
        for (const char* const button : {"btnSkip", "btnComplete", "btnConfirm"})
            if (const Node* const found = scene.find(button)) tap(middle(found->screenBox()));
    }
    // Null when there is no window and also when the window isn't a mask.
    static const GuideMask* hand() { return dynamic_cast<const GuideMask*>(guideWindow.getWindow()); }
    // One number for each position, 114 for main step 11 and sub-step 4, as long as sub-steps stay
    // below 10.
    static int position() { return guideWindow.getMainStep() * 10 + guideWindow.getSubStep(); }
};

}  // namespace

// At every position once: in its battle, before the server has heard of the last tap, or when the hand shows.
TEST_F(GuideGoesOn, WhereverTheGameIsClosed) {
    start();
    play(
        "until btnLogin\ntap btnReset\ntap account\ntype chenxiang\ntap password\ntype secret\ntap btnLogin\n"
        "until btnLoginSDK\ntap btnLoginSDK\nuntil btnCheck\nwait 1\ntap btnCheck\nwait 2");
    // The second value tells whether he was in battle, so one position can be closed twice: once
    // fighting and once not.
    std::set<std::pair<int, bool>> closedAt;
    constexpr int longest = 1000;  // a fight takes minutes
    int last = 0, idle = 0;
    while (guideWindow.getIsGuide() && idle < longest) {
        pass(0.3f);
        const int now = position();
        // Counts the rounds without a new position. At 0.3 seconds a round, 1000 of them are 300
        // seconds of play before the test gives up.
        idle = now == std::exchange(last, now) ? idle + 1 : 0;
        const bool fights = sceneManage.currentScene() == SceneID::BattleSceneID;
        // An odd sub-step is closed as soon as it is seen, right after the tap that led there; an
        // even one waits for the hand or a battle. The insert succeeds once for each pair, so when
        // he comes back to a position, even an earlier one, he plays on and the loop can end.
        if ((fights || hand() || now % 2) && closedAt.insert({now, fights}).second)
            closeGame();
        else if (hand())
            tap(middle(hand()->hole()));
        else
            lookOn();
    }
    EXPECT_LT(idle, longest) << "nothing leads on from " << last;
    EXPECT_EQ(playerInfo.getCompleteInstanceID(), 6);
    EXPECT_EQ(formationData.getUpFormationNum(), 3);
    EXPECT_TRUE(instanceData.chestIsClaimed(3, 1, 1));
    // The end has to last as well: another login must not bring the guide back.
    closeGame();
    EXPECT_FALSE(guideWindow.getIsGuide()) << position();
}

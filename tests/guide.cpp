#include <gtest/gtest.h>

#include "client/config/config.h"
#include "client/guide/guideMask.h"
#include "client/guide/guideSteps.h"
#include "client/guide/guideWindow.h"
#include "client/lib/commonLib.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/touch.h"

namespace {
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
        item->onTap([this, name](std::int64_t, MenuItem*) {
            taps += std::string(name) + std::to_string(guideWindow.getSubStep());
        });
        return item;
    }
    static void tap(const Node* node) {
        const Rect box = node->screenBox();
        touch.began({box.x + box.width / 2, box.y + box.height / 2});
        touch.ended({box.x + box.width / 2, box.y + box.height / 2});
    }
    static void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) director.frame(0.05f);
    }

    Node* hub;
    MenuItem *menu, *other;
    std::string taps;
};
}  // namespace

TEST_F(GuideTest, ANewRoleWalksThroughTheChainAndAnOpenedSystemThroughItsOwnStep) {
    const auto walk = [] {
        std::string steps;
        for (int last = 0; guideWindow.getIsGuide(); guideWindow.goNextStep()) {
            if (guideWindow.getMainStep() != last)
                steps += " " + std::to_string(last = guideWindow.getMainStep()) + ":";
            steps += std::to_string(guideWindow.getSubStep());
        }
        return steps;
    };
    guideWindow.initStep(MainStepType::JingYingFuBen);
    EXPECT_EQ(walk(), " 15:123");
    // Steps that he could not follow to their end are passed over.
    constexpr const char* chain[] = {"1:1",    "2:123456", "3:1234",  "4:12345",   "5:12345", "6:123",
                                     "7:1234", "8:12345",  "9:12345", "10:123456", "11:1234"};
    std::string playable;
    for (int step = 1; step <= 11; ++step)
        if (canBePlayed(step)) playable += std::string(" ") + chain[step - 1];
    guideWindow.initStep(MainStepType::FuBen1Battle);
    EXPECT_EQ(walk(), playable);
    guideWindow.initStep(MainStepType::XianMeng);
    EXPECT_EQ(walk(), " 18:1");
}

TEST_F(GuideTest, OnlyATapOnTheTargetGetsThroughAndLeadsOn) {
    guideWindow.initStep(MainStepType::ZhenRong);
    pass(0.5f);
    ASSERT_TRUE(guideWindow.getWindow());
    tap(other);
    menu->setEnabled(false);
    tap(menu);
    EXPECT_EQ(taps, "");
    EXPECT_TRUE(guideWindow.isAt(MainStepType::ZhenRong, 1));
    menu->setEnabled(true);
    tap(menu);
    EXPECT_EQ(taps, "btnMenu2");
    EXPECT_FALSE(guideWindow.getWindow());
    tap(other);
    EXPECT_EQ(taps, "btnMenu2btnOther2");
}

TEST_F(GuideTest, StepsAsideForPopupsAndFollowsItsTarget) {
    guideWindow.initStep(MainStepType::ZhenRong);
    pass(0.5f);
    auto* popup = director.runningScene()->add(make<Layer>(), 100);
    addMaskLayer(*popup, true);
    pass(0.1f);
    EXPECT_FALSE(guideWindow.getWindow());
    popup->removeFromParent();
    pass(0.5f);
    ASSERT_TRUE(guideWindow.getWindow());
    menu->setPosition(500, 300);
    pass(0.1f);
    EXPECT_EQ(dynamic_cast<GuideMask&>(*guideWindow.getWindow()).hole(), menu->screenBox());
    menu->setEnabled(false);
    pass(0.1f);
    EXPECT_FALSE(guideWindow.getWindow()) << "the player would be stuck";
}

TEST_F(GuideTest, WhatSheSaysLeavesThePriceFree) {
    constexpr std::pair<const char*, const char*> shops[] = {{"partnerJinJiewin", "btn_Jinjie"},
                                                             {"partnerShengJiwin", "btn_ShengJi"}};
    for (const auto& [window, button] : shops) {
        const auto layout = Layout::read(window);
        layout->setPosition((director.size().width - layout->size().width) / 2,
                            (director.size().height - layout->size().height) / 2);
        hub->addChild(layout);
        auto* const mask = hub->add(make<GuideMask>("花些铜钱", nullptr));
        mask->setHole(layout->get(button)->screenBox(), *layout);
        const Rect common = mask->find("bubble")->screenBox().intersection(layout->get("cost")->screenBox());
        EXPECT_EQ(common.width * common.height, 0) << window;
        layout->removeFromParent();
        mask->removeFromParent();
    }
}

TEST_F(GuideTest, GoesOnAfterALogOutForTheSamePlayerOnly) {
    struct Case {
        std::uint32_t server;
        std::uint64_t player;
        bool startedAnew, runs;
    };
    for (const Case& next :
         {Case{1, 7, false, true}, Case{1, 8, false, false}, Case{2, 7, false, false}, Case{1, 8, true, true}}) {
        Config.ServerID = 1;
        logIn(7);
        guideWindow.initStep(MainStepType::ZhenRong);
        pass(0.1f);
        forgetPlayer();
        Config.ServerID = next.server;
        // A new role's tutorial starts before its record comes.
        if (next.startedAnew) guideWindow.initStep(MainStepType::FuBen1Battle);
        pass(0.1f);
        logIn(next.player);
        EXPECT_EQ(guideWindow.getIsGuide(), next.runs) << next.server << " " << next.player;
        pass(0.1f);
        EXPECT_EQ(guideWindow.getIsGuide(), next.runs) << next.server << " " << next.player;
        forgetPlayer();
    }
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
        guideWindow.setIsGuide(false);
        menuData.newOpenSystems() = next.opened;
        EXPECT_EQ(guideWindow.judgeIsGuide(), next.answer);
        EXPECT_EQ(guideWindow.getIsGuide() ? guideWindow.getMainStep() : 0, canBePlayed(next.step) ? next.step : 0);
    }
    for (const auto& [level, step] : std::map<int, int>{{8, 12}, {9, 0}, {15, 15}, {25, 19}}) {
        guideWindow.setIsGuide(false);
        logIn(7, static_cast<std::uint16_t>(level));
        const int runs = canBePlayed(step) ? step : 0;
        EXPECT_EQ(guideWindow.judgeLevelGuide(), runs != 0);
        EXPECT_EQ(guideWindow.getIsGuide() ? guideWindow.getMainStep() : 0, runs);
    }
}

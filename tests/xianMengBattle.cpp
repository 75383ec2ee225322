/*
 * Tests the record of a battle from its bytes to the end of its showing. The first test decodes a
 * packet written by hand; the others build records in memory and let playToEnd run them through
 * the battle scene until the settlement window opens. Closing that window ends the battle scene as
 * well, which the last test checks by its end function. Time passes only as the tests step it, so
 * long battles are over quickly.
 */
#include "model/packets/xianMengBattle.h"

#include <gtest/gtest.h>

#include "client/battle/instanceSettlementWindow.h"
#include "client/battle/xianMengBattleScene.h"
#include "client/loading/loadingWindow.h"
#include "engine/director.h"
#include "engine/mainThread.h"
#include "engine/random.h"

using packet::XianMengBattle;
using namespace std::string_literals;

TEST(XianMengBattle, ArrivesByteByByte) {
    XianMengBattle battle;
    // Numbers come with the low byte first: e8 03 00 00 is 1000. Each list starts with its length
    // in one byte, a text with its length in two. The suffix s is needed because the zeros inside
    // would otherwise end the string.
    ASSERT_TRUE(
        engine::decode("\x01\x01"
                       "\x01\x04\x02\0ab\xe8\x03\0\0\x1c\0\x01"
                       "\x01\x04\x01\x05\0\0\0"
                       "\x01\x04"
                       "\x01\x02\x03"s,
                       battle));
    const auto& huiHe = battle.huiHeInfoAry.at(0);
    EXPECT_EQ(huiHe.xianMengPlayerAry.at(0).name, "ab");
    EXPECT_EQ(huiHe.xianMengPlayerAry.at(0).HP, 1000u);
    EXPECT_EQ(huiHe.xianMengPlayerAry.at(0).image, 28);
    EXPECT_EQ(huiHe.hurtInfoAry.at(0).hurt, 5u);
    EXPECT_EQ(huiHe.removePlayerAry.at(0), 4);
    EXPECT_EQ(huiHe.winInfoAry.at(0).winNum, 3);
}

namespace {
// Plays a record until its settlement shows.
void playToEnd(const XianMengBattle& battle) {
    xianMengBattleScene.receiveXianMengBattle(battle);
    // Loading goes on through posted work, so this has to run it; frames of no length let the
    // window close without moving the battle on.
    while (loadingWindow.isOpen()) {
        runPosted();
        director.frame(0);
    }
    // Gives up after 300 seconds of battle, so that a record that never ends fails the test
    // instead of hanging it.
    for (int frame = 0; frame < 3000 && !instanceSettlementWindow.isOpen(); ++frame) stepAllActions(0.1f);
    ASSERT_TRUE(instanceSettlementWindow.isOpen());
}
}  // namespace

// The server may go on naming him: he lies there.
TEST(XianMengBattle, NobodyRisesFromTheDead) {
    director.pushScene(make<Scene>());
    const XianMengBattle::Player fallen{1, "a", 10, 13, 0};
    // The first bout takes all of his 10 HP. The second names him with 10 again and hits him once
    // more, and his bar must stay hidden.
    playToEnd({BattleResult::Win, {{{fallen}, {{1, 1, 10}}, {}, {}}, {{fallen}, {{1, 1, 1}}, {}, {}}}});
    EXPECT_FALSE(xianMengBattleScene.getScene()->get("battle_hpBar_1")->visible());
    director.frame(0.1f);
    instanceSettlementWindow.popWindow();
    director.forgetAllScenes();
}

// Hits on nobody, twice on somebody, on the fallen; leavers who aren't there; bouts and records without anything.
TEST(XianMengBattle, EveryRecordEnds) {
    director.pushScene(make<Scene>());
    // A fixed seed, so a record that fails comes again in the next run.
    engine::Random random(7);
    const auto number = [&](int last) { return static_cast<std::uint8_t>(random.between(0, last)); };
    for (int round = 0; round < 4; ++round) {
        XianMengBattle battle{BattleResult::Win, {}};
        // The four rounds have 0, 30, 60 and 0 bouts. The last one shows that an empty record also
        // ends after a long one.
        for (int bouts = 30 * (round % 3); bouts > 0; --bouts) {
            XianMengBattle::HuiHe huiHe;
            // Players, hits, leavers and winners draw their numbers apart from each other from the
            // same small range, so they often match and often miss.
            for (int count = number(6); count > 0; --count)
                huiHe.xianMengPlayerAry.push_back({number(7), std::string(1, 'a' + number(2)), number(50), 13, 0});
            for (int count = number(6); count > 0; --count)
                huiHe.hurtInfoAry.push_back({number(7), number(2), number(60)});
            for (int count = number(2); count > 0; --count) huiHe.removePlayerAry.push_back(number(7));
            for (int count = number(2); count > 0; --count) huiHe.winInfoAry.push_back({number(7), number(4)});
            battle.huiHeInfoAry.push_back(huiHe);
        }
        int ended = 0;
        SCOPED_TRACE(round);
        // The function holds a local of this round, so it has to run before the round is over;
        // closing the settlement does that.
        xianMengBattleScene.setEndFun([&] { ++ended; });
        playToEnd(battle);
        director.frame(0.1f);
        instanceSettlementWindow.popWindow();
        EXPECT_EQ(ended, 1);
        EXPECT_FALSE(xianMengBattleScene.isOpen());
    }
    director.forgetAllScenes();
}

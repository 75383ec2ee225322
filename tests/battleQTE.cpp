/*
 * Starts the battle's quick-time event over a hero and a foe, feeds it simulated touches and
 * checks the two values that it reports at its end: the place of whoever is struck and the number
 * of hits. The fixture's constructor starts the event and lets 0.6 seconds pass before the test
 * touches anything. The callback writes into target and hits, so -1 there means that the event is
 * still going on.
 */
#include "client/battle/battleQTE.h"

#include <gtest/gtest.h>

#include "client/battle/battlePlayer.h"
#include "engine/director.h"
#include "engine/touch.h"
#include "model/enumerations.h"

namespace {

struct QuickTime : testing::Test {
    QuickTime() {
        director.pushScene(make<Scene>());
        const auto scene = director.runningScene();
        const auto made = make<BattleMap>("battleMap_3");
        scene->addChild(made);
        map = made.get();
        const auto place = [&](std::uint8_t pos, std::uint8_t type, std::uint16_t templateID) {
            return map->addPlayer(std::make_shared<Mobile>(
                Mobile{.MobileType = type, .MobileItemID = templateID, .HP = 100, .Pos = pos, .CurHP = 100}));
        };
        const auto& hero = *place(2, MobileType::Player, 1)->getMobile();
        const Node& node = *place(8, MobileType::Monster, 311)->touchNode();
        // Touches come in screen coordinates, so the middle of the foe's touch node is converted
        // once here.
        foe = node.toScreenSpace({node.size().width / 2, node.size().height / 2});
        showFaBaoQTE(*scene, *map, hero, 37, 0, [this](std::uint8_t pos, int count) {
            target = pos;
            hits = count;
        });
        pass(0.6f);
    }
    ~QuickTime() override { director.forgetAllScenes(); }
    static void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) director.frame(0.05f);
    }
    // The finger turns over the foe that often.
    void stroke(int times) const {
        touch.began(foe);
        // The offsets go +20, -20, +20, -20, so four moves make four hits.
        for (int time = 0; time < times; ++time) touch.moved(foe + Point{time % 2 ? -20.f : 20.f, 0});
    }
    BattleMap* map;
    Point foe;
    int target = -1, hits = -1;
};

}  // namespace

TEST_F(QuickTime, EachTurnOverTheFoeIsAHit) {
    stroke(4);
    touch.moved(foe + Point{-30, 0});  // on in the same way
    EXPECT_EQ(target, -1);
    touch.ended(foe);
    EXPECT_EQ(target, 8);
    EXPECT_EQ(hits, 4);
    EXPECT_TRUE(map->player(2)->visible());
    EXPECT_TRUE(map->player(8)->visible());
}

TEST_F(QuickTime, ItEndsByItselfAfterMoreThanThirtyHits) {
    stroke(40);
    // No finger is lifted: the first count above thirty, 31, ends it, and the other nine turns are
    // ignored.
    pass(1);
    EXPECT_EQ(hits, 31);
}

TEST_F(QuickTime, WhoeverTouchesNobodyAimsAtNobody) {
    touch.began({20, 700});
    touch.ended({20, 700});
    // It has ended without a target, which is 0 and not -1.
    EXPECT_EQ(target, 0);
    EXPECT_EQ(hits, 0);
}

TEST_F(QuickTime, WhoStandsInFrontIsStruck) {
    const auto behind = std::make_shared<Mobile>(*map->player(8)->getMobile());
    behind->Pos = 7;
    // Both stand at the same spot, so only the order in depth decides between 7 and 8.
    map->addPlayer(behind)->setPosition(map->player(8)->position());
    stroke(4);
    touch.ended(foe);
    EXPECT_EQ(target, 8);
}

TEST_F(QuickTime, ATapAimsWithoutAHit) {
    touch.began(foe);
    touch.ended(foe);
    EXPECT_EQ(target, 8);
    EXPECT_EQ(hits, 0);
}

TEST_F(QuickTime, TimeRunsOutAlsoWhileTheFingerIsDown) {
    stroke(2);
    // With the 0.6 seconds of the constructor it still runs after about 4.6 seconds and is over
    // after 5.6.
    pass(4);
    EXPECT_EQ(target, -1);
    pass(1);
    EXPECT_EQ(target, 8);
    EXPECT_EQ(hits, 2);
    touch.ended(foe);
}

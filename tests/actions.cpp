/*
 * Drives the engine's actions by hand and checks where nodes end up and in which order calls are
 * made. The fixture puts one scene with one node before the director. note() makes an action that
 * writes a word into heard, so the order of events becomes a string to compare, and
 * director.frame(seconds) lets the time pass. The easing test needs no director: it starts and
 * updates an action itself.
 */
#include "engine/actions.h"

#include <gtest/gtest.h>

#include "engine/director.h"

using namespace engine;

class ActionsTest : public testing::Test {
protected:
    ActionsTest() { director.pushScene(scene); }
    ~ActionsTest() override { director.forgetAllScenes(); }
    ActionPointer note(std::string word) {
        return call([this, word] { heard += word + " "; });
    }

    std::shared_ptr<Scene> scene = make<Scene>();
    Node* node = scene->add(make<Node>());
    std::string heard;
};

TEST_F(ActionsTest, WhatIsLeftOfAFrameGoesIntoTheNextPiece) {
    // In 0.75 s the first move takes 0.5, and the 0.25 left carries the second to y = 25. The next
    // 1.25 s finish that with 0.5 to spare, enough for one "again"; the last second holds the
    // other two.
    node->runAction(sequence(moveTo(0.5f, {100, 0}), note("there"), spawn(moveBy(1, {0, 100}), delay(0.25f)),
                             repeat(sequence(delay(0.5f), note("again")), 3), note("end")));
    director.frame(0.75f);
    EXPECT_EQ(node->position(), (Point{100, 25}));
    director.frame(1.25f);
    EXPECT_EQ(node->position(), (Point{100, 100}));
    EXPECT_EQ(heard, "there again ");
    director.frame(1);
    EXPECT_EQ(heard, "there again again again end ");
}

TEST_F(ActionsTest, ANodeMayActFromItsConstructorOn) {
    struct Walker : Node {
        Walker() { runAction(moveTo(1, {100, 0})); }
    };
    Node* const walker = scene->add(make<Walker>());
    walker->runAction(note("too"));
    director.frame(1);
    EXPECT_EQ(walker->position(), (Point{100, 0}));
    EXPECT_EQ(heard, "too ");
}

TEST_F(ActionsTest, NothingMoreHappensOnceItsNodeWasStoppedOrRemoved) {
    const auto run = [&](std::function<void()> end) {
        heard.clear();
        node = scene->add(make<Node>());
        // end comes first in the spawn, so neither its neighbour, nor what follows, nor the node's
        // other action may run after it. The second frame would show one that came late.
        node->runAction(sequence(spawn(call(std::move(end)), note("beside")), note("after")));
        node->runAction(note("other"));
        director.frame(0.1f);
        director.frame(0.1f);
        return heard;
    };
    EXPECT_EQ(run([&] { node->stopAllActions(); }), "");
    EXPECT_EQ(run([&] { node->removeFromParent(); }), "");
    EXPECT_EQ(run([&] { scene->removeAllChildren(); }), "");
    EXPECT_EQ(run([&] { throw std::runtime_error("only this call ends"); }), "beside after other ");

    // Taken out on purpose, it rests and goes on when it is put back.
    std::shared_ptr<Node> kept;
    EXPECT_EQ(run([&] {
                  kept = node->shared_from_this();
                  node->removeFromParent(false);
              }),
              "");
    scene->addChild(kept);
    director.frame(0.1f);
    EXPECT_EQ(heard, "beside after other ");
}

TEST_F(ActionsTest, ForeverDoesNotHangOnWhatTakesNoTime) {
    node->runAction(forever(note("tick")));
    // The action above takes no time and so runs once a frame. This one is due at 0.4, 0.8 and 1.2
    // s: twice in the first frame, once in the next.
    node->runAction(forever(sequence(delay(0.4f), note("tock"))));
    director.frame(1);
    EXPECT_EQ(heard, "tick tock tock ");
    director.frame(0.2f);
    EXPECT_EQ(heard, "tick tock tock tick tock ");
}

TEST_F(ActionsTest, MovesByAnOffsetAddUp) {
    node->runAction(moveBy(1, {100, 0}));
    // Halfway, y is 5 from the offset plus 40 from the top of the arc. At the end the arc is back
    // at 0 and only the offset of 10 stays.
    node->runAction(jumpBy(1, {0, 10}, 40, 1));
    director.frame(0.5f);
    EXPECT_EQ(node->position(), (Point{50, 45}));
    director.frame(0.5f);
    EXPECT_EQ(node->position(), (Point{100, 10}));
}

TEST_F(ActionsTest, AnotherNodeMayVanishUnderItsAction) {
    Node* other = scene->add(make<Node>());
    // Removing the target ends the inner sequence only: "moved" is lost, but the outer one goes on
    // to "end".
    node->runAction(sequence(target(other, sequence(moveBy(1, {10, 0}), note("moved"))), note("end")));
    director.frame(0.5f);
    EXPECT_EQ(other->position(), (Point{5, 0}));
    other->removeFromParent();
    director.frame(0.5f);
    EXPECT_EQ(heard, "end ");
}

TEST_F(ActionsTest, EndsWhereItShould) {
    const Bezier curve{{0, 0}, {50, 1000}, {100, 50}};
    const std::vector<Point> way{{0, 0}, {30, 70}, {100, 50}};
    for (const TimedPointer& action :
         {moveTo(1, {100, 50}), jumpTo(1, {100, 50}, 20, 3), bezierTo(1, curve), catmullRomTo(1, way),
          cardinalSplineBy(1, way, 0.5f), easeIn(moveTo(1, {100, 50}), 0.5f), easeBackOut(moveTo(1, {100, 50})),
          easeElasticInOut(moveTo(1, {100, 50})), easeBounceIn(moveTo(1, {100, 50}))}) {
        node->setPosition(0, 0);
        node->runAction(action);
        // 20 steps of 0.06 s go past the one second, so each action has to stop exactly on its end
        // and not beyond.
        for (int frame = 0; frame < 20; ++frame) director.frame(0.06f);
        EXPECT_EQ(node->position(), (Point{100, 50}));
    }
    node->setRotation(350);
    node->runAction(rotateTo(1, 20));
    // The short way from 350 to 20 leads over 360. Halfway is 365, which the remainder makes equal
    // to 5; the long way would be at 185.
    director.frame(0.5f);
    EXPECT_EQ(std::remainder(node->rotation() - 5, 360), 0);
}

TEST(Easing, CurvesHaveTheirShape) {
    // Gives the progress that the inner action receives when the eased one is at t.
    const auto at = [](const auto& ease, float t) {
        float shown = -1;
        const auto eased = ease(change(1, [&](Node&) { return [&](Node&, float progress) { shown = progress; }; }));
        auto node = make<Node>();
        eased->start(*node);
        eased->update(*node, t);
        return shown;
    };
    const auto squareIn = [](TimedPointer action) { return easeIn(action, 2); };
    const auto squareOut = [](TimedPointer action) { return easeOut(action, 2); };
    EXPECT_FLOAT_EQ(at(squareIn, 0.25f), 0.0625f);
    // easeOut takes the root where easeIn squares: 0.25 to the power of 1/2 is 0.5.
    EXPECT_FLOAT_EQ(at(squareOut, 0.25f), 0.5f);
    EXPECT_NEAR(at(easeSineOut, 1 / 3.f), 0.5f, 1e-5);
    EXPECT_NEAR(at(easeSineInOut, 0.5f), 0.5f, 1e-5);
    EXPECT_LT(at(easeExponentialIn, 0.5f), 0.05f);
    EXPECT_LT(at(easeBackIn, 0.3f), 0);
    EXPECT_GT(at(easeBackOut, 0.7f), 1);
    // A ball that falls touches the ground for the first time at 1 / 2.75.
    EXPECT_NEAR(at(easeBounceOut, 1 / 2.75f), 1, 1e-3);
    EXPECT_NEAR(at(easeBounceOut, 1.5f / 2.75f), 0.75f, 1e-3);
}

/*
 * Pins down how nodes live and die, how they are ordered and placed, and how the director runs
 * scenes. A node that dies with its parent is stale at once, while its memory stays until
 * emptyGraveyard(), so several tests look both before and after that call. The director is shared
 * by all tests, which is why those that push scenes end with forgetAllScenes().
 */
#include "engine/node.h"

#include <gtest/gtest.h>

#include "engine/actions.h"
#include "engine/director.h"
#include "engine/sprite.h"

using namespace engine;

TEST(Node, IsGoneForAllOnceItsParentIs) {
    auto root = make<Node>();
    Weak<Node> child;
    auto kept = make<Node>();
    {
        auto parent = make<Node>();
        // The parent alone owns this child, while kept is also held by the test. That shows both
        // ends: a weak pointer that turns false and an owned node that is no longer alive.
        child = parent->add(make<Node>());
        parent->addChild(kept);
        root->addChild(parent);
        EXPECT_TRUE(child);
    }
    root->removeAllChildren();
    EXPECT_FALSE(child);
    // Using a stale weak pointer throws instead of touching a dead node.
    EXPECT_THROW(child->name(), std::logic_error);
    // Who owns a node below learns that it is stale, now and after the memory has gone.
    EXPECT_FALSE(kept->alive());
    emptyGraveyard();
    EXPECT_FALSE(kept->alive());
}

TEST(Node, KeptWhenItsParentWentTakesItsNewPlace) {
    // The new place is taken once while the old parent's memory is still there and once after it
    // was freed.
    for (const bool sameFrame : {true, false}) {
        auto row = make<Node>(), otherRow = make<Node>(), frame = make<Node>();
        row->addChild(frame);
        // The raw pointer may be looked at only until emptyGraveyard(), so the check stands before
        // it.
        Node* const gone = row.get();
        row.reset();
        EXPECT_FALSE(Weak<Node>(gone));  // a callback that still runs may ask
        if (!sameFrame) emptyGraveyard();
        otherRow->addChild(frame);
        EXPECT_EQ(frame->parent(), otherRow.get());
        EXPECT_TRUE(frame->alive());
    }
}

TEST(Node, TakenOutOnPurposeCanBePutBack) {
    auto first = make<Node>(), second = make<Node>(), child = make<Node>();
    first->addChild(child);
    // A node that has a parent is not moved by adding it elsewhere; it stays with the first.
    second->addChild(child);
    EXPECT_EQ(child->parent(), first.get());
    // Passing false keeps the child usable, so it outlives its first parent and can be added
    // again.
    child->removeFromParent(false);
    first.reset();
    emptyGraveyard();
    second->addChild(child);
    EXPECT_TRUE(child->alive());
    EXPECT_EQ(child->parent(), second.get());
}

TEST(Node, DrawsDeeperLaterAndEqualInTheOrderOfAdding) {
    auto parent = make<Node>();
    for (const auto& [name, depth] : {std::pair{"c", 5}, {"a", 0}, {"d", 5}, {"b", 0}}) {
        auto child = make<Node>();
        child->setName(name);
        parent->addChild(child, depth);
    }
    // Setting a depth counts as adding anew, even if the depth is the same: a goes behind b, and
    // "abcd" becomes "bacd".
    parent->find("a")->setDepth(0);
    std::string order;
    for (const auto& child : parent->children()) order += child->name();
    EXPECT_EQ(order, "bacd");
}

TEST(Node, LayersArePlacedByTheirCornerAndTurnAroundTheirAnchor) {
    auto layer = make<Layer>();
    layer->setSize(100, 50);
    layer->setAnchor(0.5f, 0.5f);
    layer->setPosition(10, 20);
    // For a layer the position is the lower left corner, whatever the anchor. Scaling works around
    // the anchor at (60, 45): twice the size reaches from 60 - 100 = -40 and 45 - 50 = -5.
    EXPECT_EQ(layer->boundingBox(), (Rect{10, 20, 100, 50}));
    layer->setScale(2);
    EXPECT_EQ(layer->boundingBox(), (Rect{-40, -5, 200, 100}));
    auto node = make<Node>();
    node->setSize(100, 50);
    node->setAnchor(0.5f, 0.5f);
    node->setPosition(10, 20);
    // For a plain node the position is where the anchor lies: 10 - 50 = -40 and 20 - 25 = -5.
    EXPECT_EQ(node->boundingBox(), (Rect{-40, -5, 100, 50}));
    node->setRotation(90);  // clockwise: what was on the right is below
    // This point lies 50 to the right of the anchor. After the turn it is 50 below it, at (10, 20
    // - 50).
    const Point right = node->toScreen().apply({100, 25});
    EXPECT_NEAR(right.x, 10, 0.01);
    EXPECT_NEAR(right.y, -30, 0.01);
    const Point back = node->toNodeSpace(right);
    EXPECT_NEAR(back.x, 100, 0.01);
}

TEST(Director, CoveredScenesRestAndComeBack) {
    std::vector<std::string> events;
    const auto scene = [&](std::string name) {
        auto made = make<Scene>();
        made->setEventHandler([&events, name](NodeEvent event) {
            // Indexed by the event's value, so the names must stand in the order of NodeEvent.
            const char* names[] = {" enters", " shown", " leaves", " exits"};
            events.push_back(name + names[static_cast<int>(event)]);
        });
        return made;
    };
    director.pushScene(scene("home"));
    director.pushScene(scene("battle"));
    director.popScene();
    director.popScene();  // the last one stays
    EXPECT_EQ(events,
              (std::vector<std::string>{"home enters", "home shown", "home leaves", "home exits", "battle enters",
                                        "battle shown", "battle leaves", "battle exits", "home enters", "home shown"}));
    director.forgetAllScenes();
}

TEST(Director, SceneryMovesInStepsAndRestsBeneathAVeil) {
    const auto scene = make<Scene>();
    const auto turning = [](Node& parent) {
        auto* const node = parent.add(make<Node>());
        // 64 degrees a second make 16 for each step of 0.25 seconds, or two frames.
        node->runAction(forever(rotateBy(1, 64)));
        return node;
    };
    auto* const star = turning(*scene);
    auto* const window = scene->add(make<Layer>());
    auto* const veil = window->add(make<ColorLayer>(Color{}, 125));
    veil->setTouchHandler({.began = [](Point) { return true; }, .modal = true});
    veil->setVisible(false);
    // Added after the veil, so it is drawn above it and goes on turning while the star beneath
    // rests.
    auto* const light = turning(*window);
    director.pushScene(scene);
    director.setSceneryStep(0.25f);
    const auto after = [&](int frames) {
        while (frames--) director.frame(0.125f);
        return std::pair(star->rotation(), light->rotation());
    };
    // After one frame no step is full. After three, 0.375 seconds, one is: 16 degrees.
    EXPECT_EQ(after(1), std::pair(0.f, 0.f));
    EXPECT_EQ(after(2), std::pair(16.f, 16.f));
    veil->setVisible(true);
    // Eight frames make one second and four steps, 64 degrees for the light. The star stays at 16
    // and later goes on from there without catching up.
    EXPECT_EQ(after(5), std::pair(16.f, 64.f));
    veil->setVisible(false);
    EXPECT_EQ(after(2), std::pair(32.f, 80.f));
    director.setSceneryStep(0);
    director.forgetAllScenes();
}

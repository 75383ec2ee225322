/*
 * Runs the transitions 1 to 17 for one second each and follows the new scene through them. It has
 * to be the running scene at once, yet hears no touch until it has been told that the transition
 * is finished.
 */
#include "engine/transitions.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/display.h"
#include "engine/touch.h"

using namespace engine;

TEST(Transition, TheSceneRunsAtOnceAndTakesTouchesWhenItStandsStill) {
    display.openWindow("", 64, 48, true);
    // The types next to either end of the range give no scene at all.
    EXPECT_EQ(transitionScene(0, 1, make<Scene>()), nullptr);
    EXPECT_EQ(transitionScene(18, 1, make<Scene>()), nullptr);
    for (int type = 1; type <= 17; ++type) {
        director.pushScene(make<Scene>());
        auto scene = make<Scene>();
        int touches = 0;
        bool shown = false;
        scene->setTouchHandler({.began = [&](Point) { return ++touches > 0; }});
        scene->setEventHandler([&](NodeEvent event) { shown = event == NodeEvent::enterTransitionFinish; });
        director.replaceScene(transitionScene(type, 1, scene));
        EXPECT_EQ(director.runningScene(), scene.get());
        // Four frames of 0.25 seconds make up the whole second, so the end must come within the
        // last one. The touches begun before it must not be counted.
        for (int frame = 0; frame < 4; ++frame) {
            EXPECT_FALSE(shown);
            touch.began({});
            director.frame(0.25f);
        }
        EXPECT_TRUE(shown);
        touch.began({});
        touch.ended({});
        EXPECT_EQ(touches, 1);
        director.forgetAllScenes();
    }
    display.close();
}

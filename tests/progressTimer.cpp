/*
 * Checks that a progress bar keeps its percentage between 0 and 100 and that actions fill it over
 * time.
 */
#include "engine/progressTimer.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/actions.h"
#include "engine/director.h"

using namespace engine;

TEST(ProgressTimer, TakesWhateverADivisionBrings) {
    auto bar = make<ProgressTimer>();
    for (const auto& [given, shown] :
         {std::pair{40.f, 40.f}, {-5.f, 0.f}, {150.f, 100.f}, {INFINITY, 100.f}, {-INFINITY, 0.f}, {NAN, 0.f}}) {
        // None of the expected values is 50, so a call that was ignored would be noticed.
        bar->setPercentage(50);
        bar->setPercentage(given);
        EXPECT_EQ(bar->percentage(), shown) << given;
    }
}

TEST(ProgressTimer, FillsOverTimeFromWhereItStands) {
    auto scene = make<Scene>();
    auto* bar = scene->add(make<ProgressTimer>());
    director.pushScene(scene);
    bar->setPercentage(40);
    bar->runAction(sequence(progressTo(0.5f, 100), progressFromTo(0.5f, 0, 30)));
    // Half of the way from 40 to 100 is 70. The next 0.5 s ends the first action after 0.25 s, and
    // the rest brings the second one halfway from 0 to 30, to 15.
    director.frame(0.25f);
    EXPECT_FLOAT_EQ(bar->percentage(), 70);
    director.frame(0.5f);
    EXPECT_FLOAT_EQ(bar->percentage(), 15);
    director.forgetAllScenes();
}

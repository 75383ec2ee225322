/*
 * Steps schedulers by hand with chosen frame times and counts the calls. Three tests use a
 * Scheduler of their own; the two that go through director.frame use the shared one, which the
 * director drives, and have to take their timers off it again.
 */
#include "engine/scheduler.h"

#include <gtest/gtest.h>

#include "engine/director.h"

using namespace engine;

TEST(Scheduler, FiresAfterAWholeIntervalAndOnceAFrame) {
    Scheduler timers;
    int ticks = 0, frames = 0;
    timers.every(1, [&] { ++ticks; });
    timers.every(0.001f, [&] { ++frames; });
    // Two steps of 0.75 make 1.5: one tick, with 0.5 left, which the next 0.5 completes. A step of
    // 100 still ticks only once.
    timers.step(0.75f, 0.75f);
    EXPECT_EQ(ticks, 0);
    timers.step(0.75f, 0.75f);
    EXPECT_EQ(ticks, 1);
    timers.step(0.5f, 0.5f);  // what was left over counts
    EXPECT_EQ(ticks, 2);
    timers.step(100, 100);
    EXPECT_EQ(ticks, 3);
    EXPECT_EQ(frames, 4);
}

TEST(Scheduler, HoursOfShortFramesAddUp) {
    Scheduler timers;
    constexpr int hours = 4, framesASecond = 75;
    bool over = false;
    timers.after(hours * 3600, [&] { over = true; });
    int frames = 0;
    // This takes over a million steps, so the rounding errors of a plain float sum would add up.
    for (; !over; ++frames) timers.step(1.f / framesASecond, 0);
    EXPECT_NEAR(frames / framesASecond, hours * 3600, 1);
}

TEST(Scheduler, OnlyScaledTimersFollowTheBattlesSpeed) {
    int clock = 0, scaled = 0;
    const auto first = scheduler.every(3, [&] { ++clock; });
    const auto second = scheduler.every(
        3, [&] { ++scaled; }, Scheduler::Pace::scaled);
    director.setTimeScale(3);
    // Triple speed turns one second into three for the scaled timer alone. The next frame brings
    // 600 real seconds, which only the other one sees.
    director.frame(1);
    EXPECT_EQ(clock, 0);
    EXPECT_EQ(scaled, 1);
    director.frame(0.1f, 600);  // the phone slept
    EXPECT_EQ(clock, 1);
    EXPECT_EQ(scaled, 1);
    scheduler.remove(first);
    scheduler.remove(second);
    director.setTimeScale(1);
}

TEST(Scheduler, CallbacksMayStartAndRemoveTimers) {
    Scheduler timers;
    std::string calls;
    Scheduler::Timer self = 0, other = 0, restarted = 0;
    self = timers.every(1, [&, kept = std::make_shared<int>(7)] {
        calls += "self ";
        // The callback removes itself while it runs, and the hundred new timers may move the
        // scheduler's storage; what it has captured must live until it returns.
        timers.remove(self);
        timers.remove(other);
        for (int index = 0; index < 100; ++index) restarted = timers.after(1, [&] { calls += "."; });
        EXPECT_EQ(*kept, 7);
    });
    other = timers.every(1, [&] { calls += "other "; });
    timers.step(1, 1);
    EXPECT_EQ(calls, "self ");
    EXPECT_FALSE(timers.running(self));
    EXPECT_TRUE(timers.running(restarted));
    timers.step(1, 1);
    timers.step(1, 1);
    EXPECT_EQ(calls, "self " + std::string(100, '.'));
    EXPECT_FALSE(timers.running(restarted));
}

TEST(Scheduler, WhatHasBeenLetGoHearsNoMore) {
    struct Keeper {
        ~Keeper() { scheduler.remove(timer); }
        Scheduler::Timer timer = 0;
    };
    int calls = 0;
    auto window = std::make_shared<Keeper>();
    window->timer = scheduler.eachFrame([&](float) { ++calls; });
    director.frame(1);
    destroyLater(std::move(window));
    director.frame(1);
    EXPECT_EQ(calls, 1);
}

/*
 * Checks that a simulated clock moves by what it is told, that dates follow the time zone, and
 * that posted callbacks run in batches.
 */
#include "engine/clock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/mainThread.h"

using namespace engine;

TEST(Clock, ASimulatedOneMovesOnlyWhenTold) {
    clock::simulate(1'700'000'000);
    clock::advance(0.75);
    EXPECT_EQ(clock::now(), 1'700'000'000);
    clock::advance(0.5);
    EXPECT_EQ(clock::now(), 1'700'000'001);
    EXPECT_EQ(clock::seconds(), 1.25);
}

TEST(Clock, TellsTheDateOfTheDevicesTimeZone) {
    // POSIX counts offsets westward, so CST-8 lies eight hours east of UTC: 22:13:20 on the 14th
    // there is 06:13:20 on the 15th here.
    setenv("TZ", "CST-8", 1);
    tzset();
    EXPECT_EQ(clock::localText(1'700'000'000), "2023-11-15 06:13:20");
    const clock::Date date = clock::localDate(1'700'000'000);
    // Sunday counts as 1, which makes this Wednesday 4.
    EXPECT_EQ(date.weekday, 4);
    EXPECT_EQ(date.hour, 6);
    EXPECT_EQ(clock::fromLocalDate(date), 1'700'000'000);
}

TEST(MainThread, WhatACallbackAsksForComesAFrameLater) {
    std::string order;
    nextFrame([&] {
        order += "a";
        nextFrame([&] { order += "c"; });
        // The throw must not keep the second callback from running in the same batch.
        throw std::runtime_error("broken");
    });
    nextFrame([&] { order += "b"; });
    EXPECT_EQ(order, "");
    EXPECT_TRUE(runPosted());
    EXPECT_EQ(order, "ab");
    EXPECT_TRUE(runPosted());
    EXPECT_EQ(order, "abc");
    EXPECT_FALSE(runPosted());
}

/*
 * Checks the range, the spread and the repeatability of the random numbers, with fixed seeds so
 * that each run sees the same draws.
 */
#include "engine/random.h"

#include <gtest/gtest.h>

#include <map>

using engine::Random;

TEST(Random, DrawsBothEndsAndAllEquallyOften) {
    Random random(1);
    std::map<std::int64_t, int> seen;
    for (int i = 0; i < 50000; ++i) ++seen[random.between(-2, 2)];
    ASSERT_EQ(seen.size(), 5u);
    // The standard deviation here is about 89, so 500 leaves ample room.
    for (const auto& [number, times] : seen) EXPECT_NEAR(times, 10000, 500) << number;
    double sum = 0;
    for (int i = 0; i < 10000; ++i) {
        const double fraction = random.fraction();
        ASSERT_TRUE(fraction >= 0 && fraction < 1);
        sum += fraction;
    }
    EXPECT_NEAR(sum, 5000, 100);
    EXPECT_EQ(random.between(5, 5), 5);
    // This range holds 2^64 numbers, a count that wraps to 0 in 64 bits. The draw only has to
    // return.
    random.between(INT64_MIN, INT64_MAX);
}

// The first draw of SplitMix64 for this seed is 13679457532755275413, on every device.
TEST(Random, ASeedGivesTheSameDrawsForever) {
    Random random(42);
    // The draw modulo 1000000 is 275413, and the lower end 1 is added.
    EXPECT_EQ(random.between(1, 1000000), 275414);
    random.seed(42);
    EXPECT_EQ(random.between(1, 1000000), 275414);
}

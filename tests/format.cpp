/*
 * Checks that format() converts each argument as its placeholder asks, whatever its type, and
 * gives the whole text back unchanged when text and argument don't fit.
 */
#include "engine/format.h"

#include <gtest/gtest.h>

using engine::format;

TEST(Format, FillsPlaceholders) {
    EXPECT_EQ(format("%d区    %s", 3, std::string("仙")), "3区    仙");
    // 575 / 100.0 is 5.75, and %d cuts it to 5 instead of rounding to 6.
    EXPECT_EQ(format("%d%%", 575 / 100.0), "5%");
    EXPECT_EQ(format("%02d:%02d|%-4d|%+d", 7, 65u, 3, 0), "07:65|3   |+0");
    EXPECT_EQ(format("%.1f %5.2f %s %s", 2.25, 3, 0.5, 7), "2.2  3.00 0.5 7");
    EXPECT_EQ(format("%s %d", UINT64_MAX, UINT64_MAX), "18446744073709551615 18446744073709551615");
    EXPECT_EQ(format("%d", "12"), "12");
    EXPECT_EQ(format("no place", 5), "no place");
}

TEST(Format, AWrongTextIsShownAsItIs) {
    for (const char* text : {"%d and %d", "100%", "%n%d", "%*d", "%999999999d", "%q", "%.d%", "%"})
        EXPECT_EQ(format(text, 1), text);
    EXPECT_EQ(format("%d", "twelve"), "%d");
    EXPECT_EQ(format("%d", 1e300), "%d");
}

/*
 * Checks the text helpers on small examples and sends bytes through uuencode and back.
 */
#include "client/lib/stringLib.h"

#include <gtest/gtest.h>

TEST(StringLib, DoesWhatItSays) {
    EXPECT_EQ(trim(" \t一 二\n"), "一 二");
    EXPECT_EQ(trim("  "), "");
    EXPECT_EQ(toWordArray("  one\ttwo  三 "), (std::vector<std::string_view>{"one", "two", "三"}));
    // What was put in isn't searched again: the first "aa" becomes "a" and the search goes on at
    // "ab". Starting over would give "ab".
    EXPECT_EQ(replaceAll("aaab", "aa", "a"), "aab");
    EXPECT_EQ(replaceAll("ab", "", "x"), "ab");
    EXPECT_TRUE(equali("Vip中", "vIP中"));
    EXPECT_FALSE(equali("vip", "vip1"));
    // Distances count characters. The missing one has three bytes, yet costs 1.
    EXPECT_EQ(levenshtein("孙悟空", "孙悟"), 1u);
    EXPECT_EQ(levenshtein("kitten", "sitting"), 3u);
    EXPECT_EQ(levenshtein("", "abc"), 3u);
}

TEST(StringLib, EncodesAnyBytes) {
    EXPECT_EQ(uuencode("Cat"), "#0V%T\n");
    // A line of uuencode holds 45 bytes, so lengths around that try the line break, and the small
    // ones try incomplete groups of three. The bytes include 0 and values above 127.
    for (const std::size_t length : {0, 1, 2, 44, 45, 46, 200}) {
        std::string bytes;
        while (bytes.size() < length) bytes += static_cast<char>(bytes.size() * 37);
        EXPECT_EQ(uudecode(uuencode(bytes)), bytes);
    }
}

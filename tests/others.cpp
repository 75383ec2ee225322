// The players whom the server itself plays.
#include "server/others.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "model/roleRules.h"
#include "model/stopWords.h"

// The one set gathers names from servers 1 and 4 together, so a name that both of them use fails
// too. The level starts anew at 60 for each server; neighbours may be equal, but a rise from one
// number to the next fails.
TEST(Others, HaveNamesOfTheirOwnAndGrowWeakerFromTheFirstToTheLast) {
    std::set<std::string> names;
    for (const std::uint16_t serverID : {1, 4})
        for (int number = 1, level = 60; number <= otherCount; ++number) {
            const Other& other = otherOn(serverID, number);
            EXPECT_TRUE(names.insert(other.playerName).second) << other.playerName;
            EXPECT_LE(other.playerName.size(), longestRoleName);
            EXPECT_FALSE(holdsStopWord(other.playerName)) << other.playerName;
            // Addresses are compared: findOther has to return the very entry that otherOn refers
            // to, not an equal one.
            EXPECT_EQ(findOther(other.playerID), &other);
            EXPECT_LE(other.playerLv, level);
            level = other.playerLv;
        }
    EXPECT_EQ(otherOn(1, otherCount).playerLv, 12);
}

TEST(Others, AreFoundByWhatIsKnownOfThem) {
    EXPECT_EQ(findOther(0), nullptr);
    EXPECT_EQ(findOther((std::uint64_t{1} << 32) + 1), nullptr);  // a real player
    EXPECT_EQ(findOther(otherOn(1, otherCount).playerID + 1), nullptr);
    const Other& other = otherOn(4, 100);
    EXPECT_EQ(findOtherByName(4, other.playerName), &other);
    EXPECT_EQ(findOtherByName(1, other.playerName), nullptr);
    EXPECT_EQ(otherOn(1, firstOtherOfLevel(31)).playerLv, 31);
    // This neighbour proves that 31 begins exactly there, which works only because levels don't
    // rise along the numbers.
    EXPECT_GT(otherOn(1, firstOtherOfLevel(31) - 1).playerLv, 31);
    EXPECT_EQ(fightersOf(other).size(), other.partnerIDs.size());
}

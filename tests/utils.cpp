/*
 * Checks small helpers for text, bits and identifiers with fixed inputs, and the random identifier
 * by its form.
 */
#include "engine/utils.h"

#include <gtest/gtest.h>

#include "engine/uuid.h"

using namespace engine;

TEST(Utils, SplitKeepsEmptyPieces) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(split("1,,3,", ','), (Pieces{"1", "", "3", ""}));
    EXPECT_EQ(split("", ','), (Pieces{""}));
}

TEST(Utils, BitsReachAsFarAsTheMask) {
    EXPECT_TRUE(IsSet(Set(0u, 31), 31));
    // All eight bits are set, but bit 8 lies outside the type and counts as unset.
    EXPECT_FALSE(IsSet(std::uint8_t{255}, 8));
    // Bit 7 is worth 128, and bit 0 stays set.
    EXPECT_EQ(Set(std::uint8_t{1}, 7), 129);
}

TEST(Utils, WebAddressesTakeAnyText) { EXPECT_EQ(percentEncoded("a b&c=仙/~"), "a%20b%26c%3D%E4%BB%99%2F~"); }

TEST(Uuid, HasTheFormOfVersionFour) {
    const std::string uuid = makeUuid();
    const std::string form = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    ASSERT_EQ(uuid.size(), form.size());
    for (std::size_t i = 0; i < form.size(); ++i) {
        // An x allows any hexadecimal digit in capitals, y only the four variant digits; other
        // characters must match exactly.
        const std::string allowed = form[i] == 'x' ? "0123456789ABCDEF" : form[i] == 'y' ? "89AB" : form.substr(i, 1);
        EXPECT_NE(allowed.find(uuid[i]), allowed.npos) << uuid;
    }
    EXPECT_NE(uuid, makeUuid());
}

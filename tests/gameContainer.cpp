/*
 * Tests GameContainer without a window or server: which entry holds a position, when the container
 * is full, and how stacks of one template are added up.
 */
#include "client/bag/gameContainer.h"

#include <gtest/gtest.h>

namespace {

GameContainer::Item stack(std::uint16_t templateID, int pos, int count = 1) {
    // The item's ID follows from its position, so entries at different positions have different
    // IDs.
    return std::make_shared<PlayerItem>(1000u + static_cast<unsigned>(pos), templateID, pos, count);
}

}  // namespace

TEST(GameContainer, KeepsWhatSitsAtAPosition) {
    GameContainer bag;
    for (int pos : {1, 2, 3, 5}) bag.addItem(stack(7, pos));
    // Position 3 is taken, so the newcomer is turned away.
    bag.addItem(stack(8, 3));
    EXPECT_EQ(bag.getPlayerItemByPos(3)->ItemTemplateID, 7);
    EXPECT_EQ(bag.Count(), 4);
    EXPECT_EQ(bag.getFirstEmptyPos(), 4);
    bag.removeItem(1);
    // Removing from an empty position changes nothing.
    bag.removeItem(1);
    EXPECT_EQ(bag.Count(), 3);
}

TEST(GameContainer, IsFullWhenAnotherEntryWouldNotFit) {
    GameContainer bag;
    for (int pos = 1; pos <= 200; ++pos) bag.addItem(stack(7, pos));
    EXPECT_FALSE(bag.IsFull());
    // The argument is the number of further entries: 200 fit, 201 don't.
    EXPECT_TRUE(bag.IsFull(1));
    EXPECT_FALSE(bag.getFirstEmptyPos());
}

TEST(GameContainer, CountsStayFrozenWhileTheyAreGrouped) {
    GameContainer bag;
    bag.addItem(stack(7, 1, 3));
    bag.addItem(stack(7, 2, 5));
    // Freezes the sums at 3 + 5 = 8. Later stacks count only after cleanItemCountTable(), which
    // gives 10.
    bag.groupItemCount();
    bag.addItem(stack(7, 3, 2));
    bag.addItem(stack(9, 4, 2));
    EXPECT_EQ(bag.getPlayerItemNumByItemTemplateID(7), 8);
    EXPECT_EQ(bag.getPlayerItemNumByItemTemplateID(9), 0);
    bag.cleanItemCountTable();
    EXPECT_EQ(bag.getPlayerItemNumByItemTemplateID(7), 10);
}

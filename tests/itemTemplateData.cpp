/*
 * Checks two questions about recipes: whether an item can be composed now, and whether anything
 * short in its tree of materials can be. Both look into the global recipe table and the player's
 * bag, so the fixture puts its own recipes into the one and empties the other. The tests then fill
 * the bag with hold and ask through can and tree.
 */
#include "client/bag/itemTemplateData.h"

#include <gtest/gtest.h>

#include "client/player/playerInfo.h"

namespace {

// Recipes: 1 from 2 x 2 and 3 x 2 and once more 3 x 3; 2 from 4 x 1. 5 and 6 need each other.
struct Composition : testing::Test {
    Composition() {
        *itemTemplateData.equipmentCompositeAry = {
            {1, {.equipment = 1, .requireitem = {2, 3, 3}, .requirecount = 2, .requirecount2 = 2, .requirecount3 = 3}},
            {2, {.equipment = 2, .requireitem = {4}, .requirecount = 1}},
            {5, {.equipment = 5, .requireitem = {6}, .requirecount = 1}},
            {6, {.equipment = 6, .requireitem = {5}, .requirecount = 1}},
        };
        playerInfo.receivePlayerInfo({.playerID = 1});
        hold({});
    }
    // Nothing but these is in the bag: item and count.
    static void hold(std::initializer_list<std::pair<std::uint16_t, int>> items) {
        playerInfo.getBag().clean();
        int pos = 0;
        // The running number, from 1, serves as both the item's id and its position, so no two
        // entries share a place.
        for (const auto& [itemID, count] : items)
            playerInfo.getBag().addItem(std::make_shared<PlayerItem>(++pos, itemID, pos, count));
    }
    bool can(std::uint16_t itemID) { return itemTemplateData.checkEquipmentCanComposite(itemID); }
    bool tree(std::uint16_t itemID, int needed = 1) {
        return itemTemplateData.checkTreeHadComposite(itemID, 0, needed);
    }
};

}  // namespace

TEST_F(Composition, NeedsEachMaterialOrItsRecipe) {
    hold({{2, 2}, {3, 4}});
    EXPECT_FALSE(can(1)) << "item 3 stands in two slots and is needed five times";
    hold({{2, 2}, {3, 5}});
    EXPECT_TRUE(can(1));
    hold({{3, 5}});
    EXPECT_FALSE(can(1));
    hold({{3, 5}, {4, 1}});
    EXPECT_TRUE(can(1)) << "item 2 can be composed";
    EXPECT_FALSE(can(4)) << "no recipe";
}

TEST_F(Composition, HintsAtWhatIsShortAndCanBeMade) {
    hold({{4, 1}});
    EXPECT_TRUE(tree(1)) << "item 2 can be composed, though item 3 is missing";
    EXPECT_TRUE(tree(2));
    hold({{2, 2}, {4, 1}});
    EXPECT_FALSE(tree(2)) << "nothing is short";
    // Two pieces are held: enough when one is needed, but one short of three, and item 4 can make
    // it.
    EXPECT_TRUE(tree(2, 3));
    // Item 2 is there in full, and item 3 is short but has no recipe, so there is nothing to hint
    // at.
    EXPECT_FALSE(tree(1));
}

TEST_F(Composition, CountsAPartnersOwnPieces) {
    constexpr std::uint16_t templateID = 9;
    const auto partner = std::make_shared<Partner>();
    // The check below names the partner by this template, so it has to be set before he is asked
    // for.
    partner->MobileItemID = templateID;
    playerInfo.addPartner(partner, true);
    partner->EquipmentBar.addItem(std::make_shared<PlayerItem>(1, 4, EquipmentType::TouKui));
    EXPECT_FALSE(itemTemplateData.checkEquipmentCanComposite(2, templateID)) << "his helmet is no material";
    partner->EquipmentBar.addItem(std::make_shared<PlayerItem>(2, 4, EquipmentType::Weapon));
    EXPECT_TRUE(itemTemplateData.checkEquipmentCanComposite(2, templateID));
    // Without a partner only the bag counts, and that is empty.
    EXPECT_FALSE(itemTemplateData.checkEquipmentCanComposite(2));
}

TEST_F(Composition, EndsWhereRecipesNeedEachOther) {
    // Item 5 leads to 6 and back to 5. The search has to notice the circle and answer no instead
    // of calling itself without end.
    EXPECT_FALSE(can(5));
    EXPECT_FALSE(tree(5));
}

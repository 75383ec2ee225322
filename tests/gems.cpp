/*
 * Plays the client's gem requests against the server: taking gems out of a worn sword, putting
 * them in and merging them. The fixture writes the sword straight into the account and pushes it
 * to the client. After that a test changes the account or sends a request, and serve() has to run
 * before the outcome is read.
 */
#include "client/bag/itemData.h"
#include "client/common/smallLoading.h"
#include "server/bag.h"
#include "server/equipment.h"
#include "tests/playing.h"
#include "tests/testItem.h"

namespace {

constexpr std::uint16_t red = 406, betterRed = 407, blue = 414;
using Gems = std::vector<std::uint16_t>;

// A partner wears a sword with a red and a blue gem.
struct Gemstones : Playing {
    Gemstones() {
        OwnedPartner& partner = partnersOf(account).front();
        partnerID = partner.partnerID;
        partner.equipment.push_back({9000, TestItem::silverSword, EquipmentType::Weapon, 4, 0, {red, blue}});
        pushPlayer(account);
        serve();
    }
    // As the client shows them, and the server has them.
    Gems gems() {
        // Returns the server's list. A client that shows other gems, or the same ones in another
        // order, fails the test without stopping it.
        const auto piece = findPiece(account, partnerID, EquipmentType::Weapon);
        const Gems held(piece->gems.begin(), piece->gems.end());
        EXPECT_EQ(itemData.findItem(9000)->BaoShiTemplateIDAry, held);
        return held;
    }
    void takeOut(std::uint16_t gem) {
        itemData.sendBaoShiChaiChu(*itemData.findItem(9000), gem);
        serve();
        EXPECT_FALSE(smallLoading.isLoading());
    }
    void embed(std::uint16_t gem) {
        itemData.sendBaoShiXiangQian(*itemData.findItem(9000), gem);
        // Has to stand before serve(), since a refused gem is gone from the list afterwards.
        EXPECT_EQ(itemData.findItem(9000)->BaoShiTemplateIDAry.back(), gem) << "it shows at once";
        serve();
    }
    int inBag(std::uint16_t gem) { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(gem); }

    std::uint32_t partnerID = 0;
};

}  // namespace

TEST_F(Gemstones, StayWhereTheyAreWhileTheBagIsFull) {
    while (firstEmptyPos(account)) addItem(account, 1, 1, false);
    serve();
    const std::uint32_t coins = playerInfo.getGold();
    takeOut(red);
    takeOut(blue);
    EXPECT_EQ(gems(), (Gems{red, blue}));
    EXPECT_EQ(playerInfo.getGold(), coins);
    // Goes out ahead of the next request, and the serve() in takeOut() handles both, so red
    // already finds room.
    itemData.sendSellItem({100, 101});
    takeOut(red);
    takeOut(blue);
    EXPECT_EQ(gems(), Gems{});
    EXPECT_EQ(inBag(red) + inBag(blue), 2);
    takeOut(red);
    EXPECT_EQ(inBag(red), 1) << "a late second tap takes out nothing";
}

TEST_F(Gemstones, OneOfEachKindFits) {
    addItem(account, betterRed, 1, false);
    serve();
    embed(betterRed);
    // 406 and 407 are of one kind, so while red is in, the gem that embed() saw at once is taken
    // back and stays in the bag.
    EXPECT_EQ(gems(), (Gems{red, blue})) << "it comes out again";
    EXPECT_EQ(inBag(betterRed), 1);
    takeOut(red);
    // Read with red already out, so that the gain is betterRed's alone.
    const std::uint32_t attack = playerInfo.getPartner(partnerID)->Attack;
    embed(betterRed);
    EXPECT_EQ(gems(), (Gems{blue, betterRed}));
    EXPECT_EQ(inBag(betterRed), 0);
    EXPECT_GT(playerInfo.getPartner(partnerID)->Attack, attack);
}

TEST_F(Gemstones, ThreeBecomeABetterOne) {
    addItem(account, red, 4, false);
    serve();
    const std::uint32_t coins = playerInfo.getGold();
    int answers = 0;
    // Both taps come before serve() and count as one: of 4 reds 3 go and 1 stays, and the 500
    // coins are paid once.
    for (int tap = 0; tap < 2; ++tap) itemData.sendBaoShiHeCheng(red, 1, false, [&] { ++answers; });
    serve();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(inBag(red), 1);
    EXPECT_EQ(inBag(betterRed), 1);
    EXPECT_EQ(playerInfo.getGold(), coins - 500);
}

TEST_F(Gemstones, OutlastWhatIsUsedUp) {
    addItem(account, TestItem::silverSword, 1, false);
    for (int pos = 1; pos <= BagSlotCount; ++pos)
        if (BagItem* const row = itemAt(account, pos); row && row->item.templateID == TestItem::silverSword)
            row->gems = {red, blue};
    while (firstEmptyPos(account)) addItem(account, 1, 1, false);
    // The bag is full, so the sword leaves one place for two gems, and both still have to arrive.
    takeItem(account, TestItem::silverSword, 1);
    serve();
    EXPECT_EQ(inBag(TestItem::silverSword), 0);
    EXPECT_EQ(inBag(red) + inBag(blue), 2);
}

/*
 * Plays the windows for choosing, wearing, forging and selling equipment through the client, then
 * checks both the server's account and what the client shows. The tests often change the account
 * directly, so serve(), with pushPlayer() after changes to a partner, has to run before a window
 * or playerInfo is relied on. Windows open over the running scene and get their taps by button
 * name. Questions and refusals are read from toast(), and a sale or a forging that was questioned
 * must leave the item counts alone until it is confirmed.
 */
#include "client/bag/itemData.h"
#include "client/bag/sellWindow.h"
#include "client/common/alert.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lineup/selectEquipmentWindow.h"
#include "client/lineup/wear.h"
#include "client/lineup/zhuanShuZhuangBeiWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "model/itemRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"
#include "tests/testItem.h"

namespace {

constexpr std::uint16_t otherSword = 5;

struct EquipmentWindows : Playing {
    EquipmentWindows() {
        // Takes from every slot first, so that firstEmptyPos and the counts in the tests don't
        // depend on what the account began with.
        for (int pos = 1; pos <= BagSlotCount; ++pos) takeAt(account, pos, 255);
        serve();
    }
    int lay(std::uint16_t templateID) {
        // Asked before the item goes in: afterwards that slot would be taken, and the number
        // returned would belong to another one.
        const int pos = firstEmptyPos(account);
        addItem(account, templateID, 1, false);
        serve();
        return pos;
    }
    static void sell(ListItemType::Value tab, const char* choice = "btnSelectAll") {
        openOver(director.runningScene(), sellWindow, tab);
        // Ten frames of 0.1 give the window a second to open before the first tap.
        for (int frame = 0; frame < 10; ++frame) director.frame(0.1f);
        // The choice has to come before btnSell, which sells what is ticked. The window is left to
        // the caller to close, since a question may still be waiting.
        for (const char* const button : {choice, "btnSell"}) {
            tap(sellWindow, button);
            director.frame(0.1f);
        }
    }
    // When all are to be chosen at once.
    static bool ticksAny(ListItemType::Value tab) {
        openOver(director.runningScene(), sellWindow, tab);
        for (int frame = 0; frame < 10; ++frame) director.frame(0.1f);
        tap(sellWindow, "btnSelectAll");
        director.frame(0.1f);
        // An enabled btnSell stands for at least one ticked item. It is read before popWindow,
        // while the window still has its layout.
        const bool any = sellWindow.layout().get<MenuItem>("btnSell")->enabled();
        sellWindow.popWindow();
        return any;
    }
    static std::size_t shown() { return selectEquipmentWindow.layout().get<KXDataList>("scrollEquipment")->count(); }
};

}  // namespace

TEST_F(EquipmentWindows, LeavesOutOtherKindsAndWhatIsTaken) {
    const int taken = lay(TestItem::sword);
    lay(otherSword);
    lay(TestItem::helmet);
    // Of the two weapons one is named as taken, which leaves one; the helmet is of another kind
    // and doesn't count in either opening.
    selectEquipmentWindow.setAlreadySelectData({{taken, 1}});
    openOver(director.runningScene(), selectEquipmentWindow, static_cast<int>(EquipmentType::Weapon));
    EXPECT_EQ(shown(), 1u);
    selectEquipmentWindow.popWindow();
    openOver(director.runningScene(), selectEquipmentWindow, static_cast<int>(EquipmentType::Weapon));
    EXPECT_EQ(shown(), 2u) << "what was taken counts for one opening";
    selectEquipmentWindow.popWindow();
}

TEST_F(EquipmentWindows, AWornPieceServesAsMaterialAndTooLittleMakesNothing) {
    constexpr std::uint16_t made = 21, ore = 160, hide = 36;  // of a sword, an ore and a hide
    constexpr int level = 10;
    findPartner(account, hero)->equipment.push_back({1000, TestItem::sword, EquipmentType::Weapon, level});
    pushPlayer(account);
    lay(ore);
    const std::uint32_t coins = pointOf(account, PlayerPoint::PT_GameToken);
    // The worn sword and the ore are there but the hide is missing, so neither the piece nor the
    // price may change hands.
    itemData.sendEquipmentComposite(made, hero);
    serve();
    EXPECT_EQ(countItem(account, made), 0u);
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_GameToken), coins);

    lay(hide);
    itemData.sendEquipmentComposite(made, hero);
    serve();
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(made), 1);
    EXPECT_EQ(countItem(account, ore) + countItem(account, hide), 0u);
    EXPECT_FALSE(playerInfo.getPartner(hero)->EquipmentBar.getPlayerItemByPos(EquipmentType::Weapon));
    // Making the piece costs 5000 coins, while all that ten levels of the worn sword had cost is
    // paid back. The check above zero keeps the sum below from passing without any refund.
    const std::uint32_t spent = strengthenCostAll(*findItemTemplate(TestItem::sword), level);
    EXPECT_GT(spent, 0u);
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_GameToken), coins - 5000 + spent) << "his levels come back";
}

TEST_F(EquipmentWindows, AWornPieceStaysWhereTheBagHasNoRoomForIt) {
    const int pos = lay(TestItem::sword);
    // Asks for as many helmets as the bag has slots, though the sword already lies in one, so that
    // no slot is left for the weapon taken off.
    addItem(account, TestItem::helmet, BagSlotCount, false);
    findPartner(account, hero)->equipment.push_back({1000, otherSword, EquipmentType::Weapon, 3});
    pushPlayer(account);
    serve();
    wear(*playerInfo.getPartner(hero), *playerInfo.getBag().getPlayerItemByPos(pos));
    serve();
    EXPECT_EQ(toast(), GameString::errorTip_bagIsFull);
    EXPECT_EQ(playerInfo.getPartner(hero)->EquipmentBar.getPlayerItemByPos(EquipmentType::Weapon)->ItemTemplateID,
              otherSword);
}

TEST_F(EquipmentWindows, TwoQuickTapsMakeOnePieceAlsoWithAFullBag) {
    constexpr std::uint16_t made = 21, ore = 160, hide = 36;
    // Two of each material would do for two pieces, so a count of one can't come from a lack of
    // material.
    for (const std::uint16_t material : {TestItem::sword, ore, hide}) addItem(account, material, 2, false);
    addItem(account, TestItem::helmet, BagSlotCount, false);
    serve();
    openOver(director.runningScene(), zhuanShuZhuangBeiWindow, std::uint16_t{0}, made);
    for (int frame = 0; frame < 10; ++frame) director.frame(0.1f);
    tap(zhuanShuZhuangBeiWindow, "btnGongNeng");
    // No serve() between the taps: the second comes before the client has handled any answer to
    // the first.
    tap(zhuanShuZhuangBeiWindow, "btnGongNeng");
    serve();
    EXPECT_EQ(countItem(account, made), 1u);
}

TEST_F(EquipmentWindows, WhatReforgingBroughtGoesLastAndNotUnasked) {
    constexpr std::uint16_t made = 87, trident = 45;
    const int reforged = lay(trident);
    // The ID stays with this one trident, so it can still be told from the second one laid down
    // later.
    const std::uint32_t itemID = playerInfo.getBag().getPlayerItemByPos(reforged)->ItemID;
    for (const std::uint16_t ore : {155, 154, 151}) addItem(account, ore, 5, false);
    for (const int point : {PlayerPoint::PT_XiLianShi, PlayerPoint::PT_GameToken}) givePoint(account, point, 60000);
    xiLianJingLianData.sendXiLian(*itemData.findItem(itemID), 1, 1, nullptr);
    serve();
    openOver(director.runningScene(), zhuanShuZhuangBeiWindow, std::uint16_t{0}, made);
    for (int frame = 0; frame < 10; ++frame) director.frame(0.1f);
    tap(zhuanShuZhuangBeiWindow, "btnGongNeng");
    EXPECT_EQ(toast(), "洗炼和精炼的成果不会返还。\n确定继续？");
    serve();
    EXPECT_EQ(countItem(account, made), 0u);

    // Drops the question asked above, so that the next tap starts afresh.
    alert.forgetAll();
    // Now there are two tridents to choose from: a reforged one and one at level 3. The
    // strengthened one is used up without a question.
    itemAt(account, lay(trident))->item.strengthenLv = 3;
    serve();
    director.frame(0.1f);
    tap(zhuanShuZhuangBeiWindow, "btnGongNeng");
    serve();
    EXPECT_EQ(countItem(account, made), 1u);
    EXPECT_TRUE(itemData.findItem(itemID)) << "strengthening is paid back, so that one goes first";
}

TEST_F(EquipmentWindows, NothingPreciousIsSoldUnasked) {
    constexpr std::uint16_t ginseng = 115, bun = 117;
    lay(bun);
    sell(ListItemType::XiaoHaoPin, "btnSelect");
    serve();
    EXPECT_EQ(countItem(account, bun), 0u);
    sellWindow.popWindow();

    lay(ginseng);
    sell(ListItemType::XiaoHaoPin, "btnSelect");
    serve();
    EXPECT_EQ(toast(), GameString::itemData_IsSale);
    EXPECT_EQ(countItem(account, ginseng), 1u);
    // Confirms the question, which is found in the running scene and not in sellWindow. Until then
    // the ginseng is still counted.
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(countItem(account, ginseng), 0u);
    sellWindow.popWindow();
}

TEST_F(EquipmentWindows, WhatFightersAndTreasuresNeedIsNotSoldWithAllTheRest) {
    constexpr std::uint16_t food = 103, tridentPiece = 335;
    lay(food);
    lay(tridentPiece);
    lay(TestItem::helmet);
    lay(TestItem::helmet);
    // Of two helmets one is sold and one kept for the hero, who wears none.
    sell(ListItemType::Equipment);
    serve();
    EXPECT_EQ(countItem(account, TestItem::helmet), 1u) << "the hero has none yet";
    EXPECT_EQ(countItem(account, food), 1u);
    sellWindow.popWindow();
    constexpr std::uint16_t bun = 117;
    // Gives the tab something that may be ticked, beside the food that has to stay.
    lay(bun);
    EXPECT_TRUE(ticksAny(ListItemType::XiaoHaoPin));
    EXPECT_FALSE(ticksAny(ListItemType::EquipmentShred)) << "nobody has a trident yet";
    constexpr std::uint16_t better = 99;
    // The same shred is judged again after the hero got a better weapon: first it is held back,
    // then it is ticked.
    findPartner(account, hero)->equipment.push_back({1000, better, EquipmentType::Weapon});
    pushPlayer(account);
    serve();
    EXPECT_TRUE(ticksAny(ListItemType::EquipmentShred)) << "he wears something better";
}

TEST_F(EquipmentWindows, WhatATreasureHasEatenIsNotSoldUnasked) {
    constexpr std::uint16_t mirror = 37;
    itemAt(account, lay(mirror))->item.strengthenLv = 3;
    pushPlayer(account);
    serve();
    sell(ListItemType::Equipment, "btnSelect");
    serve();
    EXPECT_EQ(toast(), GameString::itemData_IsSaleOfFed);
    EXPECT_EQ(countItem(account, mirror), 1u);
    sellWindow.popWindow();

    const std::uint32_t itemID = playerInfo.getBag().getPlayerItemByTemplateID(mirror)->ItemID;
    // Handed straight to the client, so only its own knowledge of the mirror changes before the
    // second try.
    xiLianJingLianData.receiveXiLianJingLian({{packet::Reforged{.itemID = itemID, .jinglianNum = 1}}});
    alert.forgetAll();
    sell(ListItemType::Equipment, "btnSelect");
    // Two warnings now share one text: the one on feeding closes it, and the inequality below
    // proves that something stands before it.
    EXPECT_TRUE(toast().ends_with(GameString::itemData_IsSaleOfFed)) << "beside what its refining has brought";
    EXPECT_NE(toast(), GameString::itemData_IsSaleOfFed);
}

// Equipment grows: strengthened, reforged, refined.
#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/forge/baoWuJLChengGong.h"
#include "client/forge/baoWuJingLian.h"
#include "client/forge/faBaoJingShuQHWindow.h"
#include "client/forge/faBaoJingShuSelectWindow.h"
#include "client/forge/feeding.h"
#include "client/forge/growth.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/forge/zhuangBeiQiangHuaWindow.h"
#include "client/forge/zhuangBeiXiLian.h"
#include "client/furnace/baGuaLuData.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/selectItemWindow.h"
#include "client/smelting/lianHuaLuData.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/textLabel.h"
#include "model/itemRules.h"
#include "model/packets/player.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/reforging.h"
#include "tests/playing.h"

using packet::StrengthenItem;
using namespace PlayerPoint;

namespace {

// Rows of the item table. The prices, exp and order expected below rest on what the table says of
// them.
constexpr std::uint16_t knife = 1, halberd = 21, pearl = 39, heartSutra = 41, bell = 70, scrap = 71, fineCopper = 104,
                        gem = 406, betterGem = 407;

// Client and server run side by side here. record() changes the server's account alone, while
// itemData and playerInfo are the client's view, which stays old until packets have been served.
// Whatever a test sets in record() before put() is told along with the new item.
struct Forge : Playing {
    packet::UserInfo& record() { return account.of<Player>().info; }
    // The client hears how things stand.
    void tell() {
        pushPlayer(account);
        serve();
    }
    // One more of it in the bag, at a level and with gems. Answers its id.
    std::uint32_t put(std::uint16_t templateID, std::uint16_t level = 0, std::vector<std::uint16_t> gems = {}) {
        // The empty place is looked up before the item is given, because the new item is then
        // found by that place.
        const int pos = firstEmptyPos(account);
        give(account, {GetGameItemType::Item, templateID, 1}, false);
        BagItem& row = *itemAt(account, pos);
        row.item.strengthenLv = level;
        row.gems.assign(gems.begin(), gems.end());
        tell();
        return itemAt(account, pos)->item.itemID;
    }
    // Only for an id that the client has. Where an item may have been used up, the tests ask
    // findItem() itself.
    static const PlayerItem& item(std::uint32_t itemID) { return *itemData.findItem(itemID); }
    void wear(std::uint32_t itemID, std::uint8_t slot) {
        // The request names a place in the bag and not an id, so the place is read just before
        // sending.
        itemData.sendEquiped(static_cast<std::uint8_t>(item(itemID).Pos), hero, slot);
        serve();
    }
    // Lets seconds go by.
    void pass(float seconds) {
        // Time goes in small frames, so that timers and animations run their steps in order. What
        // a frame sends is answered only after the last one.
        for (; seconds > 0; seconds -= 0.1f) director.frame(0.1f);
        serve();
    }
    static std::string text(const Window& window, const char* label) {
        return window.layout().get<TextLabel>(label)->text();
    }
};

}  // namespace

TEST_F(Forge, StrengtheningCostsWhatItsWindowsName) {
    const std::uint32_t first = strengthenCost(EquipmentType::Weapon, 1, PartnerQuality::wood),
                        second = strengthenCost(EquipmentType::Weapon, 2, PartnerQuality::wood);
    // The price of rising from level 0 to the given one. A difference gives the part between:
    // upTo(10) - upTo(5) pays for levels 6 to 10.
    const auto upTo = [](int level) { return strengthenCostAll(*findItemTemplate(knife), level); };
    constexpr std::uint32_t plenty = 1000000;
    record().playerLv = 5;
    // Each case names the piece, its level, the mode and the purse, then the levels gained, the
    // steps reported and the price. The forge lets equipment reach twice the player's level, but
    // one call for several stops first at his own: at level 5 a knife goes from 0 to 5, and the
    // next call takes it to 10. The furnace ends at his own level. A refused knife reports 0
    // steps, while a book at its end and a pearl report 1 without gain or cost.
    const struct {
        std::uint16_t item;
        int level;
        StrengthenItem::Mode mode;
        std::uint32_t coins;
        int levels, steps;
        std::uint32_t price;
    } cases[] = {
        {knife, 0, StrengthenItem::once, first - 1, 0, 0, 0},
        {knife, 0, StrengthenItem::once, plenty, 1, 1, first},
        {knife, 0, StrengthenItem::several, first + second + 1, 2, 2, first + second},
        {knife, 0, StrengthenItem::several, plenty, 5, 2, upTo(5)},  // the player's own level
        {knife, 5, StrengthenItem::several, plenty, 5, 2, upTo(10) - upTo(5)},
        {knife, 10, StrengthenItem::once, plenty, 0, 0, 0},  // twice the player's level
        {knife, 4, StrengthenItem::onceInFurnace, plenty, 1, 1, upTo(5) - upTo(4)},
        {knife, 5, StrengthenItem::onceInFurnace, plenty, 0, 0, 0},
        {heartSutra, 0, StrengthenItem::several, plenty, 5, 1, 15000},
        {heartSutra, 5, StrengthenItem::several, plenty, 0, 1, 0},
        {pearl, 0, StrengthenItem::once, plenty, 0, 1, 0},  // treasures eat others
    };
    for (const auto& each : cases) {
        // The gold is set first, since put() tells the client of it.
        record().gold = each.coins;
        const PlayerItem& piece = item(put(each.item, static_cast<std::uint16_t>(each.level)));
        // If the callback isn't called, -1 remains and matches no case.
        int steps = -1;
        itemData.sendStrengthenItem(piece, each.mode, [&](std::uint32_t, int count) { steps = count; });
        serve();
        const std::string what = piece.ItemTemplateInfo.itemName + " " + std::to_string(each.level) + " mode " +
                                 std::to_string(each.mode) + " for " + std::to_string(each.coins);
        // piece is a reference taken before the request, so the client has to update the item in
        // place for this to see the new level.
        EXPECT_EQ(piece.StrengthenLv, each.level + each.levels) << what;
        EXPECT_EQ(piece.StrengthenExp, 0u) << what;
        EXPECT_EQ(steps, each.steps) << what;
        EXPECT_EQ(playerInfo.getGold(), each.coins - each.price) << what;
    }
}

TEST_F(Forge, SeveralLevelsShowInStepsAndNobodyPaysMeanwhile) {
    record().playerLv = 5;
    record().gold = 1000000;
    const std::uint32_t sword = put(knife, 5);
    wear(sword, EquipmentType::Weapon);
    // Read after the sword is worn, so that only the growth is measured below.
    const std::uint32_t attack = playerInfo.getPartner(hero)->Attack;
    openOver(director.runningScene(), zhuangBeiQiangHuaWindow, sword);
    pass(1);
    std::string shown = text(zhuangBeiQiangHuaWindow, "labelLVBefore1");
    tap(zhuangBeiQiangHuaWindow, "btnZiDongQiangHua");
    // The second tap comes before the server has answered and must not buy anything more.
    tap(zhuangBeiQiangHuaWindow, "btnZiDongQiangHua");
    serve();
    const std::uint32_t gold = playerInfo.getGold();
    // Five levels in two steps show as 5 + 5 / 2 = 7 and then 10. The gold has gone already with
    // the answer, and taps while the steps are shown may not take more.
    for (int step = 0; step < 2; ++step) {
        shown += " " + text(zhuangBeiQiangHuaWindow, "labelLVBefore1");
        tap(zhuangBeiQiangHuaWindow, "btnQiangHua");
        pass(2.6f);
    }
    EXPECT_EQ(shown, "LV.5 LV.7 LV.10");
    EXPECT_EQ(playerInfo.getGold(), gold);
    EXPECT_EQ(playerInfo.getPartner(hero)->Attack, attack + 10);
    tap(zhuangBeiQiangHuaWindow, "btnQiangHua");
    EXPECT_EQ(toast(), GameString::zhuangBeiQiangHuaWindow_shangXian);
    record().gold = 0;
    // put() serves here to bring the empty purse to the client. The sword is still at its limit,
    // so two refusals would apply, and the one about gold has to win.
    put(knife, 1);
    pass(3);
    tap(zhuangBeiQiangHuaWindow, "btnQiangHua");
    EXPECT_EQ(toast(), GameString::errorTip_noGameToken) << "what is needed comes ahead of what refuses";
}

TEST_F(Forge, ManyStepsForFewLevelsKeepNobodyWaiting) {
    record().playerLv = 5;
    record().gold = 1000000;
    const std::uint32_t sword = put(knife, 5);
    openOver(director.runningScene(), zhuangBeiQiangHuaWindow, sword);
    pass(1);
    // No serve() follows, so the answer made up below arrives in place of the server's.
    tap(zhuangBeiQiangHuaWindow, "btnQiangHua");
    const auto pos = static_cast<std::uint8_t>(item(sword).Pos);
    // A thousand steps for two levels are cut down to one for each level: LV.6 at once, and LV.7
    // after the 2.6 seconds that a step may last.
    itemData.receiveStrengthenItem({.pos = pos, .strengthenLv = 7, .steps = 1000});
    director.frame(0.1f);
    EXPECT_EQ(text(zhuangBeiQiangHuaWindow, "labelLVBefore1"), "LV.6");
    for (int frame = 0; frame < 26; ++frame) director.frame(0.1f);
    EXPECT_EQ(text(zhuangBeiQiangHuaWindow, "labelLVBefore1"), "LV.7");
    EXPECT_TRUE(zhuangBeiQiangHuaWindow.layout().get<MenuItem>("btnQiangHua")->enabled());
}

TEST_F(Forge, NothingPromisesALevelBeyondTheLast) {
    // 242 is twice 121 and the last level there is, so the window hides the level after it and
    // says that the piece is full, not that the player's level is too low.
    record().playerLv = 121;
    const std::uint32_t sword = put(knife, 242);
    wear(sword, EquipmentType::Weapon);
    openOver(director.runningScene(), zhuangBeiQiangHuaWindow, sword);
    pass(1);
    EXPECT_FALSE(zhuangBeiQiangHuaWindow.layout().get("labelLVAfter1")->visibleOnScreen());
    tap(zhuangBeiQiangHuaWindow, "btnQiangHua");
    EXPECT_EQ(toast(), GameString::zhuangBeiQiangHuaWindow_manJi);
}

TEST_F(Forge, TheFurnaceTakesWhatItShowsAndStopsAtThePlayersLevel) {
    record().playerLv = 13;
    record().gold = 1000000;
    const std::uint32_t sword = put(knife);
    wear(sword, EquipmentType::Weapon);
    openOver(director.runningScene(), baGuaLuWindow);
    const struct {
        const char *button, *price;
        int level;
    } taps[] = {{"btnRongLian", "labTongQian2", 1},
                {"btnAutoRongLian", "labTongQian1", 11},
                {"btnAutoRongLian", "labTongQian1", 13},
                {"btnAutoRongLian", "labTongQian1", 13}};
    // One tap on the first button brings one level and one on the other up to ten: 0 to 1, 1 to
    // 11, then only 13, where the player's level ends it. The last tap changes nothing and must
    // cost nothing.
    for (const auto& [button, price, level] : taps) {
        pass(1);
        const std::uint32_t gold = playerInfo.getGold();
        // Asked before the tap, because afterwards the level is the expected one in any case.
        const bool grows = item(sword).StrengthenLv < level;
        const std::string shown = baGuaLuWindow.layout().get(price)->get<BitmapLabel>("number")->text();
        tap(baGuaLuWindow, button);
        serve();
        EXPECT_EQ(item(sword).StrengthenLv, level);
        EXPECT_EQ(std::to_string(gold - playerInfo.getGold()), grows ? shown : "0");
    }
    tap(baGuaLuWindow, "leftImgEquip");
    pass(1);
    // The second number is the limit in the forge, twice the player's 13, though the furnace stops
    // at 13.
    EXPECT_EQ(text(itemDetailedWindow, "labStrengthAtt"), "lv:13/26") << "it tells of this very knife";
}

TEST_F(Forge, GemsThatAreToBeComposedAreNotCalledIntoEquipment) {
    record().gold = 1000000;
    // Three gems and a knife without any: at first they count as fitting. Once the quest asks for
    // them to be composed, the hint moves from the equipment to the tab for composing.
    give(account, {GetGameItemType::Item, gem, 3}, false);
    wear(put(knife), EquipmentType::Weapon);
    EXPECT_TRUE(baGuaLuData.anyGemFits());
    account.send(packet::PlayerZhuXian{26, 0});  // it asks to compose those that the quest before has paid
    serve();
    EXPECT_FALSE(baGuaLuData.anyGemFits());
    openOver(director.runningScene(), baGuaLuWindow);
    pass(1);
    EXPECT_TRUE(baGuaLuWindow.layout().get("tabBtnHeCheng_tishi")->visible());
}

TEST_F(Forge, TheFurnaceStrengthensSeveralTimesOrNotAtAll) {
    record().playerLv = 13;
    // Enough for the first levels, but not for the whole run that the button stands for. Nothing
    // may be bought in part, so the level stays 0.
    record().gold = 300;  // that pays for some
    const std::uint32_t sword = put(knife);
    wear(sword, EquipmentType::Weapon);
    openOver(director.runningScene(), baGuaLuWindow);
    pass(1);
    tap(baGuaLuWindow, "btnAutoRongLian");
    serve();
    EXPECT_EQ(item(sword).StrengthenLv, 0);
    EXPECT_EQ(toast(), GameString::errorTip_noGameToken);
}

TEST_F(Forge, TheFurnaceFeedsNoTreasureThatHasReachedThePlayersLevel) {
    record().playerLv = 13;
    record().gold = 1000000;
    const std::uint32_t treasure = put(bell, 12);
    wear(treasure, EquipmentType::FaBao);
    openOver(director.runningScene(), baGuaLuWindow);
    // Each meal of four costs 4 * 500 * (level + 1): 26000 at level 12. That meal may carry the
    // bell past 13, up to twice the player's level. At 26 the window still names 54000, but the
    // tap is refused and takes nothing.
    for (const std::uint32_t level : {12, 26}) {
        for (int i = 0; i < 4; ++i) put(pearl, 25);
        pass(1);
        const std::uint32_t gold = playerInfo.getGold(), price = 4 * 500 * (level + 1);
        tap(baGuaLuWindow, "btnFaBaoAdd");
        pass(0.1f);
        EXPECT_EQ(text(baGuaLuWindow, "labelNeedMoney"),
                  format(GameString::baGuaLuWindow_strengthenFaBaoNeedMoney, price));
        tap(baGuaLuWindow, "btnFaBaoStrength");
        serve();
        EXPECT_EQ(item(treasure).StrengthenLv, 26);
        EXPECT_EQ(gold - playerInfo.getGold(), level < 13 ? price : 0);
    }
    EXPECT_EQ(toast(), format(GameString::baGuaLuWindow_setBaGuaLuItemError, item(treasure).ItemTemplateInfo.itemName));
}

TEST_F(Forge, NoTreasureIsEatenUnaskedThatSomebodyHasAnEmptyPlaceFor) {
    record().playerLv = 40;
    const auto eater = put(pearl);
    const auto worse = put(37), spare = put(37);
    const auto unasked = [&](std::uint32_t id) { return isEatenUnasked(item(id), item(eater)); };
    EXPECT_TRUE(unasked(worse)) << "who fights alone takes the pearl";
    formationData.sendChangeFormation(0, 1, addPartner(account, 576)->partnerID);
    serve();
    // The two mirrors are alike and one place is free, so one of them has to be spared, whichever
    // it is.
    EXPECT_NE(unasked(worse), unasked(spare)) << "the second one takes either mirror";
}

TEST_F(Forge, NoTreasureIsEatenUnaskedThatIsBetterThanWhatSomebodyWears) {
    // With nothing worn the pearl fills the hero's only place, and the mirror may go. Once he
    // wears the mirror, whatever is better than that is kept for him.
    record().playerLv = 40;
    const auto mirror = put(37), eater = put(pearl), better = put(40);
    EXPECT_TRUE(isEatenUnasked(item(mirror), item(eater)));
    wear(mirror, EquipmentType::FaBao);
    EXPECT_FALSE(isEatenUnasked(item(better), item(eater)));
}

TEST_F(Forge, NoTreasureIsEatenUnaskedThatRefiningTakes) {
    record().playerLv = 40;
    // The twin could refine the worn pearl, so it is spared. The third pearl has two levels and
    // can't be used for that, so it may be eaten.
    const auto worn = put(pearl), twin = put(pearl), strengthened = put(pearl, 2), eater = put(bell);
    wear(worn, EquipmentType::FaBao);
    EXPECT_FALSE(isEatenUnasked(item(twin), item(eater)));
    EXPECT_TRUE(isEatenUnasked(item(strengthened), item(eater))) << "refining takes plain ones only";
}

TEST_F(Forge, WhoHasNothingToFeedATreasureHearsWhereItComesFrom) {
    openOver(director.runningScene(), faBaoJingShuQHWindow, put(bell));
    pass(1);
    tap(faBaoJingShuQHWindow, "btnZiDongTianJia");
    EXPECT_EQ(toast(), "背包里没有能喂它的宝物，活动副本里有");
}

TEST_F(Forge, ATreasureEatsWhatWasChosenForIt) {
    record().playerLv = 40;
    record().gold = 1000000;
    const auto treasure = put(bell);
    // Besides the scraps the bag holds things that adding by itself must leave alone: copper for
    // refining, a second bell, and for the mirror also the pearl. Two scraps give the mirror 200,
    // so each is worth 100.
    put(scrap), put(scrap), put(fineCopper);
    const auto precious = put(bell);
    const auto eaten = put(pearl, 2, {gem, betterGem});
    const auto mirror = put(37);
    openOver(director.runningScene(), faBaoJingShuQHWindow, mirror);
    pass(1);
    tap(faBaoJingShuQHWindow, "btnZiDongTianJia");
    serve();
    EXPECT_EQ(text(faBaoJingShuQHWindow, "digital_Exp"), "+200") << "a plain mirror gets no pearl";
    faBaoJingShuQHWindow.popWindow();
    // Taken out of the bag, or it could turn up among the bell's food and change the sums below.
    takeAt(account, item(mirror).Pos, 1);
    serve();
    openOver(director.runningScene(), faBaoJingShuQHWindow, treasure);
    pass(1);
    // Tapped with no food chosen: the player is told so, and nothing is sent.
    tap(faBaoJingShuQHWindow, "btnQiangHua2");
    EXPECT_EQ(toast(), GameString::zhuangBeiQiangHuaWindow_weiXuanZe);
    tap(faBaoJingShuQHWindow, "btnZiDongTianJia");
    // With 200 from the scraps, the pearl has to bring the other 800.
    serve();
    // The pearl with its two levels, and the two scraps; not what refining takes, nor what one would miss.
    EXPECT_EQ(text(faBaoJingShuQHWindow, "digital_Exp"), "+1000");
    EXPECT_EQ(text(faBaoJingShuQHWindow, "labelLVAfter1"), "LV.4") << "as it will be";
    const auto* const price = faBaoJingShuQHWindow.layout().get("digital_tongQian2");
    EXPECT_EQ(price->get<BitmapLabel>("number")->text(), "1300")
        << "500 for the pearl, as in the furnace, 400 for each scrap";
    tap(faBaoJingShuQHWindow, "btnQiangHua2");
    // Two taps before the answer, and still one meal and one price.
    tap(faBaoJingShuQHWindow, "btnQiangHua2");
    serve();
    // The four levels add up to the 1000 of the meal, so nothing is left over as exp.
    EXPECT_EQ(item(treasure).StrengthenLv, 4);  // after 100, 200, 300 and 400
    EXPECT_EQ(item(treasure).StrengthenExp, 0u);
    EXPECT_EQ(playerInfo.getGold(), 1000000u - 1300);
    EXPECT_FALSE(itemData.findItem(eaten));
    EXPECT_TRUE(itemData.findItem(precious));
    EXPECT_EQ(countItem(account, fineCopper), 1u);
    EXPECT_EQ(countItem(account, gem), 1u) << "gems come back";
    EXPECT_EQ(countItem(account, betterGem), 1u);

    pass(1);
    // The second bell is never added by itself, so it is chosen here as if by hand. Such food
    // needs the player's yes before it is sent.
    faBaoJingShuSelectWindow.setSelectItemAry({itemData.findItem(precious)});
    tap(faBaoJingShuQHWindow, "btnQiangHua2");
    serve();
    EXPECT_TRUE(itemData.findItem(precious)) << "the player is asked first";
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_FALSE(itemData.findItem(precious));
}

// The large food costs less by the furnace's way to reckon it, the small one by the forge's.
TEST_F(Forge, ATreasuresMealCostsNoMoreAtOnceThanOneByOne) {
    // The first brings 5000 exp, so that the level rises a good deal during the meal. Even so the
    // price is reckoned from the level before it.
    constexpr std::uint16_t large = 454, small = 103;
    record().playerLv = 40;
    record().gold = 1000000;
    const auto treasure = put(bell, 29);
    put(large), put(small);
    openOver(director.runningScene(), faBaoJingShuQHWindow, treasure);
    pass(1);
    tap(faBaoJingShuQHWindow, "btnZiDongTianJia");
    serve();
    // Each food is charged the cheaper of the two ways. At level 29 the large one costs 500 * (29
    // + 1) = 15000, and the small one 500 for each point of the treasure's pinji. The item is read
    // before the meal, as its level changes with it.
    const std::uint32_t price = 500 * 30 + 500 * item(treasure).ItemTemplateInfo.pinji;
    const auto* const shown = faBaoJingShuQHWindow.layout().get("digital_tongQian2");
    EXPECT_EQ(shown->get<BitmapLabel>("number")->text(), std::to_string(price));
    tap(faBaoJingShuQHWindow, "btnQiangHua2");
    serve();
    EXPECT_EQ(playerInfo.getGold(), 1000000u - price);
}

TEST_F(Forge, WhatATreasureAteTooMuchCountsAtThePlayersNextLevel) {
    constexpr std::uint16_t feast = 454;  // 5000 exp
    record().playerLv = 20;
    record().gold = 1000000;
    // The same is tried in the bag and on a partner, since a new level of the player has to reach
    // both.
    const auto inBag = put(bell, 39), worn = put(bell, 39);
    wear(worn, EquipmentType::FaBao);
    for (const auto treasure : {inBag, worn}) {
        const auto food = static_cast<std::uint8_t>(item(put(feast)).Pos);
        const auto more = static_cast<std::uint8_t>(item(put(feast)).Pos);
        // Two feasts are 10000 exp. Level 40 takes 4000 of them and is twice the player's 20, so
        // 6000 wait.
        itemData.sendStrengthenFaBao(item(treasure), {food, more}, nullptr);
        serve();
        EXPECT_EQ(item(treasure).StrengthenLv, 40);
    }
    const auto attack = playerInfo.getPartner(hero)->Attack;
    // Just enough exp for one more level of the player, which raises the limit to 42. Level 41
    // costs 4100, so 6000 becomes 1900, too little for another.
    givePoint(account, PT_Exp, record().maxExp);
    serve();
    for (const auto treasure : {inBag, worn}) {
        EXPECT_EQ(item(treasure).StrengthenLv, 41);
        EXPECT_EQ(item(treasure).StrengthenExp, 10000u - 4000 - 4100);
    }
    EXPECT_GT(playerInfo.getPartner(hero)->Attack, attack);
}

TEST_F(Forge, TwoQuickTapsPayForOneWashAndItsResultWaits) {
    record().xiLianShi = 100;
    const std::uint32_t weapon = put(halberd, 10);
    wear(weapon, EquipmentType::Weapon);
    openOver(director.runningScene(), zhuangBeiXiLian, weapon);
    pass(1);
    // Ten washes cost 20 stones here. The second tap comes before the answer and the third while a
    // result waits, so 100 stones become 80 and no less.
    tap(zhuangBeiXiLian, "btnXiLian10");
    tap(zhuangBeiXiLian, "btnXiLian10");
    serve();
    tap(zhuangBeiXiLian, "btnXiLian10");
    serve();
    EXPECT_EQ(playerInfo.getXiLianShi(), 80u);
    // It outlasts a log-out.
    tell();
    const packet::Reforged waiting = xiLianJingLianData.recordOf(item(weapon));
    // Anything above 0 means that a result waits to be kept or thrown away. Here it is the number
    // of washes asked for.
    EXPECT_EQ(waiting.bReplaceAtt, 10);
    const auto before = attributeLines(item(weapon));
    const std::uint32_t attack = playerInfo.getPartner(hero)->Attack;
    pass(2);
    EXPECT_TRUE(zhuangBeiXiLian.layout().get("nodeResult")->visible());
    tap(zhuangBeiXiLian, "btnTiHuan");
    serve();
    // The types count from one and the array from zero, hence the - 1.
    const std::uint32_t kept = xiLianJingLianData.recordOf(item(weapon)).attributes[XiLianAddProType::Atk - 1].kept;
    // Nothing was kept before, so the new sum is the change itself, and a loss ends at 0.
    EXPECT_EQ(kept, static_cast<std::uint32_t>(std::max<int>(waiting.attributes[XiLianAddProType::Atk - 1].add, 0)));
    // What is kept has to show in three places alike: the lines of the piece, the attack of its
    // bearer, and the server's record.
    EXPECT_EQ(attributeLines(item(weapon)).front().value, before.front().value + static_cast<int>(kept));
    EXPECT_EQ(playerInfo.getPartner(hero)->Attack, attack + kept);
    EXPECT_EQ(reforgedPiece(account, weapon)->attributes[1].kept, kept) << "the server says the same";
}

TEST_F(Forge, ABetterWashIsOnlyThrownAwayOnPurposeAndAWorseOneKept) {
    record().xiLianShi = 100;
    const std::uint32_t weapon = put(halberd, 10);
    openOver(director.runningScene(), zhuangBeiXiLian, weapon);
    pass(1);
    tap(zhuangBeiXiLian, "btnXiLian10");
    serve();
    pass(2);
    // Sets a result of known numbers in the client alone. It starts from the server's record, so
    // that bReplaceAtt stays above 0 and the result still counts as waiting.
    const auto washed = [&](std::int16_t attack, std::int16_t hit) {
        packet::Reforged result = *reforgedPiece(account, weapon);
        result.attributes = {};
        result.attributes[XiLianAddProType::Atk - 1].add = attack;
        result.attributes[XiLianAddProType::Atk].add = hit;
        xiLianJingLianData.receiveXiLianJingLian({{result}});
    };
    const auto waits = [&] { return xiLianJingLianData.recordOf(item(weapon)).bReplaceAtt > 0; };
    // Better in attack and worse in nothing: washing again and throwing away would both lose it,
    // so each only opens the question. Closing that leaves the result and the stones as they were.
    washed(5, 0);
    for (const char* const button : {"btnAgain", "btnQuXiao"}) {
        tap(zhuangBeiXiLian, button);
        serve();
        EXPECT_TRUE(waits() && alert.isShow()) << button;
        EXPECT_EQ(playerInfo.getXiLianShi(), 80u) << button;
        alert.closeHandler();
        pass(0.1f);
    }
    washed(-2, 0);
    tap(zhuangBeiXiLian, "btnTiHuan");
    serve();
    EXPECT_TRUE(waits() && alert.isShow());
    alert.closeHandler();
    pass(0.1f);
    // A gain with a loss beside it is no clear win, so this one goes without a question.
    washed(5, -1);
    tap(zhuangBeiXiLian, "btnQuXiao");
    serve();
    EXPECT_FALSE(waits()) << "worse in something";
}

TEST_F(Forge, ReforgingPromisesWhatThePieceCanHoldAndEndsThere) {
    record().xiLianShi = record().yuanBao = 100000;
    const PlayerItem& weapon = item(put(halberd, 10));
    const XiLianShangXian& caps = *xiLianJingLianData.getXiLianShangXInfoByLvAndType(weapon);
    const auto gained = [&] { return xiLianJingLianData.recordOf(weapon); };
    openOver(director.runningScene(), zhuangBeiXiLian, weapon.ItemID);
    pass(1);
    tap(zhuangBeiXiLian, "btnSelectType3");
    // The bound makes the test end even if the piece never gets full.
    for (int times = 0; times < 100 && !isReforgedToTheFull(gained(), caps); ++times) {
        tap(zhuangBeiXiLian, "btnXiLian10");
        serve();
        // Looked at before the result is accepted, because a promise above the cap would be cut
        // only afterwards.
        for (std::size_t i = 0; i < caps.most.size(); ++i)
            EXPECT_LE(gained().attributes[i].kept + gained().attributes[i].add, caps.most[i]);
        pass(2);
        tap(zhuangBeiXiLian, "btnTiHuan");
        serve();
        pass(1);
    }
    const std::uint32_t stones = playerInfo.getXiLianShi();
    // The refusal comes before anything is sent, so no stone is spent on a full piece.
    tap(zhuangBeiXiLian, "btnXiLian10");
    EXPECT_EQ(toast(), GameString::zhuangBeiXiLian_full);
    serve();
    EXPECT_EQ(playerInfo.getXiLianShi(), stones);
}

TEST_F(Forge, StonesBringAsMuchBeforeAPieceIsStrengthenedAndNoneIsTakenForNothing) {
    record().playerLv = 50;
    record().xiLianShi = record().yuanBao = 10000;
    std::uint32_t asked = 0;
    for (int pieces = 0; pieces < 5; ++pieces) {
        const PlayerItem& fresh = item(put(halberd, 0));
        const XiLianShangXian& caps = *xiLianJingLianData.getXiLianShangXInfoByLvAndType(fresh);
        const auto gained = [&] { return xiLianJingLianData.recordOf(fresh); };
        // Runs until the piece is full. The first ten washes alone must bring more than half of
        // what a piece of level 0 can hold.
        for (bool first = true; !isReforgedToTheFull(gained(), caps); first = false) {
            xiLianJingLianData.sendXiLian(fresh, 3, 10, [](auto) {});
            serve();
            EXPECT_TRUE(!first || gained().attributes[1].add * 2 > static_cast<int>(caps.most[1]));
            xiLianJingLianData.sendXiLianQuXiaoTiHuan(fresh, true);
            serve();
            // Up to ten stones go with each request. A piece that is full after fewer washes must
            // pay for those alone, so over five pieces less is taken than was asked for.
            asked += 10;
        }
    }
    EXPECT_LT(10000 - playerInfo.getXiLianShi(), asked);
}

TEST(Reforging, WhatIsKeptStaysBetweenNothingAndTheCap) {
    XiLianShangXian caps;
    caps.most = {100, 100, 100, 0, 100};
    // Each pair is what is kept and what would be added. With the caps: 10 - 15 ends at 0, 95 + 5
    // is 100, 95 + 9 is cut to 100, 7 + 1 under a cap of 0 becomes 0, and 250 stays, neither
    // raised nor cut. Without caps only the floor at 0 holds.
    const packet::Reforged waiting{1, {{{10, -15}, {95, 5}, {95, 9}, {7, 1}, {250, 3}}}, 5};
    const auto after = [&](bool replace, const XiLianShangXian* most) {
        // decide() changes the record in place, so each call gets a fresh copy. Kept or refused,
        // nothing may wait afterwards.
        packet::Reforged piece = waiting;
        decide(piece, replace, most);
        EXPECT_EQ(piece.bReplaceAtt, 0);
        std::vector<std::uint32_t> kept;
        for (std::size_t i = 0; i < 5; ++i) {
            kept.push_back(piece.attributes[i].kept);
            EXPECT_EQ(piece.attributes[i].add, 0);
        }
        return kept;
    };
    using Kept = std::vector<std::uint32_t>;
    EXPECT_EQ(after(true, &caps), (Kept{0, 100, 100, 0, 250})) << "the last one comes from before a rebirth";
    EXPECT_EQ(after(true, nullptr), (Kept{0, 100, 104, 8, 253}));
    EXPECT_EQ(after(false, &caps), (Kept{10, 95, 95, 7, 250}));
}

TEST_F(Forge, WhatWasWashedIntoAPieceOutlastsItsRebirth) {
    constexpr std::uint16_t whisk = 65;
    record().xiLianShi = record().yuanBao = 1000;
    const auto itemID = put(whisk, 60);
    const auto attack = [=] { return xiLianJingLianData.recordOf(item(itemID)).attributes[1].kept; };
    const auto wash = [=, this] {
        xiLianJingLianData.sendXiLian(item(itemID), 3, 10, [](auto) {});
        serve();
        xiLianJingLianData.sendXiLianQuXiaoTiHuan(item(itemID), true);
        serve();
    };
    for (int times = 0; times < 3; ++times) wash();
    const std::uint32_t before = attack();
    // Rebirth takes the piece back to level 0, where the caps are far lower than at 60, but what
    // was washed in stays.
    lianHuaLuData.sendChongSheng({LianHuaKind::zhuangBei, {itemID}}, [](const auto&) {});
    serve();
    // Without this the rest would prove nothing: only a value above the new cap could be cut by
    // the next wash.
    ASSERT_GT(before, xiLianJingLianData.getXiLianShangXInfoByLvAndType(item(itemID))->most[1]);
    wash();
    EXPECT_EQ(attack(), before) << "ingots spoil nothing";
}

TEST_F(Forge, ARebornPieceThatHoldsMoreThanItCouldGainIsNotWashedAgain) {
    constexpr std::uint16_t whisk = 65;
    record().xiLianShi = record().yuanBao = 100000;
    const auto itemID = put(whisk, 60);
    // The caps of level 0, not of the 60 it has now, for these are the ones that count after the
    // rebirth.
    const XiLianShangXian& caps = *findReforgeCaps(item(itemID).ItemTemplateInfo, 0);
    const auto wash = [=, this] {
        xiLianJingLianData.sendXiLian(item(itemID), 3, 10, nullptr);
        serve();
    };
    // Washing comes before the check, so the loop ends with a result that nobody has accepted yet.
    for (wash(); !isReforgedToTheFull(xiLianJingLianData.recordOf(item(itemID)), caps); wash()) {
        xiLianJingLianData.sendXiLianQuXiaoTiHuan(item(itemID), true);
        serve();
    }
    lianHuaLuData.sendChongSheng({LianHuaKind::zhuangBei, {itemID}}, [](const auto&) {});
    serve();
    ASSERT_EQ(item(itemID).StrengthenLv, 0);
    openOver(director.runningScene(), zhuangBeiXiLian, itemID);
    pass(1);
    ASSERT_TRUE(zhuangBeiXiLian.layout().get("nodeResult")->visible()) << "the last one still waits";
    // The waiting result could be replaced by another wash, but at level 0 there is nothing left
    // to gain, so the tap is refused.
    tap(zhuangBeiXiLian, "btnAgain");
    EXPECT_EQ(toast(), GameString::zhuangBeiXiLian_full);
}

TEST_F(Forge, ATreasureIsRefinedOnceForTwoTaps) {
    record().playerLv = 40;
    record().gold = 1000000;
    const auto treasure = put(bell);
    // The first step takes one and the second two, so these three are just used up.
    for (int i = 0; i < 3; ++i) put(fineCopper);
    const int attack = attributeLines(item(treasure)).front().value;
    openOver(director.runningScene(), baoWuJingLian, treasure);
    pass(1);
    tap(baoWuJingLian, "btnJingLian");
    tap(baoWuJingLian, "btnJingLian");
    serve();
    // The third tap comes after the answer, while its success is still to be shown, and must not
    // begin the second step.
    tap(baoWuJingLian, "btnJingLian");
    serve();
    EXPECT_EQ(countItem(account, fineCopper), 2u);
    EXPECT_EQ(playerInfo.getGold(), 990000u);
    const BaoWuJingLianInfo& gained = *xiLianJingLianData.getBaoWuJingLian(item(treasure), 1);
    EXPECT_EQ(attributeLines(item(treasure)).front().value, attack + static_cast<int>(gained.jlatk));
    pass(2);
    ASSERT_TRUE(baoWuJLChengGong.isOpen());
    // The next step can only be tapped once this window is closed.
    tap(baoWuJLChengGong, "btnQueDing");
    pass(1);
    tap(baoWuJingLian, "btnJingLian");
    serve();
    EXPECT_EQ(countItem(account, fineCopper), 0u);
    // The third step takes three.
    pass(2);
    tap(baoWuJLChengGong, "btnQueDing");
    pass(1);
    tap(baoWuJingLian, "btnJingLian");
    EXPECT_EQ(toast(), "精炼材料不足，仙家小店里有");
    // The fourth takes a twin, and this one has been strengthened.
    put(bell, 5);
    // Puts the treasure at its third step in the client alone, so that the window asks for what
    // the fourth one needs.
    xiLianJingLianData.receiveXiLianJingLian({{packet::Reforged{.itemID = treasure, .jinglianNum = 3}}});
    pass(3);
    tap(baoWuJingLian, "btnJingLian");
    EXPECT_EQ(toast(), "背包里的" + item(treasure).ItemTemplateInfo.itemName + "强化过，去炼化炉重生后才能用");
}

// Refining one would cost another of it.
TEST_F(Forge, WhatOnlyRefinesOthersGrowsNeitherItselfNorIsWorn) {
    record().playerLv = refiningLevel;
    const auto material = put(fineCopper);
    put(fineCopper);
    put(pearl);
    // Both answer with the reason, and an empty text would mean that it is allowed.
    EXPECT_NE(whyNotReforge(item(material)), "");
    EXPECT_NE(whyNotStrengthen(item(material)), "");
    openOver(director.runningScene(), selectItemWindow, SelectItemWindow::Equipment, int{EquipmentType::FaBao});
    // Of the three items in the bag only the pearl can be worn.
    EXPECT_EQ(selectItemWindow.layout().get<KXDataList>("list")->count(), 1u);
    selectItemWindow.popWindow();
}

TEST_F(Forge, WhatNoPieceCanHaveGainedEndsAtTheLargestNumber) {
    const std::uint32_t id = put(halberd, 10);
    packet::Reforged record{id};
    // 4294967295 doesn't fit the int of a row. The sum has to stop at 2147483647 and not turn
    // negative.
    for (auto& attribute : record.attributes) attribute.kept = 0xFFFFFFFF;
    xiLianJingLianData.receiveXiLianJingLian({{record}});
    for (const AttributeRow& row : xiLianJingLianData.getItemAllAtt(item(id))) EXPECT_EQ(row.value, 0x7FFFFFFF);
}

TEST_F(Forge, CostsLeaveAReforgedPieceAlone) {
    record().xiLianShi = 100;
    put(halberd);
    const auto reforged = put(halberd);
    xiLianJingLianData.sendXiLian(item(reforged), 1, 1, nullptr);
    serve();
    // The cost names only the kind of item. One of the two is plain, so that one has to go and the
    // washed one stays.
    take(account, packet::Reward{GetGameItemType::Item, halberd, 1});
    serve();
    EXPECT_TRUE(itemData.findItem(reforged));
}

TEST_F(Forge, TheFurnaceListsTheBestEquipmentAndThePlainestGemsFirst) {
    // All three have a gem, so the order shows what counts: the halberds come before the knife
    // even at level 0, and level decides between the two. Gems go the other way, the lesser first,
    // though it was put in later.
    const auto plain = put(knife, 3, {gem}), good = put(halberd, 0, {gem}), strong = put(halberd, 5, {gem});
    const auto better = put(betterGem), first = put(gem);
    // A worn piece without gems, which makes the hero the one partner listed and gives the loose
    // gems a place.
    wear(put(halberd), EquipmentType::Weapon);
    const auto ids = [](const BaGuaLuDataModule::Items& items) {
        std::vector<std::uint32_t> found;
        for (const auto& each : items) found.push_back(each->ItemID);
        return found;
    };
    using IDs = std::vector<std::uint32_t>;
    EXPECT_EQ(ids(baGuaLuData.getBagBaoShiEquipAry()), (IDs{strong, good, plain}));
    EXPECT_EQ(ids(baGuaLuData.getBaoShiAry()), (IDs{first, better}));
    ASSERT_EQ(baGuaLuData.getEquipPartnerAry().size(), 1u);
    EXPECT_EQ(baGuaLuData.getEquipPartnerAry().front()->partnerID, hero);
    EXPECT_TRUE(baGuaLuData.anyGemFits());
    wear(strong, EquipmentType::Weapon);
    EXPECT_FALSE(baGuaLuData.anyGemFits()) << "it has one of their kind";
}

TEST(ForgeTables, ReachEveryLevelThatEquipmentCanHave) {
    constexpr int highest = 242;
    // One further than equipment can get, because the table must answer for the level after the
    // last as well.
    for (int level = 1; level <= highest + 1; ++level) EXPECT_TRUE(baGuaLuData.getStrengthEquipExp(level)) << level;
    // Counts through the kinds from first to last, so their numbers must follow one another
    // without a gap.
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::TouKui; ++kind)
        for (int level = 0; level <= highest; ++level) {
            ItemTemplateRow piece;
            piece.type = ItemType::Equipment;
            piece.subType = static_cast<std::uint8_t>(kind);
            piece.quality = PartnerQuality::copper;
            const XiLianShangXian* const caps = findReforgeCaps(piece, level);
            ASSERT_TRUE(caps) << kind << " " << level;
            // Each kind can gain just one of its five attributes, and a cap of 0 marks the others.
            EXPECT_EQ(std::ranges::count(caps->most, 0u), 4) << kind << " " << level;
            // A cost belongs to the level that is reached, so level 0 has none.
            EXPECT_TRUE(level == 0 || strengthenCost(kind, level, piece.quality)) << kind << " " << level;
        }
}

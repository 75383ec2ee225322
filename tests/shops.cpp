/*
 * Plays the shops from both ends: a test taps in the client's windows or sends orders directly,
 * the server answers in the same process, and the account's points are compared with what the
 * client shows. serve and pass let the packets travel; until one of them runs, a tap has changed
 * nothing on the server, and several tests use this gap. Others hand the client lists made by
 * hand, to reach states that a new player doesn't have. The last two check plain functions without
 * a server.
 */
#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemListWindow.h"
#include "client/campaign/instanceData.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/xianMengData.h"
#include "client/shops/refreshShopData.h"
#include "client/shops/refreshShopWindow.h"
#include "client/shops/shopData.h"
#include "client/shops/shopDuiHuanWindow.h"
#include "client/shops/shopWindow.h"
#include "client/shops/xianMengShopData.h"
#include "client/shops/xianMengShopWindow.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "engine/touch.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"

using packet::RefreshShopKind::RefreshShop;
using packet::RefreshShopKind::RefreshShopArea;
using namespace PlayerPoint;

namespace {

struct Shops : Playing {
    // The fixture is built after the listener has set noon, so this time holds. It leaves a minute
    // before the little shop gets new goods at noon.
    Shops() {
        engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 2, 11, 59}));
        engine::chance.seed(1);
    }
    // The windows are global and would otherwise stay open into the next test.
    ~Shops() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // Until the busy indicator lets touches through again.
    void openShop(int kind) {
        openOver(director.runningScene(), shopWindow, static_cast<ShopWndType::Value>(kind));
        pass();
    }
    void openLittleShop() {
        openOver(director.runningScene(), refreshShopWindow);
        pass();
    }
    // Goes through touch like a finger, so whatever covers the node or blocks touches has its say;
    // activate would skip that.
    static void tap(const Node* node) {
        const Point middle = node->toScreenSpace({node->size().width / 2, node->size().height / 2});
        touch.began(middle);
        touch.ended(middle);
    }
    static MenuItem* buttonOf(Screen& shop, std::size_t place) {
        return shop.layout().get<KXDataList>("shop_scrollview")->item(place)->find<MenuItem>("btn");
    }
    std::uint32_t ingots() { return pointOf(account, PT_YuanBao); }
    static std::vector<std::uint32_t> goodsIDs(packet::RefreshShopKind::Value kind) {
        std::vector<std::uint32_t> ids;
        for (const auto& goods : refreshShopData.getGoods(kind)) ids.push_back(goods.id);
        return ids;
    }
};

constexpr std::uint16_t fruits = 2;  // five a day for 30 ingots, each 5 dearer than the one before

}  // namespace

TEST_F(Shops, TwoQuickTapsPayOnce) {
    openShop(ShopWndType::juBaoPeng);
    // Four are bought at 30, 35, 40 and 45, so the fifth and last of the day costs 30 + 4 * 5 =
    // 50.
    itemData.sendBuyItem(fruits, 4);
    pass();
    const std::uint32_t before = ingots();
    MenuItem* const buy = buttonOf(shopWindow, fruits - 1);
    // Nothing is polled between the taps: the second comes before the server has answered the
    // first.
    tap(buy), tap(buy);
    pass();
    EXPECT_EQ(ingots(), before - 50) << "the last one, without a dialog";
    shopWindow.popWindow();

    openLittleShop();
    const auto refreshes = [] { return timesCDConfigData.getRemainTimes(TimesCDType::TCDT_RefreshShopRefreshNum); };
    EXPECT_EQ(refreshes(), 2);
    const Node* const refresh = refreshShopWindow.layout().get("btnRefresh");
    EXPECT_TRUE(refreshShopWindow.layout().get("imgTipMianFei")->visible());
    tap(refresh), tap(refresh);
    pass();
    EXPECT_EQ(refreshes(), 1);
    EXPECT_FALSE(refreshShopWindow.layout().get("imgTipMianFei")->visible());
}

TEST_F(Shops, WhatIsSoldOnlyOnceAsksBeforeItTakesIngots) {
    constexpr std::uint16_t nameCard = 14;  // one a week for 100 ingots
    openShop(ShopWndType::juBaoPeng);
    const std::uint32_t before = ingots();
    buttonOf(shopWindow, nameCard - 1)->activate();
    pass();
    EXPECT_EQ(ingots(), before);
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    pass();
    EXPECT_EQ(ingots(), before - 100);
}

TEST_F(Shops, WhatLeavesTheLittleShopWhileItIsConfirmedIsNotSold) {
    openLittleShop();
    const auto before = goodsIDs(RefreshShop);
    ASSERT_EQ(before.size(), 8u);
    // Goods for ingots ask before they are bought, and the question must stand open while noon
    // passes.
    const auto forIngots = std::ranges::find(before, PT_YuanBao, [](std::uint32_t id) {
        return refreshShopData.refreshShopTempalteInfoAry.find(id)->coinType;
    });
    ASSERT_NE(forIngots, before.end()) << "another seed is needed";
    buttonOf(refreshShopWindow, static_cast<std::size_t>(forIngots - before.begin()))->activate();
    // New goods replace the old ones behind the open dialog, so the ID that is then confirmed is
    // no longer on offer.
    engine::clock::skipTo(engine::clock::now() + 120);  // it is noon
    const std::uint32_t held = ingots();
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(ingots(), held);
    EXPECT_NE(goodsIDs(RefreshShop), before);
    EXPECT_EQ(toast(), GameString::shop_CountLoss);
}

TEST_F(Shops, NobodyPaysForNewGoodsThatComeWhileHeIsAsked) {
    openLittleShop();
    const Node* const refresh = refreshShopWindow.layout().get("btnRefresh");
    // Two refreshes are free; the third costs ingots and therefore asks.
    for (int free = 0; free < 2; ++free) tap(refresh), pass();
    tap(refresh);
    engine::clock::skipTo(engine::clock::now() + 120);  // it is noon
    const std::uint32_t held = ingots();
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(ingots(), held);
}

TEST_F(Shops, ATapMeantForTheGoodsOfAMomentAgoBuysNothing) {
    // There is plenty of the other currencies, so that a lack of them can't be why the first tap
    // fails.
    for (const int point : {PT_GameToken, PT_LingHun}) givePoint(account, point, 1000000);
    openLittleShop();
    const auto before = goodsIDs(RefreshShop);
    // A minute separates the start from noon; 90 passes bound the loop should no new goods come.
    for (int second = 0; second < 90 && goodsIDs(RefreshShop) == before; ++second) pass();  // until noon
    const auto after = goodsIDs(RefreshShop);
    ASSERT_NE(after, before);
    const auto unasked = std::ranges::find_if(after, [](std::uint32_t id) {
        return refreshShopData.refreshShopTempalteInfoAry.find(id)->coinType != PT_YuanBao;
    });
    ASSERT_NE(unasked, after.end()) << "another seed is needed";
    const auto place = static_cast<std::size_t>(unasked - after.begin());
    const auto buy = [&] {
        buttonOf(refreshShopWindow, place)->activate();
        pass();
        return refreshShopData.getGoods(RefreshShop)[place].bought;
    };
    // The first tap comes just after the goods have changed and is dropped; the pass within buy
    // has let time go by, so the second one counts.
    EXPECT_FALSE(buy());
    EXPECT_TRUE(buy());
}

TEST_F(Shops, WhatIsSoldNoMoreLeavesTheShelf) {
    openShop(ShopWndType::jingJiChang);
    EXPECT_FALSE(shopData.getShopItemDataByType(PT_YuPai).empty());
    // The empty list names no currency, so the request before it tells which shelf to clear. No
    // serve comes between, or the server's own answer would fill the shelf again.
    shopData.sendShopItemList(PT_YuPai);
    shopData.receiveShopItemList({});
    EXPECT_TRUE(shopData.getShopItemDataByType(PT_YuPai).empty());
    EXPECT_FALSE(shopData.getShopItemDataByType(PT_YuanBao).empty());
}

TEST_F(Shops, HowManyIsNoQuestionOnceTheGoodsHaveGone) {
    givePoint(account, PT_GongXian, 1000);
    xianMengData.receiveGuildInfoForMySelf({.guildID = 1, .shangDianLv = 1});
    openOver(director.runningScene(), xianMengShopWindow);
    pass();
    packet::XMShopItemList list{XMShopType::DaoJu};
    list.goods.push_back({1, 116, GetGameItemType::Item, 1, 100, 1, XMShopType::DaoJu, 5});
    xianMengShopData.receiveXianMengShopItemList(list);
    dataChanged();
    pass();
    xianMengShopWindow.layout().get<MenuItem>("btn_buy")->activate();
    ASSERT_TRUE(shopDuiHuanWindow.isOpen());
    // The same item under a new ID counts as other goods, so the open question has lost its
    // subject and closes.
    list.goods.front().id = 2;  // the next day's
    xianMengShopData.receiveXianMengShopItemList(list);
    dataChanged();
    pass(), pass();
    EXPECT_FALSE(shopDuiHuanWindow.isOpen());
}

TEST_F(Shops, TheLittleShopSellsEachThingOnceAndTakesOrdersBeforeIngots) {
    constexpr std::uint16_t order = 446;
    givePoint(account, PT_LingHun, 5000);
    give(account, {GetGameItemType::Item, order});
    refreshShopData.sendRefreshShopList(RefreshShop);
    serve();
    const std::uint32_t id = goodsIDs(RefreshShop).front();
    const RefreshShopRow& goods = *refreshShopData.refreshShopTempalteInfoAry.find(id);
    const std::uint32_t held = pointOf(account, goods.coinType);
    refreshShopData.sendRefreshShopBuy(RefreshShop, id);
    refreshShopData.sendRefreshShopBuy(RefreshShop, id);
    serve();
    EXPECT_EQ(pointOf(account, goods.coinType), held - goods.price);
    EXPECT_TRUE(refreshShopData.getGoods(RefreshShop).front().bought);
    EXPECT_FALSE(refreshShopData.getGoods(RefreshShop).back().bought);

    const std::uint32_t before = ingots();
    // These are totals, not single prices: two free refreshes, one for the order in the bag, then
    // 20 and 30 ingots.
    for (const std::uint32_t paid : {0u, 0u, 0u, 20u, 50u}) {
        refreshShopData.sendRefreshShopList(RefreshShop, true);
        serve();
        EXPECT_EQ(ingots(), before - paid);
    }
    EXPECT_EQ(countItem(account, order), 0u);
}

TEST_F(Shops, TheArenaMarksWhatWasBoughtByItsPlace) {
    givePoint(account, PT_YuPai, 5000);
    refreshShopData.sendRefreshShopList(RefreshShopArea);
    serve();
    refreshShopData.sendRefreshShopBuy(RefreshShopArea, goodsIDs(RefreshShopArea).at(2));
    serve();
    const auto goods = refreshShopData.getGoods(RefreshShopArea);
    for (std::size_t place = 0; place < goods.size(); ++place) EXPECT_EQ(goods[place].bought, place == 2) << place;

    packet::RefreshShopList full{RefreshShopArea, "510"};
    // Forty equal IDs can't be told apart by ID, and the marks are too short for the last place,
    // which has to count as not bought.
    full.goods.assign(40, 1);
    refreshShopData.receiveRefreshShopList(full);
    EXPECT_FALSE(refreshShopData.getGoods(RefreshShopArea).back().bought) << "the marks end before it";
}

TEST_F(Shops, NobodyBuysMoreAtOnceThanTravels) {
    givePoint(account, PT_YuanBao, 5000);
    openShop(ShopWndType::juBaoPeng);
    buttonOf(shopWindow, 7)->activate();  // reforging stones, without limit, for 3
    const Layout& dialog = shopDuiHuanWindow.layout();
    // Each tap adds several, and 26 of them would pass 255, the most that one byte holds; the
    // number stops there, and 255 * 3 makes 765.
    for (int taps = 0; taps < 26; ++taps) dialog.get<MenuItem>("btnJiaShi")->activate();
    // Stamina arrives while the dialog is open and must neither close it nor reset the number.
    givePoint(account, PT_TiLi, 1);
    serve();
    ASSERT_TRUE(shopDuiHuanWindow.isOpen()) << "stamina grows while he chooses";
    EXPECT_EQ(dialog.get<TextLabel>("labNum")->text(), "255");
    EXPECT_EQ(dialog.get<TextLabel>("labNeedYuBao")->text(), "765");
    EXPECT_EQ(toast(), GameString::shopDuiHuanWindow_RemainMax);
}

TEST_F(Shops, NobodyPaysForPiecesThatHeCannotHold) {
    constexpr std::uint16_t pieces = 24, whose = 209;  // 150 honour for five, the next 10 dearer
    givePoint(account, PT_RongYu, 5000);
    // The shreds end at 255. From 240 that leaves room for 15, which is three purchases of five.
    setShreds(account, whose, 240);
    openShop(ShopWndType::fengShengBang);
    buttonOf(shopWindow, 3)->activate();
    const Layout& dialog = shopDuiHuanWindow.layout();
    dialog.get<MenuItem>("btnJiaShi")->activate();
    serve();
    EXPECT_EQ(dialog.get<TextLabel>("labNum")->text(), "3");
    shopDuiHuanWindow.popWindow();

    // A fourth would make 260 shreds, so the whole order is refused, not cut down to three.
    itemData.sendBuyItem(pieces, 4);
    serve();
    EXPECT_EQ(pointOf(account, PT_RongYu), 5000u);
    itemData.sendBuyItem(pieces, 3);
    serve();
    // Three cost 150 + 160 + 170 = 480.
    EXPECT_EQ(pointOf(account, PT_RongYu), 5000u - 480);
    EXPECT_EQ(shredsOf(account, whose), 255u);
    pass(3);  // the last toast has gone
    // With 255 held there is no number left to ask for, so a toast comes instead of the dialog.
    buttonOf(shopWindow, 3)->activate();
    EXPECT_FALSE(shopDuiHuanWindow.isOpen());
    EXPECT_NE(toast(), "");
}

TEST_F(Shops, AFullBagTellsHowMuchRoomAPurchaseTakes) {
    constexpr std::uint16_t coins = 6, armour = 22;  // strings of coins lie 99 to a place
    givePoint(account, PT_YuanBao, 5000);
    while (bagHasRoom(account, {{GetGameItemType::Item, armour, 2}})) give(account, {GetGameItemType::Item, armour});
    // The loop ends with a single place free, while 255 coins at 99 to a place fill more than two.
    pass(3);
    const std::uint32_t held = ingots();
    itemData.sendBuyItem(coins, 255);
    serve();
    EXPECT_EQ(ingots(), held);
    EXPECT_EQ(toast(), engine::format(GameString::errorTip_bagNoEnough, 2));
}

TEST_F(Shops, SeveralBunsAreEatenWithAFullBagToo) {
    constexpr std::uint16_t buns = 117, armour = 22;
    give(account, {GetGameItemType::Item, buns, 5});
    while (bagHasRoom(account, {{GetGameItemType::Item, armour}})) give(account, {GetGameItemType::Item, armour});
    serve();
    // Stays empty if the window never reports, so that silence can't be mistaken for a count.
    std::optional<std::uint32_t> eaten;
    shopDuiHuanWindow.setEndFun([&](std::optional<std::uint32_t> count) { eaten = count; });
    const auto& places = playerInfo.getBag().PlayerItemTable;
    // The window is opened with the ID of this very item, so its place is looked up by its
    // template.
    const auto held = std::ranges::find(places, buns, [](const auto& place) { return place.second->ItemTemplateID; });
    openOver(director.runningScene(), shopDuiHuanWindow, ShopType::ItemUse, held->second->ItemID);
    pass();
    shopDuiHuanWindow.layout().get<MenuItem>("btnGouMai")->activate();
    pass();
    EXPECT_EQ(eaten, 1u) << toast();
}

TEST_F(Shops, AChestWithoutAKeySaysSo) {
    constexpr std::uint16_t key = 135;  // to the only chest of a new player
    takeItem(account, key, countItem(account, key));
    openOver(director.runningScene(), itemListWindow, ListItemType::Chest);
    pass();
    itemListWindow.layout().get<KXDataList>("listBaoXiang")->item(0)->find<MenuItem>("btnUse")->activate();
    pass();
    EXPECT_EQ(toast(), GameString::itemData_openChest4);
}

TEST_F(Shops, AMemberBuysATreasureOnceUntilOneIsLeft) {
    givePoint(account, PT_GongXian, 1000);
    openOver(director.runningScene(), xianMengShopWindow);
    xianMengShopWindow.layout().get<MenuItem>("btn_zhenPin")->activate();
    // The server's own list has to arrive first, or it would later replace the ones made by hand.
    serve();
    // The treasure needs shop level 2, five are in stock and the member has already bought one.
    // Level 1 is too low; with 3 sold he has had his share; with 4 sold a single one is left and
    // he may buy again.
    const struct {
        int shopLevel;
        std::uint32_t sold;
        const char* said;
    } purchases[] = {{1, 3, GameString::XianMengLevLoser}, {2, 3, GameString::XianMengXianGouOne}, {2, 4, ""}};
    for (const auto& [shopLevel, sold, said] : purchases) {
        xianMengData.receiveGuildInfoForMySelf({.guildID = 1, .shangDianLv = static_cast<std::uint16_t>(shopLevel)});
        packet::XMShopItemList list{XMShopType::ZhenPin, playerInfo.getNowForServerTime() + 8000};
        list.goods.push_back({1, 116, GetGameItemType::Item, 1, 100, 2, XMShopType::ZhenPin, 5, sold, 1});
        xianMengShopData.receiveXianMengShopItemList(list);
        dataChanged();
        pass(3);  // the last toast has gone
        xianMengShopWindow.layout().get<MenuItem>("btn_buy")->activate();
        EXPECT_EQ(toast(), said);
    }
}

TEST_F(Shops, ANewVipLevelAddsItsUsesAtOnce) {
    using namespace TimesCDType;
    const auto stage = std::ranges::find(campaign->stages, InstanceType::common,
                                         [](const auto& each) { return each.second.instanceType; });
    const int fights = instanceData.getTimes(stage->second);
    // Used once at the old level, so that the new total of nine must keep that use: 9 - 1 = 8.
    EXPECT_TRUE(useTimes(account, TCDT_BuyTiLi));
    givePoint(account, PT_VipExp, 6480);
    serve();
    EXPECT_EQ(playerInfo.getVipLevel(), 6);
    EXPECT_EQ(account.of<Player>().info.vipLevel, 6);
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_BuyTiLi), 8) << "nine a day, one of them used";
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_RefreshShopRefreshNum), 5);
    EXPECT_EQ(instanceData.getTimes(stage->second), fights + 1);
}

TEST(SalePeriod, HoldsBothItsEnds) {
    const std::int64_t noon = clock::fromLocalDate({2026, 3, 2, 12});
    // The sale runs from 12:00:00 to 12:00:09, with second 9 still in and second 10 out.
    ShopGoods goods{.opentime = "2026-03-02 12:00:00", .endtime = "2026-03-02 12:00:09"};
    for (const auto& [second, sells] : {std::pair{-1, false}, {0, true}, {9, true}, {10, false}})
        EXPECT_EQ(isOnSale(goods, noon + second), sells) << second;
    // A "0" stands for no beginning, so even time 0 lies within the period.
    goods.opentime = "0";
    EXPECT_TRUE(isOnSale(goods, 0));
}

TEST(VipLevels, AreReachedInAnyOrderOfTheTable) {
    // The highest level reached counts, not the first or last row that fits: for 979 the first
    // such row is level 1 but the answer is 2, and for 5000 the last one is level 2 but the answer
    // is 3.
    const std::vector<VipExpRow> levels{{3, 980}, {1, 60}, {2, 300}};
    for (const auto& [exp, level] : {std::pair{59u, 0}, {60u, 1}, {979u, 2}, {980u, 3}, {5000u, 3}})
        EXPECT_EQ(levelByVipExp(levels, exp), level) << exp;
}

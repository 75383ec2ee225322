/*
 * Shows the guild's shop in two tabs and exchanges contribution for goods. Opening asks for the
 * common goods; choosing the treasure tab asks for its own, and its countdown is given the same
 * request. Drawing reads level, contribution and goods anew and gives the buttons their refusals
 * and buy. That method checks the goods once more by id, then sends one piece or opens
 * shopDuiHuanWindow for a number.
 */
#include "client/shops/xianMengShopWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/guild/xianMengData.h"
#include "client/lib/askFor.h"
#include "client/player/playerInfo.h"
#include "client/shops/goodsRow.h"
#include "client/shops/shopDuiHuanWindow.h"
#include "client/shops/xianMengShopData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/textLabel.h"

XianMengShopWindow xianMengShopWindow;

using XMShopType::DaoJu;
using XMShopType::ZhenPin;

// Without a guild the level is 0, which locks goods that need level 1 or more.
static int shopLevel() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    return guild ? guild->shangDianLv : 0;
}

// Each member buys a treasure once a day. The last one is for anybody.
static bool hasHadHis(const XMShopGoods& goods) {
    return goods.tipType == ZhenPin && goods.GRXianGouCount >= 1 && remainingOf(goods) > 1;
}

// The guild's level is the first reason given. Empty means no objection, also for goods that have
// gone, which buy then drops.
static std::string whyNotExchange(std::uint32_t goodsID) {
    const XMShopGoods* const goods = xianMengShopData.getXMShopDataById(goodsID);
    if (goods && shopLevel() < goods->XMLeve) return GameString::XianMengLevLoser;
    return goods && hasHadHis(*goods) ? GameString::XianMengXianGouOne : "";
}

void XianMengShopWindow::pushWindow() {
    if (!open("xianMengShopWin")) return;
    showTabs({{"btn_daoJu"}, {"btn_zhenPin"}}, 0, [this](std::size_t tab) {
        now_->tab = tab == 0 ? DaoJu : ZhenPin;
        get<KXDataList>("shop_TableView")->removeAll();  // each begins on top
        // Members buy the treasures away from one another.
        if (now_->tab == ZhenPin) xianMengShopData.sendXianMengShopInfo(ZhenPin);
    });
    askFor(layout(), [] { xianMengShopData.sendXianMengShopInfo(DaoJu); });
}

void XianMengShopWindow::showData() {
    const int level = shopLevel();
    const std::uint32_t jianshe = xianMengData.nextNeed(XianMengBuildType::ShangDian);
    get<Digital>("lab_gongXian")->SetNumber(playerInfo.getGongXian());
    get<Digital>("lab_needLv")->SetNumber(level);
    get("nodeJianShe")->setVisible(jianshe > 0);
    get<Digital>("lab_JianSheDu")->SetNumber(jianshe);
    showCountDown();

    // These pointers last until the next list, so what the buttons keep is an id and a copy of the
    // reward.
    const auto shown = xianMengShopData.getXMShopDataByType(now_->tab);
    get<KXDataList>("shop_TableView")->showRows(shown, [this, level](Layout& shelf, const XMShopGoods* goods) {
        const Reward reward{goods->Type, goods->itemID, goods->itemCount};
        showReward(shelf.get("item"), reward);
        const bool locked = level < goods->XMLeve;
        shelf.setText("labName", rewardName(reward));
        shelf.setText("labCount",
                      format(goods->tipType == DaoJu ? "今日可换 %d次" : "每人1次，剩%d次", remainingOf(*goods)));
        showInkPrice(shelf.get<TextLabel>("lab_JiFen"), PlayerPoint::PT_GongXian, goods->price);
        shelf.get("imgShopLv")->setVisible(locked);
        shelf.setText("labXMLv", fmt::format("商店{}级", goods->XMLeve));
        shelf.get<MenuItem>("btn_buy")->setEnabled(remainingOf(*goods) > 0);
        refuseWhile(
            shelf.get<MenuItem>("btn_buy"), [id = goods->id] { return whyNotExchange(id); },
            [reward = Reward{goods->Type, goods->itemID, goods->itemCount}] { return hasRoomToBuy(reward); });
        onTap(shelf.get<MenuItem>("btn_buy"), [this, id = goods->id] { buy(id); });
    });
}

void XianMengShopWindow::showCountDown() {
    get("node_times")->setVisible(now_->tab == ZhenPin);
    auto* const label = get<TextLabel>("labCountDown");
    // Leaving the treasures stops the count on the label, so that it doesn't run on behind the
    // other tab.
    if (now_->tab != ZhenPin) return stopCountDown(label);
    countToNewGoods(label, xianMengShopData.getShopZhenPinTime(),
                    [] { xianMengShopData.sendXianMengShopInfo(ZhenPin); });
}

void XianMengShopWindow::buy(std::uint32_t goodsID) {
    if (newGoodsJustCame()) return;
    const XMShopGoods* const goods = xianMengShopData.getXMShopDataById(goodsID);
    if (!goods) return;
    // Others may have bought since the shelf was drawn, so the stock is tested again.
    const std::uint32_t left = remainingOf(*goods);
    if (left == 0) return alert.show(GameString::shopDuiHuanWindow_RemainLoser);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GongXian, goods->price, true)) return;
    // Common goods with 5 left ask for a number; treasures with 5 left go one at a time, and so
    // does a last piece. The price above was tested for one piece.
    if (left == 1 || goods->tipType != DaoJu) return xianMengShopData.sendXMShopBuyInfo(goodsID, 1);
    // The end function is set before the window opens, and an empty count sends nothing.
    shopDuiHuanWindow.setEndFun([goodsID](std::optional<std::uint32_t> count) {
        if (count) xianMengShopData.sendXMShopBuyInfo(goodsID, *count);
    });
    openOver(getWindow(), shopDuiHuanWindow, ShopType::XianMeng, goodsID);
}

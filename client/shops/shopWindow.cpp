/*
 * Shows the goods that one currency buys and sends off what the player picks. The kind given at
 * opening chooses the title and the coin type, and both the request for goods and the drawing go
 * by that coin type. Drawing fills the shelves and gives each button a test that may refuse it and
 * a way to buy. Buying looks the goods up again by id, then either pays for a last piece or lets
 * shopDuiHuanWindow ask how many, whose end function sends the purchase.
 */
#include "client/shops/shopWindow.h"

#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/shops/chongZhiWindow.h"
#include "client/shops/goodsRow.h"
#include "client/shops/shopData.h"
#include "client/shops/shopDuiHuanWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/sprite.h"

ShopWindow shopWindow;

namespace {

struct Shop {
    const char* title;
    int coinType;
};
// A kind must lie in 1 to 3, since kind 1 takes the first row.
const Shop& shopOf(ShopWndType::Value kind) {
    static constexpr Shop shops[] = {
        {"聚宝盆", PlayerPoint::PT_YuanBao}, {"玉牌商店", PlayerPoint::PT_YuPai}, {"荣誉商店", PlayerPoint::PT_RongYu}};
    return shops[kind - 1];
}

// The shop for ingots names days only.
std::string remainingText(const ShopGoods& goods, ShopWndType::Value kind) {
    constexpr int daily = 1, weekly = 2;
    // Goods with a limit of 0 say nothing. With 3 left, weekly goods read "本周还可购 3次" for jade or
    // honour, but "还可购 3次" for ingots.
    if (!goods.xianGouCount) return "";
    const char* const period = goods.refreType == daily         ? "今日"
                               : kind == ShopWndType::juBaoPeng ? ""
                               : goods.refreType == weekly      ? "本周"
                                                                : "总共";
    return fmt::format("{}还可购 {}次", period, goods.remainCount);
}

// An empty answer is no objection. Goods that have gone give one too, since buy stops by itself
// when it can't find them. The level comes before the stock, so a player too low for sold-out
// goods hears of his level.
std::string whyNotBuy(std::uint32_t goodsID) {
    const ShopGoods* const goods = shopData.getShowItemInfo(goodsID);
    if (!goods) return "";
    if (playerInfo.getPlayerLv() < goods->needLev) return fmt::format("{}级可购，快去闯关升级吧", goods->needLev);
    return remainingOf(*goods) == 0 ? GameString::shopDuiHuanWindow_RemainLoser : "";
}

}  // namespace

void ShopWindow::pushWindow(ShopWndType::Value kind) {
    if (!open("shangCheng")) return;
    // Kept only once the window is open; showData finds its currency by it.
    now_->kind = kind;
    const bool forIngots = kind == ShopWndType::juBaoPeng;
    setText("labTitle", shopOf(kind).title);
    get("Node_ChongZhi")->setVisible(forIngots);
    get("points")->setVisible(!forIngots);
    onTap("btnRecharge", [this] { openOver(getWindow(), chongZhiWindow); });
    onTap("btnClose2", [this] { popWindow(); });
    askFor(layout(), [kind] { shopData.sendShopItemList(shopOf(kind).coinType); });
}

void ShopWindow::showData() {
    const int coinType = shopOf(now_->kind).coinType;
    get<Digital>("playerTongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    actionManage.createPlayerPointIcon(get("points")->get<Sprite>("icon"), coinType);
    get<Digital>("playerHuoBiCount")->SetNumber(playerInfo.getPlayerPointByPointType(coinType));

    const auto goodsOnSale = shopData.getShopItemDataByType(coinType);
    get<KXDataList>("shop_scrollview")->showRows(goodsOnSale, [this](Layout& shelf, const ShopGoods* goods) {
        showGoods(shelf, {goods->Type, goods->itemID, goods->count}, goods->coinType, nextPrice(*goods));
        shelf.setText("labCount", remainingText(*goods, now_->kind));
        shelf.get("labJiBie")->setVisible(playerInfo.getPlayerLv() < goods->needLev);
        shelf.setText("labJiBie", fmt::format("{}级可购", goods->needLev));
        // The handlers keep the id and a copy of the reward, not the goods pointer, so a tap looks
        // at the goods as they are then.
        refuseWhile(
            shelf.get<MenuItem>("btn"), [id = goods->id] { return whyNotBuy(id); },
            [reward = Reward{goods->Type, goods->itemID, goods->count}] { return hasRoomToBuy(reward); });
        onTap(shelf.get<MenuItem>("btn"), [this, id = goods->id] { buy(id); });
    });
}

void ShopWindow::buy(std::uint32_t goodsID) {
    const ShopGoods* const goods = shopData.getShowItemInfo(goodsID);
    if (!goods) return;
    const std::uint32_t left = remainingOf(*goods);
    // Only the price of the next piece is tested, as the number isn't known yet.
    if (!playerInfo.isPointEnough(goods->coinType, nextPrice(*goods), true)) return;
    // With one left there is no number to ask for. A limit of 5 with 1 left pays at once, and so
    // do jade and honour; a limit of 1 paid in ingots asks first.
    if (left == 1) {
        const auto pay = [goodsID] { itemData.sendBuyItem(static_cast<std::uint16_t>(goodsID), 1); };
        const bool forIngots = goods->coinType == PlayerPoint::PT_YuanBao;
        // Whoever tries the button of what is sold only once hasn't seen yet that the others ask.
        if (goods->xianGouCount > 1 || !forIngots) return pay();
        return alert.ConsumePrompt(static_cast<std::uint32_t>(nextPrice(*goods)), goods->coinType,
                                   GameString::RefershShopWindow_buyItem, pay);
    }
    shopDuiHuanWindow.setEndFun([goodsID](std::optional<std::uint32_t> count) {
        // An empty count sends nothing.
        if (count) itemData.sendBuyItem(static_cast<std::uint16_t>(goodsID), static_cast<std::uint8_t>(*count));
    });
    openOver(getWindow(), shopDuiHuanWindow, ShopType::PuTong, goodsID);
}

static const WayIn shopWayIn({.system = SysytemID::JuBaoPen, .door = opens(shopWindow, ShopWndType::juBaoPeng)});

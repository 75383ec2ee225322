/*
 * Shows the goods of the little shop with a countdown to the next ones, and lets the player buy
 * them or ask for others at once. The server's list holds only ids and what is bought; rowOf finds
 * the item and price for each id in the table. Both refresh and buy first check here what they
 * can, ask for consent where ingots would be spent, and then only send a request. The answers go
 * to refreshShopData, from which showData draws.
 */
#include "client/shops/refreshShopWindow.h"

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/lib/ownTimer.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/shops/goodsRow.h"
#include "client/shops/refreshShopData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/textLabel.h"
#include "model/shopRules.h"

RefreshShopWindow refreshShopWindow;

using packet::RefreshShopKind::RefreshShop;
using namespace TimesCDType;

namespace {

int refreshOrders() { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(refreshOrder); }
int freeRefreshes() { return timesCDConfigData.getRemainTimes(TCDT_RefreshShopRefreshNum); }

// Null for an id the table doesn't know, so callers have to check.
const RefreshShopRow* rowOf(std::uint32_t goodsID) { return refreshShopData.refreshShopTempalteInfoAry.find(goodsID); }

}  // namespace

void RefreshShopWindow::pushWindow() {
    if (!open("xianjiaxiaodianwin")) return;
    onTap("btnRefresh", unhurried([this] { refresh(); }));
    onTap("btnLianHua", [this] { go(WayIn::to(SysytemID::BaGuaLu).door, {.parent = getWindow()}); });
    onTap("btnClose2", [this] { popWindow(); });
    askFor(layout(), [] { refreshShopData.sendRefreshShopList(RefreshShop); });
}

void RefreshShopWindow::showData() {
    get<Digital>("playerTongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    get<Digital>("playerYuPai")->SetNumber(playerInfo.getLingHun());
    showRefreshes();
    // When the time is up, the list is asked for without a refresh, so these goods cost the player
    // nothing.
    countToNewGoods(get<TextLabel>("labCountDown"), refreshShopData.getNextRefresh(RefreshShop),
                    [] { refreshShopData.sendRefreshShopList(RefreshShop); });

    auto shown = refreshShopData.getGoods(RefreshShop);
    // Ids without a row go first, because the function below uses the result of rowOf unchecked.
    std::erase_if(shown, [](const auto& goods) { return !rowOf(goods.id); });
    get<KXDataList>("shop_scrollview")->showRows(shown, [this](Layout& shelf, const auto& goods) {
        const RefreshShopRow& row = *rowOf(goods.id);
        showGoods(shelf, {row.Type, row.itemID, row.count}, row.coinType, row.price);
        shelf.get<MenuItem>("btn")->setEnabled(!goods.bought);
        // The tap comes after the list shown here is gone, so the button keeps a copy of the id
        // and buy looks up the row again.
        onTap(shelf.get<MenuItem>("btn"), [this, id = goods.id] { buy(id); });
    });
}

void RefreshShopWindow::showRefreshes() {
    // Orders are shown only once nothing is free: with 2 free refreshes and 5 orders the number is
    // 2, with none free it is 5.
    const int left = freeRefreshes();
    setText("labRefreshNumBg", left > 0 ? "今日免费次数" : "当前拥有的小店刷新令");
    setText("labRefreshNum", std::to_string(left > 0 ? left : refreshOrders()));
    // It calls for the first of a day's refreshes only.
    get("imgTipMianFei")->setVisible(left > 0 && timesCDConfigData.getUseTimes(TCDT_RefreshShopRefreshNum) == 0);
}

// The server takes what is free first, then an order, then ingots.
void RefreshShopWindow::refresh() {
    const auto refreshNow = [] { refreshShopData.sendRefreshShopList(RefreshShop, true); };
    // Neither of these costs ingots, so there is nothing to agree to.
    if (freeRefreshes() > 0 || refreshOrders() > 0) return refreshNow();
    // Refreshes for ingots have a counter of their own, apart from the free ones. What remains of
    // it is also handed to the prompt.
    const int purchases = timesCDConfigData.getRemainTimes(TCDT_RefreshShopRefresh);
    if (purchases <= 0) return alert.show(GameString::errorTip_noTimes);
    const std::uint32_t cost = timesCDConfigData.getUseCost(TCDT_RefreshShopRefresh);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, cost))
        return alert.show(format("元宝不足，刷新需要%d元宝", cost));
    // By the time he agrees, new goods may have come by themselves.
    const auto agreed = [until = refreshShopData.getNextRefresh(RefreshShop)] {
        // The time was noted when the question was put. If it has passed since, the flag is false
        // and only the list is fetched, so he doesn't pay to replace goods that have just come.
        refreshShopData.sendRefreshShopList(RefreshShop, secondsLeft(until) > 0);
    };
    alert.ConsumePrompt(cost, PlayerPoint::PT_YuanBao, GameString::RefershShopWindow_btnRefreshHandler, agreed,
                        purchases);
}

void RefreshShopWindow::buy(std::uint32_t goodsID) {
    if (newGoodsJustCame()) return;
    const RefreshShopRow* const goods = rowOf(goodsID);
    // The room is checked before the money, so a player with a full bag isn't asked to pay first.
    if (!goods || !hasRoomToBuy({goods->Type, goods->itemID, goods->count})) return;
    if (!playerInfo.isPointEnough(goods->coinType, goods->price, true)) return;
    // Nothing is marked as bought here; that waits for the server's answer in
    // receiveRefreshShopBuy.
    const auto pay = [goodsID] { refreshShopData.sendRefreshShopBuy(RefreshShop, goodsID); };
    // Other currencies are spent without a question, ingots only after a prompt.
    if (goods->coinType != PlayerPoint::PT_YuanBao) return pay();
    alert.ConsumePrompt(goods->price, goods->coinType, GameString::RefershShopWindow_buyItem, pay);
}

static const WayIn refreshShopWayIn({.system = SysytemID::RefreshShop, .door = opens(refreshShopWindow)});

/*
 * Shows up to eight goods on offer, sells them and fetches new ones for a price. The server names
 * the goods by id with a bought mark, through refreshShopData; the table given to pushWindow
 * supplies contents and prices. A tap runs through look() to buy(), which sends the purchase once
 * the player confirms. refresh() likewise checks first, then asks, then sends.
 */
#include "client/shops/areaShopWindow.h"

#include <fmt/format.h>

#include "client/bag/itemDetailedWindow.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/player/playerInfo.h"
#include "client/shops/goodsRow.h"
#include "client/shops/refreshShopData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/shopRules.h"

AreaShopWindow areaShopWindow;

using packet::RefreshShopKind::RefreshShopArea;

namespace {

// The layout numbers its nodes from 1 to this.
constexpr std::size_t places = 8;

// The hour at which the next goods come.
int nextHour() {
    const int hour = clock::localDate(playerInfo.getNowForServerTime()).hour;
    // The hours must ascend. Were they 9, 12 and 18, then 12 o'clock would give 18, as the search
    // wants a later hour, and 20 o'clock would wrap round to 9.
    const auto* const next = std::ranges::upper_bound(refreshHours, hour);
    return next == std::end(refreshHours) ? refreshHours[0] : *next;
}

Reward rewardOf(const RefreshShopRow& goods) { return {goods.Type, goods.itemID, goods.count}; }

}  // namespace

void AreaShopWindow::pushWindow(const std::vector<RefreshShopRow>& table) {
    if (!open("areashopwin")) return;
    // Kept before the goods are asked for, as showData looks their ids up in it.
    now_->table = table;
    onTap("btnRefresh", [this] { refresh(); });
    onTap("btnClose2", [this] { popWindow(); });
    askFor(layout(), [] { refreshShopData.sendRefreshShopList(RefreshShopArea); });
}

void AreaShopWindow::showData() {
    get<Digital>("playerTongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    get<Digital>("playerYuPai")->SetNumber(playerInfo.getYuPai());
    setText("labNextTime", fmt::format("{}:00 刷新", nextHour()));

    const auto shown = refreshShopData.getGoods(RefreshShopArea);
    for (std::size_t place = 1; place <= places; ++place) {
        // Place 1 shows shown[0]. With five goods on offer places 6 to 8 get nullptr and are
        // hidden, and so is a place whose id the table lacks.
        const RefreshShopRow* const goods =
            place <= shown.size() ? lookUp(now_->table, shown[place - 1].id, &RefreshShopRow::id) : nullptr;
        get(fmt::format("goods{}", place))->setVisible(goods != nullptr);
        if (!goods) continue;
        showReward(get(fmt::format("imgHead{}", place)), rewardOf(*goods), nullptr);
        setText(fmt::format("labItemName{}", place), rewardName(rewardOf(*goods)));
        actionManage.createPlayerPointIcon(get<Sprite>(fmt::format("imgPriceType{}", place)), goods->coinType);
        showInkPrice(get<TextLabel>(fmt::format("labPrice{}", place)), goods->coinType, goods->price);
        const bool bought = shown[place - 1].bought;
        get(fmt::format("imgBuyRecord{}", place))->setVisible(bought);
        get<MenuItem>(fmt::format("btnItem{}", place))->setEnabled(!bought);
        // goods points into now_->table, so the table must not change while this handler is in
        // use.
        onTap(fmt::format("btnItem{}", place), [this, goods] { look(*goods); });
    }
}

// What can be looked at is bought there.
void AreaShopWindow::look(const RefreshShopRow& goods) {
    // Holds its own copy of the goods, since the detail window calls it later.
    const auto buys = [this, goods] { buy(goods); };
    // Points have no detail window and go straight to buying. Whatever is neither point nor item
    // is taken for a partner.
    if (goods.Type == GetGameItemType::Point) return buys();
    if (goods.Type == GetGameItemType::Item) return openOver(getWindow(), itemDetailedWindow, goods.itemID, buys);
    openOver(getWindow(), partnerDetailedWindow, goods.itemID, buys);
}

void AreaShopWindow::buy(const RefreshShopRow& goods) {
    // Room and money are checked before the question, so a purchase that fails here is never put
    // to the player.
    if (!hasRoomToBuy(rewardOf(goods)) || !playerInfo.isPointEnough(goods.coinType, goods.price, true)) return;
    std::string name = rewardName(rewardOf(goods));
    // Five of a kind read as name*5, a single one as the name alone.
    if (goods.count > 1) name += fmt::format("*{}", goods.count);
    alert.show(format(GameString::RefershShopWindow_btnItemHandler, goods.price,
                      GameString::PlayerPoint[goods.coinType], name),
               Alert::OK_And_CANCEL, [id = goods.id] {
                   // Just the id is kept for the answer. The purchase may have come through either
                   // detail window or neither, so both are told to close.
                   refreshShopData.sendRefreshShopBuy(RefreshShopArea, id);
                   itemDetailedWindow.popWindow();
                   partnerDetailedWindow.popWindow();
               });
}

void AreaShopWindow::refresh() {
    using namespace PlayerPoint;
    constexpr int counter = TimesCDType::TCDT_RefreshShopRefreshArea;
    const int coinType = timesCDConfigData.getUseCostType(counter);
    const std::uint32_t cost = timesCDConfigData.getUseCost(counter);
    // Checked before the price, so a player with no refreshes left hears of that and not of
    // missing money.
    if (timesCDConfigData.getRemainTimes(counter) <= 0) return alert.show(GameString::errorTip_noTimes);
    if (!playerInfo.isPointEnough(coinType, cost, true)) return;
    const auto refreshNow = [] { refreshShopData.sendRefreshShopList(RefreshShopArea, true); };
    const char* const question = coinType == PT_GameToken ? GameString::RefershShopWindow_btnRefreshHandler1
                                 : coinType == PT_YuanBao ? GameString::RefershShopWindow_btnRefreshHandler2
                                                          : GameString::RefershShopWindow_btnRefreshHandler3;
    // The request is sent from the prompt's callback, which captures nothing and so does not
    // depend on this window.
    alert.ConsumePrompt(cost, coinType, question, refreshNow);
}

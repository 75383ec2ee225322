/*
 * Lets the player choose how many to buy, or how many of an item from the bag to use. The mode and
 * id given to pushWindow say what it is about, and subject turns them into one shape for all
 * modes: reward, largest count, currency and total price. It is worked out afresh at each call,
 * since stock, prices and the count change, and comes back empty when the thing is no longer
 * there. showData draws it, step changes the count, and confirm checks again before it hands the
 * count to pick.
 */
#include "client/shops/shopDuiHuanWindow.h"

#include <algorithm>

#include "client/bag/itemData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/player/playerInfo.h"
#include "client/shops/goodsRow.h"
#include "client/shops/shopData.h"
#include "client/shops/xianMengShopData.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/shopRules.h"

ShopDuiHuanWindow shopDuiHuanWindow;

std::optional<ShopDuiHuanWindow::Subject> ShopDuiHuanWindow::subject() const {
    switch (now_->mode) {
        case ShopType::PuTong:
            if (const ShopGoods* const goods = shopData.getShowItemInfo(now_->id)) {
                const Reward reward{goods->Type, goods->itemID, goods->count};
                // The smallest limit wins: with 8 left to buy and room for the pieces of 3
                // purchases, the most is no more than 3. The price is the total for the count
                // chosen now, so it is out of date as soon as the count changes.
                return Subject{reward,
                               std::min({remainingOf(*goods), purchasesUntilFull(reward), std::uint32_t{mostAtOnce}}),
                               goods->coinType,
                               nextPrice(*goods, now_->count),
                               playerInfo.getPlayerLv() >= goods->needLev && remainingOf(*goods) > 0,
                               goods->xianGouCount ? goods->priceCoeff : 0};
            }
            break;
        case ShopType::XianMeng:
            if (const XMShopGoods* const goods = xianMengShopData.getXMShopDataById(now_->id)) {
                const Reward reward{goods->Type, goods->itemID, goods->itemCount};
                // The price is widened before it is multiplied, because the product may not fit
                // into 32 bits.
                return Subject{reward, std::min(remainingOf(*goods), purchasesUntilFull(reward)),
                               PlayerPoint::PT_GongXian, std::uint64_t{goods->price} * now_->count};
            }
            break;
        case ShopType::ItemUse:
            // No currency is given here. The other methods take a coinType of 0 to mean that
            // something is used and nothing is paid.
            if (const auto item = playerInfo.getBag().getPlayerItemByID(now_->id))
                return Subject{{GetGameItemType::Item, item->ItemTemplateID},
                               static_cast<std::uint32_t>(itemData.mostUsable(*item))};
    }
    return {};
}

void ShopDuiHuanWindow::pushWindow(ShopType::Value mode, std::uint32_t id) {
    if (!open("shangChengDuiHuan")) return;
    now_->mode = mode;
    now_->id = id;
    for (const auto& [button, by] :
         {std::pair{"btnJianShi", -10}, {"btnJianYi", -1}, {"btnJiaYi", 1}, {"btnJiaShi", 10}})
        onTap(button, [this, by = by] { step(by); });
    onTap("btnGouMai", [this] { confirm(); });

    const bool uses = mode == ShopType::ItemUse;
    setText("labTitle", uses ? "使用道具" : "购买数量");
    get("nodeTotalPrice")->setVisible(!uses);
    // Without a price beside it, the button stands in the middle.
    if (uses) get("btnGouMai")->setPosition(layout().size().width / 2, get("btnGouMai")->position().y);
    // Contribution has no sign.
    get("imgHuoBi")->setVisible(mode == ShopType::PuTong);
    setText("labNeedTitel", mode == ShopType::XianMeng ? "所需贡献" : "总价");
}

void ShopDuiHuanWindow::showData() {
    setText("labNum", std::to_string(now_->count));
    const auto shown = subject();
    if (!shown) return close();  // a new day has brought other goods
    // Too low a level or nothing left only disables the button; the window still shows the goods
    // and their price.
    get<MenuItem>("btnGouMai")->setEnabled(shown->mayBuy);
    showReward(get("item"), shown->reward, nullptr);
    // Without a word, the total looks wrong beside the price on the shelf.
    setText("labRise", shown->rise ? format("每多买一件，单价涨%d", shown->rise) : "");
    // For an item that is used, the part with the price is hidden, so there is nothing more to
    // fill in.
    if (!shown->coinType) return;
    actionManage.createPlayerPointIcon(get<Sprite>("imgHuoBi"), shown->coinType);
    showInkPrice(get<TextLabel>("labNeedYuBao"), shown->coinType, shown->price);
}

void ShopDuiHuanWindow::step(int by) {
    const auto before = subject();
    if (!before || (by < 0 && now_->count == 1)) return;
    // Signed, because a step may lead below zero: 3 and a step of -10 give -7, which the clamp
    // below raises to 1. Unsigned, it would wrap to a huge count.
    const std::int64_t wanted = std::int64_t{now_->count} + by;
    if (wanted > before->most && before->coinType) alert.show(GameString::shopDuiHuanWindow_RemainMax);
    // The count stays at 1 even if the most is 0, since clamp needs an upper end that isn't below
    // the lower one; confirm turns that case away. After this line the price in before belongs to
    // the old count, which is why subject is called again for the check below.
    now_->count = static_cast<std::uint32_t>(std::clamp<std::int64_t>(wanted, 1, std::max(before->most, 1u)));
    // He is only told: whether he takes it from his bag he decides when he buys.
    if (before->coinType && !playerInfo.isPointEnough(before->coinType, subject()->price))
        alert.show(GameString::errorTip_PriceType[static_cast<std::size_t>(before->coinType)]);
}

void ShopDuiHuanWindow::confirm() {
    // Looked up again rather than taken from what was last drawn, as the goods may have changed or
    // gone in the meantime.
    const auto wanted = subject();
    if (!wanted) return;
    const bool buys = wanted->coinType != 0;
    // What is eaten takes no room, and whoever opens a chest has been asked for it before.
    if (buys && (!hasRoomForItem() || !playerInfo.checkPartnerCount(1))) return;
    // The count on show is 1 even when nothing can be bought or used, so the most has to be
    // checked here too.
    if (wanted->most == 0)
        return alert.show(buys ? GameString::shopDuiHuanWindow_RemainLoser : GameString::itemData_openChest4);
    if (buys && !playerInfo.isPointEnough(wanted->coinType, wanted->price, true)) return;
    // Reached only when every check has passed; the count is within 1 and the most as of the last
    // step.
    pick(now_->count);
}

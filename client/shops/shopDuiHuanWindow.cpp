#include "client/shops/shopDuiHuanWindow.h"

#include <algorithm>

#include "client/bag/itemData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"

void ShopDuiHuanWindow::pushWindow(std::uint32_t itemID) {
    const auto item = playerInfo.getBag().getPlayerItemByID(itemID);
    if (!item || !open("shangChengDuiHuan")) return;
    now_->itemID = itemID;
    setText("labTitle", "使用道具");
    get("nodeTotalPrice")->setVisible(false);
    showReward(get("item"), {GetGameItemType::Item, item->ItemTemplateID, 1}, nullptr);
    for (const auto& [button, by] :
         {std::pair{"btnJianShi", -10}, {"btnJianYi", -1}, {"btnJiaYi", 1}, {"btnJiaShi", 10}})
        onTap(button, [this, by = by] { step(by); });
    onTap("btnGouMai", [this] { confirm(); });
    // What the player has changes under his eyes.
    listen(RWPType::PlayerPoint, [this] { popWindow(); });
}

void ShopDuiHuanWindow::showData() { setText("labNum", std::to_string(now_->count)); }

void ShopDuiHuanWindow::step(int by) {
    const auto item = playerInfo.getBag().getPlayerItemByID(now_->itemID);
    const int most = item ? itemData.mostUsable(*item) : 1;
    now_->count = std::clamp(now_->count + by, 1, std::max(most, 1));
}

void ShopDuiHuanWindow::confirm() {
    if (playerInfo.getBag().IsFull(1)) return alert.show(GameString::errorTip_bagIsFull);
    if (!playerInfo.checkPartnerCount(1)) return;
    const auto item = playerInfo.getBag().getPlayerItemByID(now_->itemID);
    if (item && itemData.mostUsable(*item) == 0) return alert.show(GameString::itemData_openChest4);
    pick(static_cast<std::uint8_t>(now_->count));
}

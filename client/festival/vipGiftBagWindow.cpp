/*
 * Sells gift bags tied to VIP levels and shows what lies in them. showData fills a row for each
 * bag in festivalData; the row's button leads to buy, which sends the request only after its
 * checks and the player's consent, and the picture opens the detail window over the scene. The
 * detail window is told only the chest's item id and looks up the presents and the level by it.
 */
#include "client/festival/vipGiftBagWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/activities/activityPanel.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/festival/festivalData.h"
#include "client/player/playerInfo.h"
#include "client/recharge/rechargeData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/format.h"

VipGiftBagWindow vipGiftBagWindow;
VipGiftDetailWindow vipGiftDetailWindow;

namespace {

// The first check that fails ends the purchase: level, then room in the bag, then ingots. A free
// bag goes the same way with a price of 0.
void buy(const VipGiftBag& bag) {
    if (playerInfo.getVipLevel() < bag.vipLevel)
        return alert.show(format(GameString::Activity_vipGiftBagLevel, bag.vipLevel));
    if (!hasRoomForItem() || !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, bag.price, true)) return;
    alert.ConsumePrompt(bag.price, PlayerPoint::PT_YuanBao, GameString::Activity_vipGiftBagQueDing,
                        [bagID = bag.id] { festivalData.sendBuyVipGift(bagID); });
}

// Only free bags call the player.
bool anyFree() {
    // With VIP level 5, an unbought free bag of level 3 counts; one of level 6 doesn't, nor does a
    // bag with a price.
    return std::ranges::any_of(festivalData.vipGiftBagAry.rows(), [](const auto& entry) {
        const VipGiftBag& bag = entry.second;
        return !bag.price && bag.vipLevel <= playerInfo.getVipLevel() && !festivalData.isVipGiftBought(bag.id);
    });
}

}  // namespace

void VipGiftBagWindow::pushWindow() {
    if (open("activity3", Mask::none)) onTap("btnChongZhi", [] { showRecharge(sceneManage.getCurrScene()); });
}

void VipGiftBagWindow::showData() {
    get<Digital>("digital_vip")->SetNumber(playerInfo.getVipLevel());
    get<KXDataList>("scroll")->showRows(festivalData.vipGiftBagAry.rows(), [](Layout& row, const auto& entry) {
        const VipGiftBag& bag = entry.second;
        // This tap and the one on the button hold a reference to the bag, not a copy, so the entry
        // has to outlive the row.
        showReward(row.get("puTongAward1"), {GetGameItemType::Item, bag.itemId, 1},
                   [&bag] { openOver(sceneManage.getCurrScene(), vipGiftDetailWindow, bag.itemId); });
        row.get<Digital>("digital_vip")->SetNumber(bag.vipLevel);
        row.get("nodePrice")->setVisible(bag.price);
        row.get("imgFree")->setVisible(!bag.price);
        row.get<Digital>("digital_price1")->SetNumber(bag.sourcePrice);
        showPrice(row.get<Digital>("digital_price2"), PlayerPoint::PT_YuanBao, bag.price);
        const bool bought = festivalData.isVipGiftBought(bag.id);
        // A bought bag shows one of two marks, by whether it had a price, and loses its button.
        row.get("imgYiGouMai")->setVisible(bought && bag.price);
        row.get("imgYiLingQu")->setVisible(bought && !bag.price);
        auto* const button = row.get<MenuItem>("btnBuy");
        button->setVisible(!bought);
        // A bag above the player's level keeps its button in view, but disabled.
        button->setEnabled(bag.vipLevel <= playerInfo.getVipLevel());
        row.setText("btnBuy", bag.price ? GameString::vipGift_buy : GameString::award_claim);
        onTap(button, [&bag] { buy(bag); });
    });
}

void VipGiftDetailWindow::pushWindow(std::uint16_t chestID) {
    if (!open("vipgiftdetail")) return;
    const auto* const presents = itemTemplateData.getChestItemAry(chestID);
    // A chest without a list counts as empty, which hides all the slots.
    const std::size_t count = presents ? presents->size() : 0;
    // Four presents fill puTongAward1 to puTongAward4 and hide the last two; a seventh present
    // would not be shown.
    for (std::size_t index = 0; index < 6; ++index) {
        Node* const slot = get(fmt::format("puTongAward{}", index + 1));
        slot->setVisible(index < count);
        if (index >= count) continue;
        const auto& present = (*presents)[index];
        showReward(slot, {present.itemType, present.itemID, present.number});
    }
    // The first bag with this item gives the level; without a match the number stays untouched.
    for (const auto& [id, bag] : festivalData.vipGiftBagAry.rows())
        if (bag.itemId == chestID) return get<Digital>("digitalLv")->SetNumber(bag.vipLevel);
}

static const ActivityPanel vipGiftBagPanel(ActivityID::VipGift, vipGiftBagWindow, anyFree);

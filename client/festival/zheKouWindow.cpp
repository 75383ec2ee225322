/*
 * Sells a few discounted goods for ingots, without a prompt. pushWindow binds the buttons and
 * showData fills the same slots; both find a slot by the id of the goods and skip goods that have
 * none in the layout. How often something can still be bought comes from timesCDConfigData, under
 * the timesID of the goods.
 */
#include "client/festival/zheKouWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/lib/ownTimer.h"
#include "client/player/playerInfo.h"

ZheKouWindow zheKouWindow;

static void buy(const LimitDiscount& goods) {
    // Ingots are looked at only if the bag has room.
    if (hasRoomForItem() && playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, goods.yuanBao, true))
        festivalData.sendBuyLimitDiscountsGoods(goods.id);
}

// The taps are bound here and not in showData, so the goods have to be in the table before the
// window opens. Each tap refers to its entry there.
void ZheKouWindow::pushWindow() {
    if (!open("activity2", Mask::none)) return;
    // Nobody is asked before he pays: a double click buys one.
    for (const auto& [id, goods] : festivalData.limitDiscounts.rows())
        if (auto* const slot = layout().find<Layout>(fmt::format("nodeSlot{}", id)))
            onTap(slot->get<MenuItem>("btnBuy"), unhurried([&goods = goods] { buy(goods); }));
}

void ZheKouWindow::showData() {
    activityTimeCount(layout(), ActivityID::LimitDiscounts);
    for (const auto& [id, goods] : festivalData.limitDiscounts.rows()) {
        auto* const slot = layout().find<Layout>(fmt::format("nodeSlot{}", id));
        if (!slot) continue;
        const Reward reward{GetGameItemType::Item, goods.itemID, 1};
        showReward(slot->get("imgItem"), reward);
        slot->setText("labItemName", rewardName(reward));
        showPrice(slot->get("labPrice"), PlayerPoint::PT_YuanBao, goods.yuanBao);
        const int left = timesCDConfigData.getRemainTimes(goods.timesID);
        // The total isn't stored but added up: 3 left and 2 used show as "3/5".
        slot->setText("labBuyTimes", fmt::format("{}/{}", left, left + timesCDConfigData.getUseTimes(goods.timesID)));
        auto* const button = slot->get<MenuItem>("btnBuy");
        button->setEnabled(left > 0 && activityData.checkActivityOpening(ActivityID::LimitDiscounts));
    }
}

static const ActivityPanel zheKouPanel(ActivityID::LimitDiscounts, zheKouWindow);

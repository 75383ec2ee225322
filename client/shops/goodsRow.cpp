/*
 * Helpers for shops that lay out goods: they fill a shelf, colour a price, check for room and
 * count down to the next goods. The one thing remembered between calls is the timer arrival:
 * countToNewGoods starts it when new goods are asked for, and newGoodsJustCame reads it.
 */
#include "client/shops/goodsRow.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/growthRules.h"

void showGoods(Layout& shelf, const Reward& goods, int coinType, std::uint64_t price) {
    // Who buys pieces of somebody wants to know him.
    const bool pieces = goods.type == GetGameItemType::PartnerShred;
    showReward(shelf.get("item"), goods, [told = pieces ? Reward{GetGameItemType::Partner, goods.itemID} : goods] {
        showDetails(sceneManage.getCurrScene(), told);
    });
    shelf.setText("labName", rewardName(goods));
    actionManage.createPlayerPointIcon(shelf.get<Sprite>("imgHuoBi"), coinType);
    showInkPrice(shelf.get<TextLabel>("labPrice"), coinType, price);
}

void showInkPrice(TextLabel* label, int coinType, std::uint64_t price) {
    label->setText(std::to_string(price));
    label->setColor(priceInk(coinType, price));
}

bool hasRoomToBuy(const Reward& goods) {
    if (!hasRoomForGains()) return false;
    if (purchasesUntilFull(goods) > 0) return true;
    alert.show("这位伙伴的碎片已达上限");
    return false;
}

std::uint32_t purchasesUntilFull(const Reward& goods) {
    if (goods.type != GetGameItemType::PartnerShred) return std::numeric_limits<std::uint32_t>::max();
    const auto held = static_cast<std::uint32_t>(playerInfo.getPartnerShredCountById(goods.itemID));
    // Only whole purchases count: with room for 25 pieces and 10 in each purchase it is 2. The min
    // keeps the unsigned subtraction from wrapping if the player holds more than the limit, and
    // the max keeps a number of 0 from dividing by zero.
    return (mostShreds - std::min(held, mostShreds)) / std::max(goods.number, 1u);
}

static engine::Scheduler::Timer arrival = 0;
bool newGoodsJustCame() { return engine::scheduler.running(arrival); }

void countToNewGoods(TextLabel* label, std::uint32_t when, std::function<void()> ask) {
    const std::int64_t left = secondsLeft(when);
    // The server's clock may be a moment behind: then it is asked again.
    constexpr int patience = 3;
    // At 2 seconds past the time the countdown is still set up, at 4 it is stopped. Otherwise a
    // time long gone would make the client ask without end.
    if (left < -patience) return stopCountDown(label);
    constexpr float surprise = 0.8f;
    const auto askNow = [ask = std::move(ask)] {
        // The timer does nothing when it ends; what counts is that it runs. For 0.8 seconds from
        // the request newGoodsJustCame is true.
        arrival = engine::scheduler.after(surprise, [] {});
        ask();
    };
    countDown(label, left, askNow, "%s 后刷新");
}

/*
 * Checks what an action needs and offers to buy what is missing. Purchases go through
 * timesCDConfigData.BuyTimes, which gets the question and the request to send.
 */
#include "client/common/needs.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "model/shopRules.h"

bool hasRoomForItem() {
    if (!playerInfo.getBag().IsFull(1)) return true;
    alert.show(GameString::errorTip_bagIsFull);
    return false;
}

// The bag is looked at only if the partner check has passed, so its alert doesn't come on top of a
// failure there.
bool hasRoomForGains() { return playerInfo.checkPartnerCount(1) && hasRoomForItem(); }

void buyTries(int times, int purchases, std::string_view someLeft, std::string_view question) {
    if (!purchases) return;
    // The text is copied because the check runs again later, from `buy`, when the caller's view
    // may be gone.
    const auto noneLeft = [times, text = std::string(someLeft)] {
        if (timesCDConfigData.getRemainTimes(times) <= 0) return true;
        alert.show(text);
        return false;
    };
    // Midnight may give new ones while the player thinks about the price.
    const auto buy = [noneLeft, purchases] {
        if (noneLeft()) playerInfoData.sendBuyTimes(static_cast<std::uint16_t>(purchases));
    };
    if (noneLeft()) timesCDConfigData.BuyTimes(question, purchases, buy);
}

void buyTiLi(std::string_view reason) {
    timesCDConfigData.BuyTimes(fmt::format("{}{}\n一次{}点", reason, GameString::player_BuyTiLi, boughtStamina),
                               TimesCDType::TCDT_BuyTiLi, [] { playerInfoData.sendBuyTiLi(); });
}

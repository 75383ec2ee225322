#include "client/common/needs.h"

#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"

bool hasRoomForItem() {
    if (!playerInfo.getBag().IsFull(1)) return true;
    alert.show(GameString::errorTip_bagIsFull);
    return false;
}

bool hasRoomForGains() { return playerInfo.checkPartnerCount(1) && hasRoomForItem(); }

void buyTries(int times, int purchases, std::string_view someLeft, std::string_view question) {
    if (!purchases) return;
    if (timesCDConfigData.getRemainTimes(times) > 0) return alert.show(someLeft);
    timesCDConfigData.BuyTimes(question, purchases);
}

#include "client/common/needs.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>
#include <vector>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

bool hasRoomForItem() {
    if (!playerInfo.getBag().IsFull(1)) return true;
    alert.show(GameString::errorTip_bagIsFull);
    return false;
}

bool hasRoomForGains() { return playerInfo.checkPartnerCount(1) && hasRoomForItem(); }

// In the order in which they are used, and how many of each.
static std::vector<std::pair<GameContainer::Item, std::uint32_t>> madeOf(int point, std::uint64_t wanted) {
    std::vector<std::pair<GameContainer::Item, std::uint32_t>> things;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (pointIn(item->ItemTemplateInfo) == point) things.emplace_back(item, 0);
    std::ranges::stable_sort(things, {}, [](const auto& thing) { return thing.first->ItemTemplateInfo.getPointCount; });
    std::uint64_t have = playerInfo.getPlayerPointByPointType(point);
    for (auto& [item, count] : things)
        for (; have < wanted && count < static_cast<std::uint32_t>(item->Count); ++count)
            have += item->ItemTemplateInfo.getPointCount;
    return things;
}

std::uint32_t lyingInBag(int point, std::uint64_t wanted) {
    std::uint32_t sum = 0;
    for (const auto& [item, count] : madeOf(point, wanted)) sum += count * item->ItemTemplateInfo.getPointCount;
    return sum;
}

void offerFromBag(std::string_view reason, int point, std::uint64_t wanted) {
    alert.show(fmt::format("{}用掉背包里存着的{}{}？", reason, lyingInBag(point, wanted),
                           GameString::PlayerPoint[static_cast<std::size_t>(point)]),
               Alert::OK_And_CANCEL, [=] {
                   for (const auto& [item, count] : madeOf(point, wanted))
                       if (count)
                           itemData.sendUseItem(static_cast<std::uint8_t>(item->Pos), static_cast<std::uint8_t>(count));
               });
}

void buyTries(int times, int purchases, std::string_view someLeft, std::string_view question) {
    if (!purchases) return;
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

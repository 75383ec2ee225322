#include "client/shops/goodsRow.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/shopRules.h"

// Pieces: how many the player holds of those that make a whole.
static std::string piecesHeld(const Reward& goods) {
    if (goods.type == GetGameItemType::PartnerShred)
        if (const PartnerItemInfo* const partner = partnerInfoData.getPartnerItemInfo(goods.itemID))
            return fmt::format(" {}/{}", playerInfo.getPartnerShredCountById(goods.itemID), shredsNeeded(*partner));
    const ItemTemplate* const item = itemTemplateData.itemOf(goods);
    if (!item || item->type != ItemType::Shred) return "";
    return fmt::format(" {}/{}", playerInfo.getBag().getPlayerItemNumByItemTemplateID(goods.itemID),
                       item->getPointCount);
}

// In the bag, of all that the key opens.
static int chestsFor(std::uint16_t key) {
    int chests = 0;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (item->ItemTemplateInfo.hechengwu == key) chests += item->Count;
    return chests;
}

std::string withRemark(std::string text, const Reward& goods) {
    const char* remark = nullptr;
    if (goods.type == GetGameItemType::PartnerShred) {
        // Two of a kind never fight together.
        const PartnerItemInfo* const partner = partnerInfoData.getPartnerItemInfo(goods.itemID);
        if (partner && playerInfo.getPartnerByFuID(partner->fuid)) remark = "已有此人";
    } else if (const ItemTemplate* const item = itemTemplateData.itemOf(goods)) {
        if (isContainer(*item) && item->hechengwu &&
            playerInfo.getBag().getPlayerItemNumByItemTemplateID(item->hechengwu) <= chestsFor(item->hechengwu))
            remark = "缺钥匙";
    }
    if (remark) text += (text.empty() ? "" : "，") + std::string(remark);
    return text;
}

void nameGoods(Layout& shelf, const Reward& goods, const std::string& left) {
    shelf.setText("labName", rewardName(goods) + piecesHeld(goods));
    shelf.setText("labCount", withRemark(left, goods));
}

void showGoods(Layout& shelf, const Reward& goods, const std::string& left, int coinType, std::uint64_t price) {
    // Who buys pieces of somebody wants to know him.
    const bool pieces = goods.type == GetGameItemType::PartnerShred;
    showReward(shelf.get("item"), goods, [told = pieces ? Reward{GetGameItemType::Partner, goods.itemID} : goods] {
        showDetails(sceneManage.getCurrScene(), told);
    });
    nameGoods(shelf, goods, left);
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
    return (mostShreds - std::min(held, mostShreds)) / std::max(goods.number, 1u);
}

static engine::Scheduler::Timer arrival = 0;
bool newGoodsJustCame() { return engine::scheduler.running(arrival); }

void countToNewGoods(TextLabel* label, std::uint32_t when, std::function<void()> ask) {
    const std::int64_t left = secondsLeft(when);
    // The server's clock may be a moment behind: then it is asked again.
    constexpr int patience = 3;
    if (left < -patience) return stopCountDown(label);
    constexpr float surprise = 0.8f;
    const auto askNow = [ask = std::move(ask)] {
        arrival = engine::scheduler.after(surprise, [] {});
        ask();
    };
    countDown(label, left, askNow, "%s 后刷新");
}

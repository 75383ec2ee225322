#include "client/shops/goodsRow.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <utility>

#include "client/activities/activityData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/whereFrom.h"
#include "client/campaign/instanceData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/festivalRules.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/shopRules.h"

// Pieces: how many the player holds of those that make a whole.
static std::string piecesHeld(const Reward& goods) {
    if (goods.type == GetGameItemType::PartnerShred)
        if (const PartnerItemInfo* const partner = partnerInfoData.getPartnerItemInfo(goods.itemID))
            return fmt::format(" {}/{}", playerInfo.getPartnerShredCountById(goods.itemID), shredsNeeded(*partner));
    const ItemTemplate* const item =
        goods.type == GetGameItemType::Item ? itemTemplateData.getItemTemplate(goods.itemID) : nullptr;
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
    } else if (goods.type == GetGameItemType::Item) {
        const ItemTemplate* const item = itemTemplateData.getItemTemplate(goods.itemID);
        if (item && isContainer(*item) && item->hechengwu &&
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

static std::string whyNoKey(const ItemTemplate& info) {
    if (info.type != ItemType::ConsumableItem || info.subType != ConsumableItemType::Key) return "";
    const int chests = chestsFor(info.itemID);
    if (!chests) return "背包里还没有这把钥匙能开的宝箱";
    const int keys = playerInfo.getBag().getPlayerItemNumByItemTemplateID(info.itemID);
    return keys < chests ? "" : "背包里的钥匙已够开所有宝箱";
}

// What bought stamina earns where the player mops up for the most coins today.
static std::pair<const Stage*, std::uint64_t> bestPaidStage() {
    std::pair<const Stage*, std::uint64_t> best;
    for (const auto& [id, stage] : campaign->stages) {
        const Difficulty* const won =
            stage.instanceType == InstanceType::common ? stage.difficulty(instanceData.getStars(stage)) : nullptr;
        if (!won) continue;
        const std::uint64_t fights =
            std::min<std::uint64_t>(boughtStamina / stage.tiLi, std::max(instanceData.getRemainTimes(stage), 0));
        if (fights * won->warMoney > best.second) best = {&stage, fights * won->warMoney};
    }
    return best;
}

// The fair and the plus beside the stamina sell only a little a day, but for less.
static std::string cheaperElsewhere(const ItemTemplate& info, std::uint64_t ingots) {
    using TimesCDType::TCDT_YaoQianShu, TimesCDType::TCDT_BuyTiLi;
    const std::uint64_t shake = timesCDConfigData.getUseCost(TCDT_YaoQianShu),
                        coins = moneyTreeGold(playerInfo.getPlayerLv());
    if (pointIn(info) == PlayerPoint::PT_GameToken && activityData.checkActivityOpening(ActivityID::AID_YaoQianShu) &&
        timesCDConfigData.getRemainTimes(TCDT_YaoQianShu) > 0 && shake * info.getPointCount < ingots * coins)
        return fmt::format("活动里的摇钱树，今天{}就能摇得{}铜钱",
                           shake ? fmt::format("花{}元宝", shake) : std::string("不花元宝"), coins);
    if (activityData.checkActivityOpening(ActivityID::LimitDiscounts))
        for (const auto& [id, offer] : festivalData.limitDiscounts.rows())
            if (offer.itemID == info.itemID && offer.yuanBao < ingots &&
                timesCDConfigData.getRemainTimes(offer.timesID) > 0)
                return fmt::format("活动的限时折扣今天只卖{}元宝", offer.yuanBao);
    if (timesCDConfigData.getRemainTimes(TCDT_BuyTiLi) <= 0) return "";
    const std::uint64_t purchase = timesCDConfigData.getUseCost(TCDT_BuyTiLi);
    if (pointIn(info) == PlayerPoint::PT_TiLi && purchase * info.getPointCount < ingots * boughtStamina)
        return fmt::format("点体力旁的加号，{}元宝能买{}点", purchase, boughtStamina);
    constexpr int several = 3;  // times as much, or it isn't worth the way
    if (const auto [stage, earned] = bestPaidStage();
        pointIn(info) == PlayerPoint::PT_GameToken && several * purchase * info.getPointCount < ingots * earned)
        return fmt::format("花{}元宝买体力，扫荡{}得{}铜钱", purchase, nameOf(*stage), earned);
    return "";
}

std::string whyNotToBuy(const Reward& goods, std::uint64_t ingots) {
    const ItemTemplate* const info =
        goods.type == GetGameItemType::Item ? itemTemplateData.getItemTemplate(goods.itemID) : nullptr;
    if (!info) return "";
    if (const std::string whyNot = whyNoKey(*info); !whyNot.empty()) return whyNot;
    if (const auto stages = stagesWithWhole(goods); !stages.empty()) return nameOf(*stages.front()) + "直接掉落整件";
    if (info->type == ItemType::ConsumableItem && info->subType == ConsumableItemType::Gifts &&
        opensLater(SysytemID::MingJiang))
        return openingLevel(SysytemID::MingJiang) + "名将才收礼物";
    if (teachesNothing(*info)) return "您已是最高等级，读了也长不了经验";
    return cheaperElsewhere(*info, ingots);
}

void warnOfWaste(const std::string& whyNot, std::function<void()> buy) {
    if (whyNot.empty()) return buy();
    alert.show(whyNot + "，仍要购买？", Alert::OK_And_CANCEL, std::move(buy));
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

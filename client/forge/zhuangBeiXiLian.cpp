/*
 * Washes a piece of equipment in the chosen water and lets the player take or leave the result.
 * wash checks the price, asks if a better result would be lost, and sends the request; washed then
 * plays the animation and has the window drawn again. Whether a result waits is read from the
 * item's record, where a `bReplaceAtt` above 0 swaps the washing buttons for the deciding ones.
 * The flag `washing` ties the methods together: while it is set, showData draws nothing, and wash
 * and settle do nothing.
 */
#include "client/forge/zhuangBeiXiLian.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/bag/attributeRows.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/progressTimer.h"

ZhuangBeiXiLian zhuangBeiXiLian;

namespace {

constexpr int kinds = 3;
// The layout has this many numbered rows for attributes; further ones aren't shown.
constexpr std::size_t places = 4;
constexpr Color good{35, 128, 92};

// What waits for the player's word replaces the old values, or goes for good. Asks if that makes the piece worse, or
// leaves it worse, in all that would change.
void decideOn(const PlayerItem& item, bool replace, std::function<void()> confirmed) {
    const auto attributes = xiLianJingLianData.recordOf(item).attributes;
    // The two ends tell enough about all the changes: whether any is below 0 and whether any is
    // above.
    const auto [least, most] =
        std::ranges::minmax(attributes | std::views::transform(&packet::Reforged::Attribute::add));
    // Changes of -3, 0 and -1 ask before they are taken; 0 and 5 ask before they are dropped.
    // Mixed ones such as -3 and 5 never ask, and neither do all zeros.
    const bool loses = replace ? least < 0 && most <= 0 : least >= 0 && most > 0;
    // Without a question the callback runs at once, before decideOn returns.
    if (!loses) return confirmed();
    alert.show(replace ? "这次洗得更差，换上会变弱。真的换上？" : GameString::zhuangBeiXiLian_better,
               Alert::OK_And_CANCEL, std::move(confirmed));
}

std::string whyNotWash(const PlayerItem& item) {
    const XiLianShangXian* const caps = xiLianJingLianData.getXiLianShangXInfoByLvAndType(item);
    // Caps depend on template and level, so a piece that was full can be washed again once
    // strengthening brings it to a row with higher ones. Without a row it doesn't count as full.
    return caps && isReforgedToTheFull(xiLianJingLianData.recordOf(item), *caps) ? GameString::zhuangBeiXiLian_full
                                                                                 : "";
}

}  // namespace

void ZhuangBeiXiLian::pushWindow(std::uint32_t itemID) {
    if (!itemData.findItem(itemID) || !open("zhuangbeixilian")) return;
    now_->itemID = itemID;
    for (int kind = 1; kind <= kinds; ++kind)
        onTap(fmt::format("btnSelectType{}", kind), [this, kind] { now_->kind = kind; });
    for (const int times : {1, 5, 10}) onTap(fmt::format("btnXiLian{}", times), [this, times] { wash(times); });
    onTap("btnAgain", [this] {
        // The number of times comes from the waiting result, but the water is the one selected
        // now.
        if (const auto item = itemData.findItem(now_->itemID)) wash(xiLianJingLianData.recordOf(*item).bReplaceAtt);
    });
    onTap("btnQuXiao", [this] { settle(false); });
    onTap("btnTiHuan", [this] { settle(true); });
}

void ZhuangBeiXiLian::showData() {
    const auto item = itemData.findItem(now_->itemID);
    // The record has changed before the animation starts. Drawing now would show the result too
    // early, so the old picture stays until washed asks for a new one.
    if (!item || now_->washing) return;
    const ItemTemplate& info = item->ItemTemplateInfo;
    showReward(get("puTongAward"), {GetGameItemType::Item, info.itemID, 1}, nullptr);
    setText("labItemName", info.itemName);
    get("labItemName")->setColor(getColorByQuality(info.quality));
    setText("digitalLv", fmt::format("+{}", item->StrengthenLv));
    setText("digitalXiLianShiNum", fmt::to_string(playerInfo.getXiLianShi()));
    // The last water shows the purse of PT_YuanBao, the other two that of PT_GameToken.
    showPurse(get("purse"), now_->kind == kinds ? PlayerPoint::PT_YuanBao : PlayerPoint::PT_GameToken);
    showCosts();

    const packet::Reforged gained = xiLianJingLianData.recordOf(*item);
    const bool waits = gained.bReplaceAtt > 0;
    get("nodeWash")->setVisible(!waits);
    get("nodeResult")->setVisible(waits);
    // Whoever washes again pays again: what he has left stands above that button.
    get("stones")->setPosition(get("stones")->position().x, waits ? 184 : 82);
    setText("btnAgain", fmt::format("再洗 {} 次", gained.bReplaceAtt));
    for (const char* const button : {"btnXiLian1", "btnXiLian5", "btnXiLian10", "btnAgain"})
        refuseWhile(button, [item] { return whyNotWash(*item); });
    showAttributes(*item, gained);
}

void ZhuangBeiXiLian::showCosts() const {
    // One row for each water. The first has a single label and nullptr after it, so reforgeCost
    // must not give that water more than one cost.
    const char* const labels[kinds][2] = {
        {"labPuTongCost"}, {"labTongQianCost1", "labTongQianCost2"}, {"labGaoJiCost1", "labGaoJiCost2"}};
    for (int kind = 1; kind <= kinds; ++kind) {
        get(fmt::format("imgSelect{}", kind))->setVisible(kind == now_->kind);
        // The labels tell the price of one washing; wash asks again with the real number of times.
        const auto costs = reforgeCost(kind, 1);
        for (std::size_t i = 0; i < std::min<std::size_t>(costs.size(), 2); ++i) {
            const char* const label = labels[kind - 1][i];
            setText(label, fmt::to_string(costs[i].number));
            get(label)->setColor(priceInk(costs[i].itemID, costs[i].number));
        }
    }
}

// Only those that can be reforged.
void ZhuangBeiXiLian::showAttributes(const PlayerItem& item, const packet::Reforged& gained) {
    const XiLianShangXian* const caps = xiLianJingLianData.getXiLianShangXInfoByLvAndType(item);
    std::size_t place = 0;
    // A cap of 0, or no caps at all, leaves the attribute out. `place` rises only for those shown,
    // so the rows have no gaps: if just kinds 1 and 3 have caps, they take places 1 and 2.
    for (const auto& [kind, base, growth] : attributesOf(item.ItemTemplateInfo))
        if (const std::uint32_t most = caps ? caps->most[static_cast<std::size_t>(kind - 1)] : 0;
            most && place < places)
            showAttribute(++place, kind, base + item.StrengthenLv * growth, most, gained);
    // By now `place` is the number of rows in use.
    shareHeight(*get("attributes"), place);
}

void ZhuangBeiXiLian::showAttribute(std::size_t place, int kind, std::int32_t value, std::uint32_t most,
                                    const packet::Reforged& gained) {
    const auto name = [place](const char* node) { return fmt::format("{}{}", node, place); };
    // Bound by position, so this relies on `kept` standing before `add` in the struct.
    const auto [kept, add] = gained.attributes[static_cast<std::size_t>(kind - 1)];
    const bool waits = gained.bReplaceAtt > 0;
    // This table is indexed by the kind itself, unlike the attributes, which start at 0.
    setText(name("labAtt"), GameString::zhuangBeiQiangHuaWindow_PlayerItemType[static_cast<std::size_t>(kind)]);
    setText(name("digitalAtt"), fmt::to_string(value));
    setText(name("digitalXiLianAtt"), fmt::format("+{}", kept));
    // `most` can't be 0 here, as showAttributes skips such kinds. 45 kept of 60 fill 75 percent.
    get<ProgressTimer>(name("progress"))->setPercentage(100 * static_cast<float>(kept) / static_cast<float>(most));
    get(name("nodeMost"))->setVisible(!waits && kept < most);
    get(name("labYiDdaZuiDa"))->setVisible(!waits && kept >= most);
    setText(name("digitalMostAtt"), fmt::format("+{}", most));
    get(name("nodeAdd"))->setVisible(waits);
    get(name("imgUp"))->setVisible(add >= 0);
    get(name("imgDown"))->setVisible(add < 0);
    // The format writes the sign for gains too: 5 becomes +5.
    setText(name("digitalXiLianAddAtt"), fmt::format("{:+}", add));
    get(name("digitalXiLianAddAtt"))->setColor(add < 0 ? colorLib::BadInk : good);
}

void ZhuangBeiXiLian::wash(int times) {
    const auto item = itemData.findItem(now_->itemID);
    if (!item || now_->washing) return;
    const auto costs = reforgeCost(now_->kind, times);
    // Checked before the question, so that nobody gives up a result for a washing that he can't
    // pay. The first cost that is lacking ends the check.
    if (!std::ranges::all_of(
            costs, [](const Reward& cost) { return playerInfo.isPointEnough(cost.itemID, cost.number, true); }))
        return;
    // Washing again drops what waits, so it asks the same question as leaving the result.
    decideOn(*item, false, whileOpen([=, this] {
        xiLianJingLianData.sendXiLian(*item, now_->kind, times,
                                      whileOpen([this](std::uint32_t itemID) { washed(itemID); }));
    }));
}

void ZhuangBeiXiLian::washed(std::uint32_t itemID) {
    // An answer for another piece must not start the animation here.
    if (itemID != now_->itemID) return;
    now_->washing = true;
    actionManage.createCCBAction("forgeBath", get("nodeXiLianAnim"), {}, [this] {
        // Cleared first, since showData returns early while it is set.
        now_->washing = false;
        dataChanged();
    });
}

void ZhuangBeiXiLian::settle(bool replace) {
    const auto item = itemData.findItem(now_->itemID);
    if (!item || now_->washing) return;
    // The callback holds the item and the choice but not the window, so it may run without
    // whileOpen.
    decideOn(*item, replace, [=] { xiLianJingLianData.sendXiLianQuXiaoTiHuan(*item, replace); });
}

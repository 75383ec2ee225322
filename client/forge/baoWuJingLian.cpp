/*
 * Refines a treasure one step at a time. The window keeps only the item's id and looks the
 * treasure up again whenever it shows or refines it. refine checks level, coins and materials and
 * sends the request; the answer leads to refined, which plays the fire and opens the panel with
 * the result. From then until that panel ends, now_->celebrating holds back both showData and
 * refine.
 */
#include "client/forge/baoWuJingLian.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/whereFrom.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/sprite.h"

BaoWuJingLian baoWuJingLian;

namespace {

int refinementOf(const PlayerItem& treasure) { return xiLianJingLianData.recordOf(treasure).jinglianNum; }

// Rows are found by the level they lead to: at level 3 this asks for row 4. Null means that there
// is no such step, so callers have to check.
const BaoWuJingLianInfo* nextStep(const PlayerItem& treasure) {
    return xiLianJingLianData.getBaoWuJingLian(treasure, refinementOf(treasure) + 1);
}

// Rows hold whole values, not increases. A step with jlhp above 0 is one for life, any other for
// attack: 100 now and 150 in the step give {true, 100, 150}. Without a row for the present level,
// the value before is 0.
RefinementGain gainOf(const PlayerItem& treasure, const BaoWuJingLianInfo& step) {
    const auto* const now = xiLianJingLianData.getBaoWuJingLian(treasure, refinementOf(treasure));
    if (step.jlhp > 0) return {true, now ? now->jlhp : 0, step.jlhp};
    return {false, now ? now->jlatk : 0, step.jlatk};
}

// What the step takes besides coins, and how much of that the bag can spare.
struct Need {
    Reward item;
    std::uint32_t have;
};
std::vector<Need> needsOf(const PlayerItem& treasure, const BaoWuJingLianInfo& step) {
    std::vector<Need> needs;
    const auto need = [&](std::uint16_t templateID, std::uint32_t count) {
        needs.push_back(
            {{GetGameItemType::Item, templateID, count}, xiLianJingLianData.spareItems(templateID, treasure)});
    };
    // Copies of the treasure itself come first, then the second item; a zero leaves either out. So
    // there are at most two needs, and showNeeds gives them slots in this order.
    if (step.selfnum) need(treasure.ItemTemplateID, step.selfnum);
    if (step.item2type) need(step.item2id, step.item2num);
    return needs;
}

// Nothing is refined with what has been strengthened, until it is reborn.
std::string whyMissing(const Reward& item, const PlayerItem& treasure) {
    const bool grown =
        std::ranges::any_of(playerInfo.getBag().PlayerItemTable | std::views::values, [&](const auto& other) {
            // ItemTemplateID is the kind, ItemID the single piece. The treasure being refined is
            // left out by its ItemID, or it would match itself when the step takes its own kind.
            return other->ItemTemplateID == item.itemID && other->ItemID != treasure.ItemID &&
                   other->StrengthenLv > 0 && !xiLianJingLianData.hasGained(*other);
        });
    return grown ? fmt::format("背包里的{}强化过，去炼化炉重生后才能用", rewardName(item))
                 : tellWhere(GameString::baoWuJingLian_JingLianItemNotEnough, item);
}

}  // namespace

void BaoWuJingLian::pushWindow(std::uint32_t itemID) {
    // The item is looked up before open, so an unknown id opens nothing.
    if (!itemData.findItem(itemID) || !open("baowujinglian")) return;
    now_->itemID = itemID;
    onTap("btnJingLian", [this] { refine(); });
}

void BaoWuJingLian::showData() {
    const auto treasure = itemData.findItem(now_->itemID);
    // During the celebration the old numbers stay, so the new level isn't given away before the
    // panel tells it.
    if (!treasure || now_->celebrating) return;
    const ItemTemplate& info = treasure->ItemTemplateInfo;
    for (const char* const slot : {"puTongAward1", "puTongAward2"})
        showReward(get(slot), {GetGameItemType::Item, info.itemID, 1}, nullptr);
    setText("labItemName1", info.itemName);
    get("labItemName1")->setColor(getColorByQuality(info.quality));
    const int level = refinementOf(*treasure);
    // The left row shows the present level, the right one the next: at level 2, two marks are lit
    // on the left and three on the right. At the last level both are full.
    for (int mark = 1; mark <= lastRefinement; ++mark) {
        const auto light = [&](const char* name, bool lit) {
            get<Sprite>(fmt::format("{}{}", name, mark))
                ->setPicture(lit ? "common_item_zhuanshi.png" : "common_item_zhuanshihui.png");
        };
        light("imgLeft", mark <= level);
        light("imgRight", mark <= level + 1);
    }
    const BaoWuJingLianInfo* const step = nextStep(*treasure);
    get("nodeStep")->setVisible(step != nullptr);
    if (step) showNeeds(*treasure, *step);
}

void BaoWuJingLian::showNeeds(const PlayerItem& treasure, const BaoWuJingLianInfo& step) {
    const RefinementGain gain = gainOf(treasure, step);
    setText("digitalAttLeft", fmt::format("{} +{}", gainName(gain), gain.before));
    setText("digitalAttRight", fmt::format("{} +{}", gainName(gain), gain.after));
    showPurse(get("purse"), PlayerPoint::PT_GameToken);
    showPrice(get("digitalCostTongQian"), PlayerPoint::PT_GameToken, step.item1num);
    const auto needs = needsOf(treasure, step);
    // Slots 1 and 2 show the treasure, so the needs begin at puTongAward3.
    for (std::size_t i = 0; i < needs.size(); ++i)
        showNeed(get(fmt::format("puTongAward{}", i + 3)), needs[i].item, needs[i].have);
    showFirst(*get("needs"), needs.size());
}

void BaoWuJingLian::refine() {
    const auto treasure = itemData.findItem(now_->itemID);
    if (!treasure || now_->celebrating) return;
    // Asked before the step is looked up, so that a finished treasure gets its message; a step
    // missing for another reason ends without a word.
    if (refinementOf(*treasure) >= lastRefinement) return alert.show(GameString::baoWuJingLian_JingLianMangJi);
    const BaoWuJingLianInfo* const step = nextStep(*treasure);
    if (!step || !playerInfo.isPointEnough(PlayerPoint::PT_GameToken, step->item1num, true)) return;
    // The first need the bag can't meet is the one the player is told of.
    for (const auto& [item, have] : needsOf(*treasure, *step))
        if (have < item.number) return alert.show(whyMissing(item, *treasure));
    // The gain is worked out before sending. Once the answer is here, the level may have risen,
    // and gainOf would compare the wrong two rows.
    xiLianJingLianData.sendJingLian(*treasure, whileOpen([this, gain = gainOf(*treasure, *step)](std::uint32_t itemID) {
        const auto better = itemData.findItem(itemID);
        // An answer about another treasure than the one now shown, or about one that is gone,
        // starts no celebration.
        if (better && itemID == now_->itemID) refined(*better, gain);
    }));
}

// Fire takes it; then the player reads what it has become. After the last step there is nothing left to do here.
void BaoWuJingLian::refined(const PlayerItem& treasure, const RefinementGain& gain) {
    constexpr float beforeThePanel = 0.8f;
    // Set before the fire starts, so that nothing is redrawn or refined while it burns.
    now_->celebrating = true;
    Layout* const fire = actionManage.createCCBAction("forgeRefined", get("nodeJingLianAnim"));
    // The animation is the same for each treasure; its picture is swapped for the right icon
    // before it runs.
    fire->get<Sprite>("imgPartner")->setFrame(actionManage.createItemIconFrame(treasure.ItemTemplateInfo.image));
    fire->run("tl_jinjie");
    const bool last = refinementOf(treasure) >= lastRefinement;
    // The panel comes 0.8 seconds later. The treasure is only a reference, so its template id, the
    // gain and last are copied for the callback.
    root_->runAction(sequence(delay(beforeThePanel), call([this, gain, last, templateID = treasure.ItemTemplateID] {
                                  // The end function is in place before the panel opens. It lifts
                                  // the block on this window and, after the last step, closes it.
                                  baoWuJLChengGong.setEndFun(whileOpen([this, last] {
                                      now_->celebrating = false;
                                      if (last) popWindow();
                                  }));
                                  openOver(getWindow(), baoWuJLChengGong, templateID, gain);
                              })));
}

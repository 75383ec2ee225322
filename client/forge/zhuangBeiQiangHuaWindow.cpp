/*
 * Strengthens one piece for coins and plays the levels gained in steps. The level that shows is
 * kept apart from the item's own, which may already be higher when the answer arrives. strengthen
 * sends the request, and its answer starts playSteps, which raises the level shown and calls
 * itself after a pause until it has caught up. Meanwhile showData leaves that level alone and
 * keeps both buttons off.
 */
#include "client/forge/zhuangBeiQiangHuaWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/forge/strengthening.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "model/forgeRules.h"

ZhuangBeiQiangHuaWindow zhuangBeiQiangHuaWindow;

using packet::StrengthenItem;

namespace {

std::uint32_t nextCost(const PlayerItem& item, int level) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    // Prices are listed by the level to be reached: a piece at 4 pays the price of 5.
    return itemData.getStrengthConsumptionCost(info.subType, level + 1, info.quality);
}

}  // namespace

void ZhuangBeiQiangHuaWindow::pushWindow(std::uint32_t itemID) {
    const auto item = itemData.findItem(itemID);
    if (!item || !open("zhuangbeiqianghuawin")) return;
    // The state belongs to one opening, so it is filled only after open has succeeded.
    now_->itemID = itemID;
    // What its wearer gains is told here already, as the gains of the piece.
    listen(RWPType::PropInfo, [](const RefreshEvent&) { return false; });
    onTap("btnZiDongQiangHua", [this] { strengthen(StrengthenItem::several); });
    onTap("btnQiangHua", [this] { strengthen(StrengthenItem::once); });
}

void ZhuangBeiQiangHuaWindow::showData() {
    const auto item = itemData.findItem(now_->itemID);
    if (!item) return;
    // While steps play, the item is ahead of what shows; copying its level now would give away the
    // end.
    if (!now_->playing) now_->level = item->StrengthenLv;
    showStrengthening(layout(), *item, now_->level, now_->level + 1);
    showPurse(get("purse"), PlayerPoint::PT_GameToken);
    showPrice(get("digital_tongQian"), PlayerPoint::PT_GameToken, nextCost(*item, now_->level));
    // Of the ten, so many as the coins pay. They pause at the player's own level.
    const int own = playerInfo.getPlayerLv();
    // With the player at 30, a piece at 28 is counted up to 30 at most. Once it stands at 30, the
    // limit is highestStrengthening(30).
    const auto [levels, price] = nextLevels(item->ItemTemplateInfo, now_->level, severalLevels,
                                            now_->level < own ? own : highestStrengthening(own), playerInfo.getGold());
    get("nodeSeveral")->setVisible(levels > 0 && !now_->playing);
    setText("labSeveral", fmt::format("{}次", levels));
    showPrice(get("severalCost"), PlayerPoint::PT_GameToken, price);
    for (const char* const button : {"btnZiDongQiangHua", "btnQiangHua"}) {
        get<MenuItem>(button)->setEnabled(!now_->playing);
        refuseWhile(
            button, [item] { return whyNotHigher(*item); },
            [item] {
                // Taken from the item's own level whenever the check runs, not from the level that
                // shows.
                const std::uint32_t cost = nextCost(*item, item->StrengthenLv);
                return playerInfo.isPointEnough(PlayerPoint::PT_GameToken, cost, true);
            });
    }
}

void ZhuangBeiQiangHuaWindow::strengthen(StrengthenItem::Mode mode) {
    const auto item = itemData.findItem(now_->itemID);
    if (!item) return;
    // Without a price for the next level nothing is sent.
    if (nextCost(*item, item->StrengthenLv) == 0) return;
    itemData.sendStrengthenItem(*item, mode, whileOpen([this](std::uint32_t itemID, int steps) {
        // The answer may be for a piece that this window no longer shows.
        if (itemID == now_->itemID) playSteps(steps);
    }));
}

// The levels gained, spread evenly; each step shows one at least.
void ZhuangBeiQiangHuaWindow::playSteps(int steps) {
    constexpr float pause = 2.5f;
    const auto item = itemData.findItem(now_->itemID);
    // If the piece is gone, nothing counts as gained, which also ends the play.
    const int gained = item ? item->StrengthenLv - now_->level : 0;
    // More steps than levels would leave some with nothing to show.
    steps = std::min(steps, gained);
    now_->playing = steps > 1;
    // Divided anew at each step, and the last takes the rest: 7 levels in 3 steps go 7 / 3 = 2,
    // then 5 / 2 = 2, then 3.
    const int levels = now_->playing ? gained / steps : gained;
    now_->level += levels;
    if (levels > 0) strike(layout(), *item, levels);
    if (now_->playing) root_->runAction(sequence(delay(pause), call([this, steps] { playSteps(steps - 1); })));
    dataChanged();
}

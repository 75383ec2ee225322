/*
 * Strengthens one treasure or scripture by letting it eat others from the bag. The window keeps
 * the ID of the eater, while the food is kept by faBaoJingShuSelectWindow, so that both windows
 * work on one choice. showData looks the eater up and draws level, experience and materials from
 * it and from that choice. The strengthen button hands both to feedTreasure; when the answer
 * comes, the choice is emptied and the gain in levels is played.
 */
#include "client/forge/faBaoJingShuQHWindow.h"

#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/forge/faBaoJingShuSelectWindow.h"
#include "client/forge/strengthening.h"
#include "client/furnace/baGuaLuData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/progressTimer.h"

FaBaoJingShuQHWindow faBaoJingShuQHWindow;

void FaBaoJingShuQHWindow::pushWindow(std::uint32_t itemID) {
    const auto item = itemData.findItem(itemID);
    if (!item || !open("zhuangbeiqianghuawin")) return;
    now_->itemID = itemID;
    get("nodeEquipment")->setVisible(false);
    get("nodeTreasure")->setVisible(true);
    // What its wearer gains is told here already, as the gains of the treasure.
    listen(RWPType::PropInfo, [](const RefreshEvent&) { return false; });
    onTap("btnZiDongTianJia", [this] { addAutomatically(); });
    onTap("btnQiangHua2", [this] { strengthen(); });
}

// What was chosen is chosen for this treasure only.
void FaBaoJingShuQHWindow::closed() { faBaoJingShuSelectWindow.setSelectItemAry({}); }

void FaBaoJingShuQHWindow::showData() {
    // Looked up again at each showing, since the item may have gone since the window opened; then
    // nothing is drawn.
    const auto treasure = itemData.findItem(now_->itemID);
    if (!treasure) return;
    showStrengthening(layout(), *treasure, treasure->StrengthenLv,
                      levelAfter(*treasure, faBaoJingShuSelectWindow.getSelectItemAry(*treasure)));
    showExp(*treasure);
    showMaterials(*treasure);
}

void FaBaoJingShuQHWindow::showExp(const PlayerItem& treasure) {
    // Null if the table has no entry for the next level. The target is then left blank and the bar
    // is full.
    const StrengthExpInfo* const next = baGuaLuData.getStrengthEquipExp(treasure.StrengthenLv + 1);
    setText("exp_digital1", fmt::to_string(treasure.StrengthenExp));
    setText("exp_digital2", next ? fmt::to_string(next->exp) : "");
    const float exp = static_cast<float>(treasure.StrengthenExp);
    // A percentage: 30 of 120 points give 25.
    now_->exp.show(*get<ProgressTimer>("progress_expBar"), next ? 100 * exp / static_cast<float>(next->exp) : 100);
}

void FaBaoJingShuQHWindow::showMaterials(const PlayerItem& treasure) {
    const auto chosen = faBaoJingShuSelectWindow.getSelectItemAry(treasure);
    const auto choose = [this] { openOver(getWindow(), faBaoJingShuSelectWindow, now_->itemID); };
    // Slots count from 0, their widgets from 1. The chosen ones fill the first slots without gaps:
    // with two chosen, puTongAward1 and puTongAward2 show them, and btnAdd3 to btnAdd5 stay
    // visible. A filled slot gets the same tap as an empty one, so it opens the selection too.
    for (std::size_t slot = 0; slot < FaBaoJingShuSelectWindow::most; ++slot) {
        const bool taken = slot < chosen.size();
        showReward(get(fmt::format("puTongAward{}", slot + 1)),
                   taken ? Reward{GetGameItemType::Item, chosen[slot]->ItemTemplateID, 1} : Reward{}, choose);
        get(fmt::format("btnAdd{}", slot + 1))->setVisible(!taken);
    }
    setText("digital_Exp", fmt::format("+{}", materialExp(chosen)));
    showPurse(get("purse2"), PlayerPoint::PT_GameToken);
    showPrice(get("digital_tongQian2"), PlayerPoint::PT_GameToken, feedingPrice(treasure, chosen));
    get<MenuItem>("btnQiangHua2")->setRefusing(chosen.empty());
}

// Replaces the whole choice instead of topping it up: what was picked by hand stays only if it is
// again among the best that may be eaten unasked. A full choice, a bag without any food and a bag
// with nothing but food that needs asking are told apart by their messages.
void FaBaoJingShuQHWindow::addAutomatically() {
    const auto treasure = itemData.findItem(now_->itemID);
    if (!treasure) return;
    constexpr std::size_t most = FaBaoJingShuSelectWindow::most;
    if (faBaoJingShuSelectWindow.getSelectItemAry(*treasure).size() == most)
        return alert.show(GameString::zhuangBeiQiangHuaWindow_TianJia);
    auto best = FaBaoJingShuSelectWindow::candidates(*treasure);
    if (best.empty()) return alert.show(noFoodFor(*treasure));
    std::erase_if(best, [&](const auto& item) { return !isEatenUnasked(*item, *treasure); });
    if (best.empty()) return alert.show(GameString::zhuangBeiQiangHuaWindow_ZiDongTianJiaError);
    // The candidates come best first and erase_if keeps their order, so cutting the end leaves the
    // best.
    if (best.size() > most) best.resize(most);
    faBaoJingShuSelectWindow.setSelectItemAry(best);
}

void FaBaoJingShuQHWindow::strengthen() {
    const auto treasure = itemData.findItem(now_->itemID);
    if (!treasure) return;
    // The level is captured by value before the request goes out, because the item found in the
    // answer carries the new one. From 5 to 8 the strike is told 3 levels.
    feedTreasure(*treasure, faBaoJingShuSelectWindow.getSelectItemAry(*treasure),
                 whileOpen([this, level = treasure->StrengthenLv](std::uint32_t itemID, int) {
                     const auto stronger = itemData.findItem(itemID);
                     // An answer about another treasure than the one shown is ignored, as is one
                     // whose treasure can't be found.
                     if (itemID != now_->itemID || !stronger) return;
                     faBaoJingShuSelectWindow.setSelectItemAry({});
                     strike(layout(), *stronger, stronger->StrengthenLv - level);
                 }));
}

/*
 * Shows the bag in one of five tabbed lists. Choosing a tab stores its index in now_, and
 * showData() fills that tab's list from the bag's table. Tapping an item opens its details over
 * this window.
 */
#include "client/bag/beiBaoWindow.h"

#include <fmt/format.h>

#include "client/bag/itemDetailedWindow.h"
#include "client/common/rewardSlot.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"

BeiBaoWindow beiBaoWindow;

void BeiBaoWindow::pushWindow() {
    if (!open("partnerWindow")) return;
    std::vector<Tab> tabs;
    // Widgets are numbered from 1 but tabs from 0, so tab 0 stands for btn1 and scroll1;
    // showData() adds the 1 again.
    for (int tab = 1; tab <= 5; ++tab) tabs.push_back({fmt::format("btn{}", tab), fmt::format("scroll{}", tab)});
    showTabs(tabs, 0, [this](std::size_t tab) { now_->tab = tab; });
}

// Each tab lists all there is.
void BeiBaoWindow::showData() {
    auto* const list = get<KXDataList>(fmt::format("scroll{}", now_->tab + 1));
    list->showRows(playerInfo.getBag().PlayerItemTable, [this](Layout& slot, const auto& place) {
        const GameContainer::Item& item = place.second;
        // The callback holds its own shared pointer, so the item lives on for it even if the bag
        // drops it before the tap.
        showReward(slot.get("item"),
                   {GetGameItemType::Item, item->ItemTemplateID, static_cast<std::uint32_t>(item->Count)},
                   [=, this] { openOver(getWindow(), itemDetailedWindow, item, ItemDetailedWindow::InBag); });
        slot.setText("labLv", item->StrengthenLv ? fmt::format("+{}", item->StrengthenLv) : "");
        slot.get("imgYiXiangQian")->setVisible(!item->BaoShiTemplateIDAry.empty());
    });
}

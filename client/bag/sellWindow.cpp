/*
 * Lists the things of one bag tab that may be sold, lets the player tick them and sends the places
 * of the ticked ones. pushWindow fixes the tab and the row layout, showData builds rows and totals
 * from the ticks, and sell passes through partWithInSale before it sends. Ticks are item ids that
 * belong to one opening; ticked looks them up in the bag anew at each call.
 */
#include "client/bag/sellWindow.h"

#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/forge/partWith.h"
#include "client/lib/tickRow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "model/itemRules.h"

SellWindow sellWindow;

namespace {

// Better equipment is smelted, and coins and packs are used.
bool sells(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    // lock() comes back empty both when nobody wears the item and when its wearer no longer
    // exists.
    if (info.type == ItemType::Equipment) return !item.Partner.lock() && info.quality < PartnerQuality::copper;
    if (tabOf(info) != ListItemType::XiaoHaoPin) return true;
    return info.subType == ConsumableItemType::TiLiCard || info.subType == ConsumableItemType::HuoLiCard;
}

std::vector<OwnedItem> itemsToSell(ListItemType::Value tab) {
    auto items = itemsOf(tab);
    std::erase_if(items, [](const OwnedItem& item) { return !sells(*item); });
    return items;
}

std::uint32_t priceOf(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    // The cost of strengthening is added for each piece: price 100, cost 50 and count 3 make (100
    // + 50) * 3 = 450.
    return (info.price + strengthenCostAll(info, item.StrengthenLv)) * static_cast<std::uint32_t>(item.Count);
}

}  // namespace

void SellWindow::pushWindow(ListItemType::Value tab) {
    if (!open("sellWindow")) return;
    now_->tab = tab;
    if (tab == ListItemType::Equipment) {
        get<KXDataList>("list")->setRowLayout("equipmentListItem");
        setText("labNothing", "蓝色和更好的不卖。装备可以炼化，宝物可以喂给别的宝物");
    }
    if (tab == ListItemType::EquipmentShred) get<KXDataList>("list")->setRowLayout("equipmentShredItem");
    onTap("btnSelectAll", [this] { selectAll(); });
    onTap("btnSell", [this] { sell(); });
}

void SellWindow::showData() {
    const auto items = itemsToSell(now_->tab);
    // Wider than the single prices, because a sum of several 32-bit values can pass 4294967295.
    std::uint64_t price = 0;
    int ticked = 0;
    get<KXDataList>("list")->showRows(items, [&](Layout& row, const OwnedItem& item) {
        if (now_->tab == ListItemType::Equipment)
            showEquipment(row, item, getWindow());
        else if (now_->tab == ListItemType::EquipmentShred)
            showEquipmentShred(row, item, getWindow());
        else
            showThing(row, item, getWindow());
        if (Node* const cost = row.find("digital_Cost")) showMoney(cost, PlayerPoint::PT_GameToken, priceOf(*item));
        row.get("nodeNormal")->setVisible(false);
        row.get("nodeSell")->setVisible(true);
        // Taken out for the tap handler, which runs when the local list behind item is gone.
        const std::uint32_t itemID = item->ItemID;
        const bool chosen = now_->ticked.contains(itemID);
        if (chosen) price += priceOf(*item), ++ticked;
        tickRow(row, chosen, [=, this] {
            // insert tells false for an id that is ticked already; it is taken out then, so a tap
            // toggles.
            if (!now_->ticked.insert(itemID).second) now_->ticked.erase(itemID);
        });
    });
    setText("htmlHadSelected", format(GameString::SellWindow_HadSelected, ticked));
    setText("htmlSellCost", format(GameString::SellWindow_SellCost, price));
    get<MenuItem>("btnSell")->setEnabled(ticked > 0);
    get("btnSelectAll")->setVisible(!items.empty());
}

// A second tap takes the ticks away. What is still wanted, and food for treasures, the player has to choose himself.
void SellWindow::selectAll() {
    const auto items = itemsToSell(now_->tab);
    std::set<std::uint32_t> all;
    for (const OwnedItem& item : items)
        if (!isTreasure(item->ItemTemplateInfo) && !isStillWanted(*item)) all.insert(item->ItemID);
    // If 1, 2 and 3 are eligible, the ticks {1, 2, 3} are cleared, while {1, 2} or {1, 2, 3, 9}
    // become {1, 2, 3}.
    if (!all.empty() && now_->ticked == all)
        all.clear();
    else if (all.size() < items.size())
        alert.show("还用得上的没有勾选，要卖请自己挑选");
    now_->ticked = std::move(all);
}

std::vector<OwnedItem> SellWindow::ticked() const {
    std::vector<OwnedItem> items;
    // An id whose item has left the bag is passed over.
    for (const std::uint32_t itemID : now_->ticked)
        if (auto item = playerInfo.getBag().getPlayerItemByID(itemID)) items.push_back(std::move(item));
    return items;
}

void SellWindow::sell() {
    partWithInSale(ticked(), whileOpen([this] {
                       std::vector<std::uint8_t> positions;
                       for (const OwnedItem& item : ticked()) positions.push_back(static_cast<std::uint8_t>(item->Pos));
                       // The positions have to be gathered before this, since ticked() reads the
                       // very set that is emptied here.
                       now_->ticked.clear();
                       itemData.sendSellItem(positions);
                   }));
}

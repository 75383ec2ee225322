/*
 * Offers the bag's treasures that another one may eat, and keeps the choice. The choice is a list
 * of item IDs that belongs to the window object and not to one opening, so it can be read after
 * closing. Other code gets it through getSelectItemAry, which matches the IDs with the candidates
 * for the given eater; pieces that have gone, or that this eater can't take, drop out there. Taps
 * change the list through toggle.
 */
#include "client/forge/faBaoJingShuSelectWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/itemData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/lib/tickRow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"

FaBaoJingShuSelectWindow faBaoJingShuSelectWindow;

void FaBaoJingShuSelectWindow::pushWindow(std::uint32_t treasureID) {
    const auto treasure = itemData.findItem(treasureID);
    if (!treasure || !open("selectfabaojingswin")) return;
    now_->treasureID = treasureID;
    const bool scripture = treasure->ItemTemplateInfo.subType == EquipmentType::JingShu;
    get("imgTitleFaBao")->setVisible(!scripture);
    get("imgTitleJingShu")->setVisible(scripture);
    onTap("btnQueDing", [this] { close(); });
}

Treasures FaBaoJingShuSelectWindow::candidates(const PlayerItem& treasure) {
    Treasures found;
    // The eater itself is left out, and so are other subtypes: a scripture eats scriptures. What
    // refinesOthers names is kept back even from a choice by hand.
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (item->ItemTemplateInfo.type == ItemType::Equipment && item->ItemID != treasure.ItemID &&
            item->ItemTemplateInfo.subType == treasure.ItemTemplateInfo.subType && !refinesOthers(*item))
            found.push_back(item);
    // Quality outweighs pinji: quality 3 with pinji 10 stands before quality 2 with pinji 50. The
    // ID settles ties, so equal pieces keep their order from one showing to the next.
    std::ranges::sort(found, std::greater{}, [](const auto& item) {
        return std::tuple(item->ItemTemplateInfo.quality, item->ItemTemplateInfo.pinji, item->ItemID);
    });
    return found;
}

Treasures FaBaoJingShuSelectWindow::getSelectItemAry(const PlayerItem& treasure) const {
    // Starting from the candidates gives the result their order, best first, whatever order the
    // player tapped in.
    Treasures chosen = candidates(treasure);
    std::erase_if(chosen, [this](const auto& item) { return !std::ranges::count(selected_, item->ItemID); });
    return chosen;
}

void FaBaoJingShuSelectWindow::setSelectItemAry(const Treasures& chosen) {
    selected_.clear();
    for (const auto& item : chosen) selected_.push_back(item->ItemID);
}

void FaBaoJingShuSelectWindow::showData() {
    const auto treasure = itemData.findItem(now_->treasureID);
    if (!treasure) return;
    const Treasures chosen = getSelectItemAry(*treasure);
    // toggle counts the raw IDs. Without this, five IDs of which two have gone would refuse
    // another tick while the window shows 3/5.
    setSelectItemAry(chosen);  // without those that have gone
    get<KXDataList>("list")->showRows(candidates(*treasure), [this](Layout& row, const auto& item) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        showReward(row.get("puTongAward"), {GetGameItemType::Item, info.itemID, 1});
        row.setText("labelItemName", info.itemName);
        row.get("labelItemName")->setColor(getInkByQuality(info.quality));
        row.setText("digital_lv", fmt::format("+{}", item->StrengthenLv));
        row.setText("digital_pinji", fmt::to_string(info.pinji));
        row.setText("digital_Exp", fmt::format("+{}", materialExp(*item)));
        const auto attributes = attributeLines(*item);
        // A row has room for three attributes; further ones are left out.
        const std::size_t shown = std::min<std::size_t>(attributes.size(), 3);
        shareHeight(*row.get("attributes"), shown);
        for (std::size_t place = 0; place < shown; ++place) {
            row.setText(fmt::format("labAttKey{}", place + 1), attributes[place].label);
            row.setText(fmt::format("labAttValue{}", place + 1), attributes[place].text());
        }
        // The description takes the place of the attributes when there are none.
        row.get("labItemDes")->setVisible(attributes.empty());
        row.setText("labItemDes", info.des);
        const bool selected = std::ranges::count(selected_, item->ItemID) > 0;
        row.get("chosen")->setVisible(selected);
        tickRow(row, selected, [this, id = item->ItemID] { toggle(id); });
    });
    setText("digital_selectNum", fmt::format("{}/{}", chosen.size(), most));
    setText("digital_addExp", fmt::format("+{}", materialExp(chosen)));
}

void FaBaoJingShuSelectWindow::toggle(std::uint32_t itemID) {
    // std::erase returns how many it removed, so anything but 0 means that this tap took a tick
    // away. It comes before the limit, so a full choice can still be reduced.
    if (std::erase(selected_, itemID)) return;
    if (selected_.size() == most) return alert.show(GameString::zhuangBeiQiangHuaWindow_xuanZe);
    selected_.push_back(itemID);
}

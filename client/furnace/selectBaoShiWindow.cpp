/*
 * Lists the gems of the bag for the piece whose id was given at opening, best first, and hands the
 * tapped gem's item id to the end function, which the caller must set beforehand.
 */
#include "client/furnace/selectBaoShiWindow.h"

#include <algorithm>
#include <tuple>

#include "client/bag/itemData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/rewardSlot.h"
#include "client/furnace/baGuaLuData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "model/enumerations.h"

SelectBaoShiWindow selectBaoShiWindow;

void SelectBaoShiWindow::pushWindow(std::uint32_t itemID) {
    if (!open("selectEquipment")) return;
    *itemID_ = itemID;
    setText("labEmpty", GameString::baGuaLuWindow_noGems);
}

void SelectBaoShiWindow::showData() {
    auto gems = baGuaLuData.getBaoShiAry();
    // Higher quality comes first, then the higher template id; stacks of the same gem keep their
    // order.
    std::ranges::stable_sort(gems, std::greater(), [](const OwnedItem& gem) {
        return std::tuple(gem->ItemTemplateInfo.quality, gem->ItemTemplateID);
    });
    const OwnedItem piece = itemData.findItem(*itemID_);
    get<KXDataList>("scrollEquipment")->showRows(gems, [&](Layout& cell, const OwnedItem& gem) {
        showReward(cell.get("item"),
                   {GetGameItemType::Item, gem->ItemTemplateID, static_cast<std::uint32_t>(gem->Count)}, nullptr);
        onTap(cell.get<MenuItem>("btnSelect"), [this, id = gem->ItemID] { pick(id); });
        cell.setText("labLv", "");
        cell.get("imgYiXiangQian")->setVisible(false);
        // A kind already set is only labelled and can still be tapped; BaGuaLuWindow::embed does
        // the refusing. If the piece has gone, attributes are shown.
        const bool taken = piece && !baGuaLuData.takes(*piece, *gem);
        cell.setText("labProp", taken ? "已镶同类" : gemAttributes(*gem, "\n"));
    });
}

/*
 * One list window for two jobs: it picks a partner who isn't deployed, or a piece of equipment.
 * pushWindow stores the type and kind for this opening, and showData uses the type to choose
 * between the two lists. Either way a tap passes an id to pick, while the close button only ends
 * tutorial steps and closes.
 */
#include "client/lineup/selectItemWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/guide/guideWindow.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "model/itemRules.h"

SelectItemWindow selectItemWindow;

void SelectItemWindow::pushWindow(SelectItemType type, int kind) {
    if (!open("selectItemWin")) return;
    now_->type = type;
    now_->kind = kind;
    // The layout is made for partners, so equipment needs its own title, its own text for an empty
    // list and another row layout. The row layout has to fit what showEquipment looks up in its
    // rows.
    if (type == Equipment) {
        setText("labTitle", "选择装备");
        setText("labEmpty", "背包里没有这样的装备");
        get<KXDataList>("list")->setRowLayout("equipmentListItem");
    }
    onTap("btnClose", [this] {
        // Nobody to choose: the tutorial goes on all the same.
        guideWindow.endStep(MainStepType::ZhenRong, 5);
        guideWindow.endStep(MainStepType::HuoBanShangZhen, 5);
        guideWindow.endStep(MainStepType::DuoBao, 10);
        close();
    });
}

// Inside this class Partner is the enumerator; the struct has to be written ::Partner, as in
// showPartners.
void SelectItemWindow::showData() { now_->type == Partner ? showPartners() : showEquipment(); }

void SelectItemWindow::showPartners() {
    auto partners = playerInfo.getSortPartnerAry();
    // Works on a copy of the list, so playerInfo keeps those who are removed here.
    std::erase_if(partners, [](const auto& partner) { return formationData.isDeployed(partner->partnerID); });
    get<KXDataList>("list")->showRows(partners, [this](Layout& row, const std::shared_ptr<::Partner>& partner) {
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        showReward(row.get("head"), {GetGameItemType::Partner, info.itemID, 1}, nullptr);
        actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imageZhiYe"), info.itemID);
        row.setText("labName", info.name);
        row.get("labName")->setColor(getInkByQuality(info.quality));
        row.setText("labRace", GameString::PartnerType[info.type]);
        row.setText("labLv", fmt::format("Lv.{}", partner->level));
        row.setText("labZiZhi", fmt::format("资质 {}", info.zizhi));
        row.setText("labAttack", std::to_string(partner->Attack));
        row.setText("labDefense", std::to_string(partner->Defense));
        row.setText("labHp", std::to_string(partner->HP));
        // Whoever fails checkCanFormation stays in the list, but a label takes the place of his
        // button, so he can't be picked.
        const bool hasTwin = !formationData.checkCanFormation(*partner);
        row.get("labTwin")->setVisible(hasTwin);
        row.get("btnFormation")->setVisible(!hasTwin);
        onTap(row.get<MenuItem>("btnFormation"),
              [this, id = partner->partnerID] { pick(static_cast<std::uint32_t>(id)); });
    });
}

void SelectItemWindow::showEquipment() {
    std::vector<OwnedItem> items;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        // Kind 0 lets every kind through. Treasure materials are left out, though
        // SelectEquipmentWindow does list them.
        if (info.type == ItemType::Equipment && (!now_->kind || info.subType == now_->kind) &&
            !isTreasureMaterial(info))
            items.push_back(item);
    }
    // Highest pinji first, then the larger count; the stable sort leaves equals in the bag's
    // order.
    std::ranges::stable_sort(items, std::greater{}, [](const OwnedItem& item) {
        return std::tuple(item->ItemTemplateInfo.pinji, item->Count);
    });
    // The leading colons call the free function that fills a row; without them the name would mean
    // this method.
    get<KXDataList>("list")->showRows(items, [this](Layout& row, const OwnedItem& item) {
        ::showEquipment(row, item, getWindow());
        row.get("nodeNormal")->setVisible(false);
        row.get("node_equip")->setVisible(true);
        // Passes on the item's id, not its bag position as SelectEquipmentWindow does, so the two
        // results can't be swapped.
        onTap(row.get<MenuItem>("btnUse"), [this, id = item->ItemID] { pick(id); });
    });
}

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
#include "client/lineup/outfit.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "model/itemRules.h"

SelectItemWindow selectItemWindow;

void SelectItemWindow::pushWindow(SelectItemType type, int kind, const std::shared_ptr<::Partner>& wearer) {
    if (!open("selectItemWin")) return;
    now_->type = type;
    now_->kind = kind;
    now_->wearer = wearer;
    playerInfo.refreshSortPartnerAry();  // whoever has risen meanwhile stands before weaker ones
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

void SelectItemWindow::showData() { now_->type == Equipment ? showEquipment() : showPartners(); }

static bool sitsOnBench(const Partner& partner) { return formationData.getSmallPartnerPos(partner.partnerID) > 0; }

std::vector<std::shared_ptr<Partner>> SelectItemWindow::candidates() const {
    auto partners = playerInfo.getSortPartnerAry();
    std::erase_if(partners, [this](const auto& partner) {
        const bool mayChange = (now_->type != Partner && sitsOnBench(*partner)) ||
                               (now_->type == Fighter && formationData.partnerIsYuanZhu(partner->partnerID));
        return formationData.isDeployed(partner->partnerID) && !mayChange;
    });
    // A fighter is chosen for what may become of him, whether he assists now or not. Who sits on the bench or steps in
    // for the fallen helps with what he has.
    std::ranges::stable_sort(partners, std::greater{}, [this](const auto& partner) {
        return now_->type == Fighter ? partner->partnerItemInfo->zizhi : partner->Pow;
    });
    // Stage after stage brings twins of those who are there already: they stand behind whoever may come.
    std::ranges::stable_partition(partners,
                                  [](const auto& partner) { return formationData.checkCanFormation(*partner); });
    return partners;
}

void SelectItemWindow::showPartners() {
    auto partners = candidates();
    if (now_->wearer) partners.insert(partners.begin(), now_->wearer);
    get<KXDataList>("list")->showRows(
        partners, [this](Layout& row, const std::shared_ptr<::Partner>& partner) { showPartner(row, partner); });
}

void SelectItemWindow::showPartner(Layout& row, const std::shared_ptr<::Partner>& partner) {
    const PartnerItemInfo& info = *partner->partnerItemInfo;
    showReward(row.get("head"), {GetGameItemType::Partner, info.itemID, 1},
               [=, this] { openOver(getWindow(), partnerDetailedWindow, partner); });
    actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imageZhiYe"), info.itemID);
    row.setText("labName", info.name);
    row.get("labName")->setColor(getInkByQuality(info.quality));
    row.setText("labRace", GameString::PartnerType[info.type]);
    row.setText("labLv", fmt::format("Lv.{}", partner->level));
    row.setText("labZiZhi", fmt::format("资质 {}", info.zizhi));
    row.setText("labAttack", std::to_string(partner->Attack));
    row.setText("labDefense", std::to_string(partner->Defense));
    row.setText("labHp", std::to_string(partner->HP));

    const bool mayLeave = partner == now_->wearer, hasTwin = !formationData.checkCanFormation(*partner);
    row.get("labTwin")->setVisible(!mayLeave && hasTwin);
    row.get("btnFormation")->setVisible(!mayLeave && !hasTwin);
    row.get("btnLeave")->setVisible(mayLeave);
    row.get("labBench")->setVisible(!mayLeave && formationData.isDeployed(partner->partnerID));
    row.setText("labBench", sitsOnBench(*partner) ? "替补席" : "助战");
    for (const char* const button : {"btnFormation", "btnLeave"})
        onTap(row.get<MenuItem>(button), [this, id = partner->partnerID] { pick(static_cast<std::uint32_t>(id)); });
}

void SelectItemWindow::showEquipment() {
    std::vector<OwnedItem> items;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        if (info.type == ItemType::Equipment && (!now_->kind || info.subType == now_->kind) &&
            !isTreasureMaterial(info))
            items.push_back(item);
    }
    std::ranges::stable_sort(items, std::greater{}, [&](const OwnedItem& item) {
        return std::tuple(item->ItemTemplateInfo.pinji, item->Count, now_->wearer && isMadeFor(*now_->wearer, *item),
                          item->StrengthenLv);
    });
    const OwnedItem worn = now_->wearer ? now_->wearer->EquipmentBar.getPlayerItemByPos(now_->kind) : nullptr;
    if (worn && !items.empty()) items.insert(items.begin(), worn);  // to compare with
    get<KXDataList>("list")->showRows(items, [=, this](Layout& row, const OwnedItem& item) {
        ::showEquipment(row, item, getWindow());
        if (item != worn && now_->wearer && isMadeFor(*now_->wearer, *item)) {
            row.get("worn")->setVisible(true);
            row.setText("labelEquipIn", "专属装备");
        }
        row.get("nodeNormal")->setVisible(false);
        row.get("node_equip")->setVisible(item != worn);
        onTap(row.get<MenuItem>("btnUse"), [this, id = item->ItemID] { pick(id); });
    });
}

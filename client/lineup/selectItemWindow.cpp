#include "client/lineup/selectItemWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/attributeRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/sprite.h"

void SelectItemWindow::pushWindow(SelectItemType type, int kind) {
    if (!open("selectItemWin")) return;
    if (type == Partner)
        showPartners();
    else
        showEquipment(kind);
}

void SelectItemWindow::showPartners() {
    std::vector<std::shared_ptr<::Partner>> free;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (!formationData.partnerIsFormation(partner->partnerID) &&
            formationData.getSmallPartnerPos(partner->partnerID) < 0 &&
            !formationData.partnerIsYuanZhu(partner->partnerID))
            free.push_back(partner);
    get<KXDataList>("list")->showRows(free, [this](Layout& row, const auto& partner) {
        const PartnerItemInfo& info = *partner->partnerItemInfo;
        showReward(row.get("head"), {GetGameItemType::Partner, info.itemID, 1});
        actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imageZhiYe"), info.itemID);
        row.setText("labName", info.name);
        row.get("labName")->setColor(getInkByQuality(info.quality));
        row.setText("labRace", GameString::PartnerType[info.type]);
        row.setText("labLv", fmt::format("Lv.{}", partner->level));
        row.setText("labZiZhi", fmt::format("资质 {}", info.zizhi));
        row.setText("labAttack", fmt::to_string(partner->Attack));
        row.setText("labDefense", fmt::to_string(partner->Defense));
        row.setText("labHp", fmt::to_string(partner->HP));
        onTap(row.get<MenuItem>("btnFormation"),
              [this, id = partner->partnerID] { pick(static_cast<std::uint32_t>(id)); });
    });
}

// A treasure strengthens the attack of who wears it by a percentage, a scripture his life.
static std::vector<std::pair<std::string, std::string>> linesOf(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    std::vector<std::pair<std::string, std::string>> lines;
    for (const AttributeRow& row : getAttStringAry(info, item.StrengthenLv))
        lines.emplace_back(row.label, fmt::to_string(row.value));
    const auto percent = [&](int base, int growth) {
        return fmt::format("+{}%", (base + growth * item.StrengthenLv) / 100);
    };
    if (info.subType == EquipmentType::FaBao) lines.emplace_back("攻击:", percent(info.atkk, info.atkk_v));
    if (info.subType == EquipmentType::JingShu) lines.emplace_back("生命:", percent(info.hpp, info.hpp_v));
    return lines;
}

void SelectItemWindow::showEquipment(int kind) {
    setText("labTitle", "选择装备");
    setText("labEmpty", "背包里没有合适的装备");
    std::vector<GameContainer::Item> items;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (item->ItemTemplateInfo.type == ItemType::Equipment && (!kind || item->ItemTemplateInfo.subType == kind))
            items.push_back(item);
    std::ranges::stable_sort(items, std::greater{}, [](const GameContainer::Item& item) {
        return std::tuple(item->ItemTemplateInfo.pinji, item->Count);
    });
    auto* const list = get<KXDataList>("list");
    list->setRowLayout("equipmentListItem");
    list->showRows(items, [this](Layout& row, const GameContainer::Item& item) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        showReward(row.get("imgHead"), {GetGameItemType::Item, info.itemID, static_cast<std::uint32_t>(item->Count)});
        row.setText("labName", info.itemName);
        row.get("labName")->setColor(getInkByQuality(info.quality));
        row.setText("labKind", GameString::itemDetailedWindow_EquipType[info.subType]);
        row.setText("digitalLv", fmt::format("+{}", item->StrengthenLv));
        row.setText("digitalPinJi", fmt::to_string(info.pinji));
        row.get("worn")->setVisible(false);
        row.get("nodeNormal")->setVisible(false);
        row.get("nodeSell")->setVisible(false);
        row.get("node_equip")->setVisible(true);
        const auto lines = linesOf(*item);
        for (std::size_t i = 0; i < 4; ++i) {
            row.setText(fmt::format("labPropName{}", i + 1), i < lines.size() ? lines[i].first : "");
            row.setText(fmt::format("labPropValue{}", i + 1), i < lines.size() ? lines[i].second : "");
        }
        onTap(row.get<MenuItem>("btnUse"), [this, id = item->ItemID] { pick(id); });
    });
}

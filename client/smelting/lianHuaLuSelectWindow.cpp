/*
 * Lets the player tick what goes into the furnace, for smelting or for rebirth, in a tab for each
 * kind. choice_ holds the ticks: it starts as a copy of the caller's choice and goes back through
 * the end function. The open tab, the mode and the limit lie in now_, and materials asks
 * lianHuaLuData by them. Ticking a row runs toggle, which keeps the ticks to one kind and within
 * the limit.
 */
#include "client/smelting/lianHuaLuSelectWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/lib/colorLib.h"
#include "client/lib/tickRow.h"
#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/smeltingRules.h"

LianHuaLuSelectWindow lianHuaLuSelectWindow;

namespace {

void showPartner(Layout& panel, const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    panel.setText("labelName", info.name);
    panel.get("labelName")->setColor(getInkByQuality(info.quality));
    actionManage.setPartnerZhiYeIcon(panel.get<Sprite>("image_Type"), info.itemID);
    panel.setText("digitalLv", fmt::format("Lv.{}", partner.level));
    panel.setText("Digital_ZiZhi", std::to_string(info.zizhi));
    panel.setText("labAttack", std::to_string(partner.Attack));
    panel.setText("labDefense", std::to_string(partner.Defense));
    panel.setText("labHp", std::to_string(partner.HP));
}

// What can't be said in figures is told in words.
void showItem(Layout& panel, const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    panel.setText("labelName", info.itemName);
    panel.get("labelName")->setColor(getInkByQuality(info.quality));
    panel.setText("labKind", GameString::itemDetailedWindow_EquipType[info.subType]);
    panel.setText("digitalLv", fmt::format("+{}", item.StrengthenLv));
    panel.setText("digitalPinJi", std::to_string(info.pinji));
    const auto attributes = attributeLines(item);
    panel.get("attributes")->setVisible(!attributes.empty());
    panel.setText("labDes", attributes.empty() ? info.des : "");
    // There is room for two lines. A piece with one attribute fills the first and blanks the
    // second; a third would not be shown.
    for (std::size_t line = 0; line < 2; ++line) {
        const bool used = line < attributes.size();
        panel.setText(fmt::format("labAttKey{}", line + 1), used ? attributes[line].label : "");
        panel.setText(fmt::format("labAttValue{}", line + 1), used ? attributes[line].text() : "");
    }
}

}  // namespace

void LianHuaLuSelectWindow::pushWindow(const LianHuaChoice& choice, bool rebirth, std::uint32_t tapped) {
    if (!open("lianhualuselect")) return;
    choice_ = choice;
    now_->rebirth = rebirth;
    // Rebirth takes one at a time, smelting up to mostSmelted.
    now_->most = rebirth ? 1 : mostSmelted;
    // Kinds 1 to 3 become tabs 0 to 2, and the handler turns them back.
    showTabs({{"btnType1"}, {"btnType2"}, {"btnType3"}}, choice.kind - 1u, [this](std::size_t tab) {
        now_->tab = static_cast<LianHuaKind::Value>(tab + 1);
        // With nothing ticked the choice follows the tab, so closing empty-handed still tells
        // which kind was on view.
        if (choice_.ids.empty()) choice_.kind = now_->tab;
        get<KXDataList>("scrollLianHuaSelect")->removeAll();  // each kind begins on top
    });
    onTap("btnQueDing", [this] { close(); });
    // A tapped id of 0 means no row to go to. Otherwise the rows are drawn first, so that there is
    // a page to turn to; the third material is page 3.
    if (!tapped) return;
    showData();
    const auto all = materials();
    const auto found = std::ranges::find(all, tapped, &LianHuaMaterial::id);
    get<KXDataList>("scrollLianHuaSelect")->turnToPage(static_cast<std::size_t>(found - all.begin()) + 1, 0);
}

void LianHuaLuSelectWindow::setEndFun(std::function<void(const LianHuaChoice&)> endFun) {
    // The window's own end function takes no argument, so this one reads choice_ when it runs,
    // with the ticks made until then.
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(choice_);
    });
}

LianHuaLuDataModule::Materials LianHuaLuSelectWindow::materials() const {
    return now_->rebirth ? lianHuaLuData.getChongShengCostData(now_->tab) : lianHuaLuData.getLianHuaCostData(now_->tab);
}

void LianHuaLuSelectWindow::showData() {
    get<KXDataList>("scrollLianHuaSelect")->showRows(materials(), [this](Layout& row, const LianHuaMaterial& material) {
        showMaterial(row, material);
    });
    // As model/smeltingRules.h has it.
    constexpr const char* rules[][3] = {
        {"蓝色以上、还没进阶的闲置伙伴可以炼化", "绿色以上、没有穿戴的装备可以炼化",
         "紫色以上、没有穿戴的宝物可以炼化"},
        {"蓝色以上、升过级或进过阶的闲置伙伴可以重生", "紫色以上、强化过、没有穿戴的装备可以重生",
         "蓝色以上、强化过、没有穿戴的宝物可以重生"}};
    // The bool picks the row, false for smelting and true for rebirth. The words must change
    // together with the rules they tell.
    setText("labRule", rules[now_->rebirth][now_->tab - 1]);
    // Ticks of another kind count as 0 here: two partners ticked read 0 on the equipment tab.
    setText("labSelectNum", fmt::format("{}/{}", choice_.kind == now_->tab ? choice_.ids.size() : 0, now_->most));
}

void LianHuaLuSelectWindow::showMaterial(Layout& row, const LianHuaMaterial& material) {
    // The handler copies the material and so shares its partner or item, as the list that
    // materials returned is gone after the drawing.
    showReward(row.get("puTongAward"), material.reward(), [=, this] {
        if (material.partner)
            openOver(getWindow(), partnerDetailedWindow, material.partner);
        else
            openOver(getWindow(), itemDetailedWindow, material.item);
    });
    row.get("nodePartner")->setVisible(material.partner != nullptr);
    row.get("nodeItem")->setVisible(material.item != nullptr);
    if (material.partner)
        showPartner(*row.get<Layout>("nodePartner"), *material.partner);
    else
        showItem(*row.get<Layout>("nodeItem"), *material.item);
    const std::uint32_t id = material.id();
    row.get("chosen")->setVisible(isChosen(id));
    tickRow(row, isChosen(id), [=, this] { toggle(id); });
}

// The kinds share no ids that count: what is ticked is of one kind.
bool LianHuaLuSelectWindow::isChosen(std::uint32_t id) const {
    return choice_.kind == now_->tab && std::ranges::count(choice_.ids, id) > 0;
}

void LianHuaLuSelectWindow::toggle(std::uint32_t id) {
    if (isChosen(id)) {
        std::erase(choice_.ids, id);
        return;
    }
    // A tick of another kind throws the earlier ones away: partners 3 and 8, then piece 40, leaves
    // 40 alone.
    if (choice_.kind != now_->tab) choice_ = {now_->tab, {}};
    // At the limit a further tick of the same kind is refused, also in rebirth, where the old one
    // must be unticked first.
    if (choice_.ids.size() < now_->most) return choice_.ids.push_back(id);
    constexpr const char* full[] = {GameString::lianHuaLuSelectWindow_SelectMax1,
                                    GameString::lianHuaLuSelectWindow_SelectMax2,
                                    GameString::lianHuaLuSelectWindow_SelectMax3};
    alert.show(format(full[now_->tab - 1], now_->most));
}

/*
 * Runs a window with three tabs, for strengthening, embedding and composing, beside the partners
 * and what the chosen one wears. Choosing a partner also chooses his first piece, and showData
 * then draws whatever the current tab needs. Two ids are kept for the piece: `itemID` for
 * strengthening, and `embedID` for embedding, which falls back to the first at each change of tab.
 * The state holds ids instead of pointers, so partner and piece are looked up afresh when needed.
 */
#include "client/furnace/baGuaLuWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/money.h"
#include "client/common/propChange.h"
#include "client/common/rewardSlot.h"
#include "client/furnace/baGuaLuData.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"

BaGuaLuWindow baGuaLuWindow;

void BaGuaLuWindow::pushWindow(Tab tab) {
    if (!open("baGuaLu")) return;
    const auto partners = baGuaLuData.getEquipPartnerAry();
    // If nobody wears anything, no partner is chosen at all.
    if (!partners.empty()) choosePartner(partners.front()->partnerID);
    onTap("btnClose2", [this] { popWindow(); });
    bindStrengthening();
    onTap("btnXiangQian", [this] { removeGems(); });
    onTap("btnHeCheng", [this] { compose(); });
    // Tabs are numbered from 1 and this list from 0, so its order has to follow the Tab values:
    // the third, composing, has index 2.
    showTabs(
        {{"tabBtnRongLian", "nodeRongLian"}, {"tabBtnXiangQian", "nodeXiangQian"}, {"tabBtnHeCheng", "nodeHeCheng"}},
        tab - 1u, [this](std::size_t chosen) {
            now_->tab = static_cast<Tab>(chosen + 1);
            // Embedding may have moved on to another piece; a change of tab brings it back to the
            // one for strengthening and drops the chosen gem.
            now_->embedID = now_->itemID;
            now_->gemItemID = now_->gemID = 0;
        });
    listen(RWPType::PropInfo, [this](const RefreshEvent& event) {
        // Composing changes no piece, so there is no picture for the gains to float over.
        if (now_->tab != HeCheng)
            propChange.addNotice(event.propType, event.propValue,
                                 get(now_->tab == RongLian ? "nodeRongLianAnim" : "img_XQ_equipment"));
    });
}

void BaGuaLuWindow::showData() {
    showPurse(get("playerTongQian1"), PlayerPoint::PT_GameToken);
    showPurse(get("playerYuanBao"), PlayerPoint::PT_YuanBao);
    // The marks sit on the tabs themselves, so they are drawn before composing returns early.
    showHints();
    get("nodeCommon")->setVisible(now_->tab != HeCheng);
    if (now_->tab == HeCheng) return showComposing();
    now_->tab == RongLian ? showStrengthening() : showEmbedding();
    showPartners();
    showEquipment();
}

void BaGuaLuWindow::showHints() {
    get("tabBtnXiangQian_tishi")->setVisible(baGuaLuData.anyGemFits());
    get("tabBtnHeCheng_tishi")->setVisible(std::ranges::any_of(baGuaLuData.getBaoShiAry(), composes));
}

// ---- Who wears what

// The first thing that he wears is chosen with him.
void BaGuaLuWindow::choosePartner(std::int64_t partnerID) {
    const auto partner = playerInfo.getPartner(partnerID);
    // Another tap on the same partner keeps the chosen piece and the materials.
    if (!partner || partnerID == now_->partnerID) return;
    now_->partnerID = partnerID;
    const auto& worn = partner->EquipmentBar.PlayerItemTable;
    // 0 stands for no piece.
    chooseItem(worn.empty() ? 0 : worn.begin()->second->ItemID);
}

void BaGuaLuWindow::chooseItem(std::uint32_t itemID) {
    // These two come before the early return on purpose: a tap on the same piece still clears the
    // materials, and `embedID` may differ from `itemID`. With 5 for strengthening and 8 for
    // embedding, a tap on 5 has to bring both to 5.
    now_->materials = {};
    now_->embedID = itemID;
    if (now_->itemID == itemID) return;
    now_->itemID = itemID;
    // Only for another piece: a new bar doesn't run on from the old one's experience, and notices
    // about the old one don't float over the new.
    now_->exp = RunningBar{0.5f};
    for (const char* const node : {"nodeRongLianAnim", "img_XQ_equipment"}) propChange.forget(get(node));
}

BaGuaLuWindow::Item BaGuaLuWindow::chosenItem() const {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    // The piece is searched among what the partner wears now, so callers must be ready for
    // nullptr.
    return partner ? partner->EquipmentBar.getPlayerItemByID(now_->itemID) : nullptr;
}

void BaGuaLuWindow::showPartners() {
    get<KXDataList>("partnersList_scrollview")
        ->showRows(baGuaLuData.getEquipPartnerAry(), [this](Layout& row, const std::shared_ptr<Partner>& partner) {
            // The tap keeps the id alone, and choosePartner checks that such a partner still
            // exists.
            showReward(row.get("imgHead"), {GetGameItemType::Partner, partner->MobileItemID, 1},
                       [this, id = partner->partnerID] { choosePartner(id); });
            row.get("imgHeadBg")->setVisible(partner->partnerID == now_->partnerID);
            row.get("imgZhan")->setVisible(formationData.partnerIsFormation(partner->partnerID));
        });
}

void BaGuaLuWindow::showEquipment() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    // If this id is of a piece that the partner doesn't wear, no slot is marked.
    const std::uint32_t chosen = now_->tab == RongLian ? now_->itemID : now_->embedID;
    // The slot number is both the position among worn items and the ending of the node names.
    for (int slot = EquipmentType::Weapon; slot <= EquipmentType::JingShu; ++slot) {
        const auto part = [=](const char* name) { return fmt::format("{}{}", name, slot); };
        const Item item = partner ? partner->EquipmentBar.getPlayerItemByPos(slot) : nullptr;
        get<MenuItem>(part("btnEquip"))->setEnabled(item != nullptr);
        get(part("imgSelect"))->setVisible(item && item->ItemID == chosen);
        if (!item) {
            // The nodes are reused for each partner, so an empty slot has to wipe what the one
            // before left there.
            showReward(get(part("imgEquip")), {}, nullptr);
            for (const char* const text : {"labEquipLv", "labEquipName", "labEquipAtt"}) setText(part(text), "");
            continue;
        }
        // Bound anew at each drawing, as the same slot holds another item for another partner.
        // Button and picture do the same.
        const auto choose = [this, id = item->ItemID] { chooseItem(id); };
        onTap(part("btnEquip"), choose);
        showReward(get(part("imgEquip")), {GetGameItemType::Item, item->ItemTemplateID, 1}, choose);
        setText(part("labEquipLv"), item->StrengthenLv ? fmt::format("+{}", item->StrengthenLv) : "");
        setText(part("labEquipName"), item->ItemTemplateInfo.itemName);
        get(part("labEquipName"))->setColor(getColorByQuality(item->ItemTemplateInfo.quality));
        setText(part("labEquipAtt"), firstAttribute(*item));
    }
}

// In the middle. A tap tells all about it, with what it has gained.
void BaGuaLuWindow::showPiece(Node* slot, const Item& item) {
    // The tap holds the item that was drawn, so it opens that one even if the choice has moved on.
    showReward(slot, {GetGameItemType::Item, item->ItemTemplateID, 1},
               [=, this] { openOver(getWindow(), itemDetailedWindow, item); });
}

// Nothing here uses this name: constructing the object is what ties the ring entry to this window,
// so it must stay.
static const WayIn wayIn({.ringEntry = SysytemID::BaGuaLu, .door = opens(baGuaLuWindow)});

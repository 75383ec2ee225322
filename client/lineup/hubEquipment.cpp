// What the hub's chosen partner wears.
#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/selectItemWindow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clock.h"

namespace {

// The same number is the position in the EquipmentBar and the subType of the pieces that fit
// there, so the loops below run from 1 and not from 0.
constexpr int slots = 6;  // by EquipmentType

// Both are tested, because a subType only tells the slot once the item is known to be equipment.
bool isEquipment(const GameContainer::Item& item, int kind) {
    return item->ItemTemplateInfo.type == ItemType::Equipment && item->ItemTemplateInfo.subType == kind;
}

// Counts the feeding pieces too, which bestOf leaves out. A slot can therefore offer a choice
// although equipAll finds nothing for it.
bool bagHolds(int kind) {
    return std::ranges::any_of(playerInfo.getBag().PlayerItemTable,
                               [=](const auto& place) { return isEquipment(place.second, kind); });
}

// Grade, then template, then strengthening.
auto worthOf(const GameContainer::Item& item) {
    // Tuples compare from the left: (3, 10, 0) beats (2, 99, 50). Strengthening decides only
    // between two pieces of the same grade and template.
    return std::tuple(item->ItemTemplateInfo.pinji, item->ItemTemplateID, item->StrengthenLv);
}

// The best of the bag. Treasures and scriptures that are only there to be fed are left out.
GameContainer::Item bestOf(int kind) {
    constexpr std::uint16_t food[] = {71, 78, 103, 104, 111, 112, 454, 455};
    // Stays null when nothing in the bag fits, which equipAll tests. The first fitting piece is
    // taken as it is, and later ones have to be strictly better, so among equals the first one met
    // stays.
    GameContainer::Item best;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (isEquipment(item, kind) && !std::ranges::count(food, item->ItemTemplateID) &&
            (!best || worthOf(item) > worthOf(best)))
            best = item;
    return best;
}

}  // namespace

// A null partner stands for nobody: each slot is then drawn bare and without the hint that the bag
// holds something.
void JuXianTaiWindow::showEquipment(const Partner* partner) {
    for (int slot = 1; slot <= slots; ++slot) {
        const auto name = [slot](const char* node) { return fmt::format("{}{}", node, slot); };
        const auto worn = partner ? partner->EquipmentBar.getPlayerItemByPos(slot) : nullptr;
        // The handler keeps only the slot. The bare partner pointer might not outlive this call,
        // so tapEquipment asks for the selected partner again.
        showReward(get(name("imgGrid")), worn ? Reward{GetGameItemType::Item, worn->ItemTemplateID, 1} : Reward{},
                   [this, slot] { tapEquipment(slot); });
        get(name("imgKind"))->setVisible(!worn);
        get(name("starBg"))->setVisible(worn && worn->StrengthenLv > 0);
        // Emptied for a bare slot, or the level of the piece shown before would remain.
        setText(name("labLv"), worn ? fmt::format("+{}", worn->StrengthenLv) : "");
        get(name("imgEquip"))->setVisible(partner && !worn && bagHolds(slot));
    }
}

// Opens the choice for putting on as well as for changing. On a bare slot with nothing fitting in
// the bag, the tap does nothing.
void JuXianTaiWindow::tapEquipment(int slot) {
    const auto partner = getSelectedPartner();
    if (partner && (partner->EquipmentBar.getPlayerItemByPos(slot) || bagHolds(slot))) chooseEquipment(slot);
}

void JuXianTaiWindow::chooseEquipment(int slot) {
    selectItemWindow.setEndFun([this](std::optional<std::uint32_t> itemID) {
        if (itemID) equip(*itemID);
    });
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Equipment, slot);
}

void JuXianTaiWindow::equip(std::uint32_t itemID) {
    // Partner and item are looked up only now, after the choice has come back, and either may be
    // gone by then.
    const auto partner = getSelectedPartner();
    const auto item = playerInfo.getBag().getPlayerItemByID(itemID);
    if (!partner || !item) return;
    const auto partnerID = static_cast<std::uint32_t>(partner->partnerID);
    // Taken from the item itself and not from the tapped slot, so a piece goes where its subType
    // belongs.
    const std::uint8_t slot = item->ItemTemplateInfo.subType;
    if (partner->EquipmentBar.getPlayerItemByPos(slot)) {
        // What he wears has to come off first and needs an empty place in the bag. When there is
        // none, nothing is sent and he keeps the old piece.
        const auto free = playerInfo.getBag().getFirstEmptyPos();
        if (!free) return alert.show(GameString::errorTip_bagIsFull);
        itemData.sendUnEquiped(partnerID, slot, static_cast<std::uint8_t>(*free));
    }
    // The old piece went to an empty place, so it cannot have taken the one where the new piece
    // lies, and Pos still names that.
    itemData.sendEquiped(static_cast<std::uint8_t>(item->Pos), partnerID, slot);
}

// The best of everything that beats what he wears.
void JuXianTaiWindow::equipAll() {
    constexpr double pause = 3;
    const double now = clock::seconds();
    if (now - lastEquipAll_ <= pause) return alert.show("不要点击太快");
    // Noted before the partner and the pieces are looked at, so a tap that finds nothing also
    // starts the pause. A tap exactly 3 seconds later is still refused.
    lastEquipAll_ = now;
    const auto partner = getSelectedPartner();
    if (!partner) return;
    std::vector<packet::YiJianZhuangBei::Piece> pieces;
    for (int slot = 1; slot <= slots; ++slot) {
        const auto best = bestOf(slot), worn = partner->EquipmentBar.getPlayerItemByPos(slot);
        // An equal piece is not exchanged. Each slot adds one piece at most, and since a piece
        // fits only one slot, none is listed twice.
        if (best && (!worn || worthOf(best) > worthOf(worn)))
            pieces.push_back({static_cast<std::uint32_t>(best->Pos), static_cast<std::uint32_t>(slot)});
    }
    if (pieces.empty()) return alert.show(GameString::JuXianTai_NoYiJianZhuangB);
    itemData.sendYiJianZhuangBei(static_cast<std::uint32_t>(partner->partnerID), pieces);
}

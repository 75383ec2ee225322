/*
 * Shows the bag's pieces of one kind and passes the bag position of the chosen one to pick. A
 * caller that has already taken some calls setAlreadySelectData before pushWindow, which moves
 * those counts into the state of this opening. showData subtracts them, and choose puts the piece
 * on first if there is a partner.
 */
#include "client/lineup/selectEquipmentWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/rewardSlot.h"
#include "client/forge/feeding.h"
#include "client/lineup/wear.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"

SelectEquipmentWindow selectEquipmentWindow;

void SelectEquipmentWindow::pushWindow(int kind, std::uint32_t partnerID) {
    // The counts leave taken_ only after the window has opened, and the exchange empties it, so
    // they don't carry over to a later opening.
    if (!open("selectEquipment")) return;
    *now_ = {kind, partnerID, std::exchange(taken_, {})};
    constexpr std::pair<const char*, int> titles[] = {{"imgTitle_wuq", EquipmentType::Weapon},
                                                      {"imgTitle_fangju", EquipmentType::Chest},
                                                      {"imgTitle_shoushi", EquipmentType::Necklace},
                                                      {"imgTitle_fabao", EquipmentType::FaBao},
                                                      {"imgTitle_baoshi", 0}};
    // Shows the one title that matches; a kind that isn't in the table leaves them all hidden.
    for (const auto& [title, titled] : titles) get(title)->setVisible(titled == kind);
}

void SelectEquipmentWindow::showData() {
    struct Piece {
        std::shared_ptr<PlayerItem> item;
        int left;
    };
    std::vector<Piece> pieces;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        const auto taken = now_->taken.find(pos);
        // Of a stack of 3 with 1 taken, 2 are left to show; with all 3 taken the stack drops out
        // of the list.
        const int left = item->Count - (taken == now_->taken.end() ? 0 : taken->second);
        if (info.type == ItemType::Equipment && info.subType == now_->kind && left > 0) pieces.push_back({item, left});
    }
    // The best first; the rest stay in the bag's order.
    std::ranges::stable_sort(pieces, std::greater{}, [](const Piece& piece) {
        // Quality comes before pinji: a piece with 4 and 1 stands above one with 3 and 9.
        return std::tuple(piece.item->ItemTemplateInfo.quality, piece.item->ItemTemplateInfo.pinji);
    });
    get<KXDataList>("scrollEquipment")->showRows(pieces, [this](Layout& cell, const Piece& piece) {
        const PlayerItem& item = *piece.item;
        showReward(cell.get("item"),
                   {GetGameItemType::Item, item.ItemTemplateID, static_cast<std::uint32_t>(piece.left)}, nullptr);
        onTap(cell.get<MenuItem>("btnSelect"), [this, pos = item.Pos] { choose(pos); });
        cell.setText("labLv", item.StrengthenLv ? fmt::format("+{}", item.StrengthenLv) : "");
        cell.get("imgYiXiangQian")->setVisible(!item.BaoShiTemplateIDAry.empty());
        const std::string attribute = firstAttribute(item);
        const std::uint32_t exp = materialExp(item);
        // The line break is put in only between two texts; without experience the attribute stands
        // alone.
        cell.setText("labProp",
                     exp ? fmt::format("{}{}经验 +{}", attribute, attribute.empty() ? "" : "\n", exp) : attribute);
    });
}

// Partner and piece are looked up at the tap, not when the list was built. If wear refuses for
// want of room, the window stays as it is and nothing is picked, so the player can choose again.
// Without a partner the position is simply passed on.
void SelectEquipmentWindow::choose(int bagPos) {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    const auto item = playerInfo.getBag().getPlayerItemByPos(bagPos);
    if (partner && item && !wear(*partner, *item)) return;
    pick(bagPos);
}

/*
 * Sends the requests about worn equipment, strengthening and gems, and applies the server's
 * answers to the bag, the partners' bars and the items in them. The static Receives objects tie
 * each handler to itemData. Where a request starts smallLoading, the handler of its answer ends it
 * before anything else. Callbacks wait in player_ from the request to the answer. Except for a gem
 * being set, which shows at once, items change only when an answer arrives.
 */
#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "model/itemRules.h"

namespace {

// nullptr if the player has no such partner. The pointer leads into the partner, whom the caller
// doesn't hold, so use it at once and don't keep it.
GameContainer* barOf(std::uint32_t partnerID) {
    const auto partner = playerInfo.getPartner(partnerID);
    return partner ? &partner->EquipmentBar : nullptr;
}

// An item of the bag is worn; what was worn before takes its place there, unless `returned` is 0. A new item id means
// that one piece came off a stack, which stays.
void equip(const std::shared_ptr<Partner>& partner, int bagPos, bool returned, int slot, std::uint32_t itemID) {
    // Changes nothing if the bag place is empty. Example: item 70 lies there. An answer with id 70
    // moves it to the slot; one with id 91 puts a new item 91 of the same template there and
    // leaves 70 in the bag, its count untouched here.
    GameContainer& bag = playerInfo.getBag();
    GameContainer& bar = partner->EquipmentBar;
    auto worn = bag.getPlayerItemByPos(bagPos);
    if (!worn) return;
    // Fetched before the slot is emptied; the pointer keeps the old piece alive until it lies in
    // the bag.
    const auto replaced = bar.getPlayerItemByPos(slot);
    bar.removeItem(slot);
    if (itemID == worn->ItemID)
        bag.removeItem(bagPos);
    else
        worn = std::make_shared<PlayerItem>(itemID, worn->ItemTemplateID);
    // The place is free by now, as the worn piece was taken out above. If `returned` is 0 the old
    // piece is dropped.
    if (replaced && returned) bag.putItem(replaced, bagPos);
    bar.putItem(worn, slot, partner);
    // Comes last, so that whoever listens finds both the bag and the bar in their new state.
    refreshWindowProtocol.dispatchEvent(
        {.name = RWPType::PlayerItem, .bagPos = bagPos, .itemTemplateID = worn->ItemTemplateID});
}

// A missing partner and an empty place both give nullptr, so the handlers need one check only.
GameContainer::Item pieceAt(std::uint32_t partnerID, int pos) {
    const GameContainer* const place = partnerID ? barOf(partnerID) : &playerInfo.getBag();
    return place ? place->getPlayerItemByPos(pos) : nullptr;
}

}  // namespace

// ---- Requests

void ItemDataModule::sendEquiped(std::uint8_t bagPos, std::uint32_t partnerID, std::uint8_t slot) {
    clientNet.send(packet::Equip{bagPos, partnerID, slot});
    smallLoading.startLoading();  // the next piece may lie elsewhere then, and the tutorial points at this one
}
// Slot before bag position, the other way round than in sendEquiped; both are bytes, so the
// compiler won't notice a swap.
void ItemDataModule::sendUnEquiped(std::uint32_t partnerID, std::uint8_t slot, std::uint8_t bagPos) {
    clientNet.send(packet::UnEquip{partnerID, slot, bagPos});
    smallLoading.startLoading();
}
void ItemDataModule::sendYiJianZhuangBei(std::uint32_t partnerID,
                                         const std::vector<packet::YiJianZhuangBei::Piece>& pieces) {
    clientNet.send(packet::YiJianZhuangBei{partnerID, {pieces.begin(), pieces.end()}});
    smallLoading.startLoading();
}
void ItemDataModule::sendMoveEquipment(std::uint32_t partnerID, std::uint8_t from, std::uint8_t to) {
    // A piece dropped where it lay sends nothing. No loading starts here, and receiveMoveEquipment
    // ends none.
    if (from != to) clientNet.send(packet::MoveEquipment{partnerID, from, to});
}
void ItemDataModule::sendStrengthenItem(const PlayerItem& item, packet::StrengthenItem::Mode mode,
                                        Strengthened answered) {
    // Stored before sending, so that it is in place when the answer comes. sendStrengthenFaBao
    // uses the same member, and strengthened() calls it for both. It is set even when no callback
    // was given.
    player_->strengthened = std::move(answered);
    // Pos counts in the bag or in the wearer's bar; only together with wearerOf does it name the
    // item.
    clientNet.send(packet::StrengthenItem{wearerOf(item), static_cast<std::uint8_t>(item.Pos), mode});
    smallLoading.startLoading();
}
void ItemDataModule::sendStrengthenFaBao(const PlayerItem& item, const std::vector<std::uint8_t>& materials,
                                         Strengthened answered) {
    player_->strengthened = std::move(answered);
    clientNet.send(packet::StrengthenFaBao{
        wearerOf(item), static_cast<std::uint8_t>(item.Pos), {materials.begin(), materials.end()}});
    smallLoading.startLoading();
}
void ItemDataModule::sendBaoShiXiangQian(PlayerItem& item, std::uint16_t gemID) {
    clientNet.send(packet::BaoShiXiangQian{wearerOf(item), static_cast<std::uint8_t>(item.Pos), gemID});
    // The caller's item is changed without waiting, so it must be the player's own item and not a
    // copy.
    item.BaoShiTemplateIDAry.push_back(gemID);
}
void ItemDataModule::sendBaoShiChaiChu(const PlayerItem& item, std::uint16_t gemID) {
    clientNet.send(packet::BaoShiChaiChu{wearerOf(item), static_cast<std::uint8_t>(item.Pos), gemID});
    smallLoading.startLoading();
}
void ItemDataModule::sendBaoShiHeCheng(std::uint16_t gemID, std::uint8_t count, bool isProtected,
                                       std::function<void()> answered) {
    player_->gemsComposed = std::move(answered);
    clientNet.send(packet::BaoShiHeCheng{gemID, count, isProtected});
    smallLoading.startLoading();
}
void ItemDataModule::sendBaoShiZhuanHuan(std::uint16_t first, std::uint16_t second, std::uint8_t third) {
    clientNet.send(packet::BaoShiZhuanHuan{first, second, third});
}
void ItemDataModule::sendEquipmentComposite(std::uint16_t equipmentID, std::uint32_t partnerID) {
    // The packet takes the partner first, the reverse of the parameters.
    clientNet.send(packet::CompositeEquipment{partnerID, equipmentID});
    smallLoading.startLoading();
}

// ---- Put on and off

const Receives<&ItemDataModule::receiveEquiped> receivesEquiped{itemData};
void ItemDataModule::receiveEquiped(const packet::Equiped& answer) {
    smallLoading.endLoading();
    // If the partner is gone by now the answer is dropped, but the loading has ended.
    if (const auto partner = playerInfo.getPartner(answer.partnerID))
        equip(partner, answer.bagPos, answer.returned != 0, answer.slot, answer.itemID);
}

const Receives<&ItemDataModule::receiveUnEquiped> receivesUnEquiped{itemData};
void ItemDataModule::receiveUnEquiped(const packet::UnEquiped& answer) {
    // Stands before the early return; otherwise an answer about a piece that is no longer there
    // would leave the loading on.
    smallLoading.endLoading();
    GameContainer* const bar = barOf(answer.partnerID);
    const auto item = bar ? bar->getPlayerItemByPos(answer.slot) : nullptr;
    if (!item) return;
    // Out of the bar before it goes into the bag, so that it never lies in both. If `returned` is
    // 0 it goes nowhere and is gone.
    bar->removeItem(answer.slot);
    if (answer.returned) playerInfo.getBag().putItem(item, answer.bagPos);
}

const Receives<&ItemDataModule::receiveYiJianZhuangBei> receivesYiJianZhuangBei{itemData};
void ItemDataModule::receiveYiJianZhuangBei(const packet::YiJianZhuangBeiDone& answer) {
    smallLoading.endLoading();
    // An answer without pieces means that nothing was put on, which the player is told; the loop
    // below then does nothing.
    if (answer.pieces.empty()) alert.show(GameString::JuXianTai_NoYiJianZhuangB);
    if (const auto partner = playerInfo.getPartner(answer.partnerID))
        for (const auto& piece : answer.pieces)
            equip(partner, static_cast<int>(piece.bagPos), piece.returned != 0, static_cast<int>(piece.slot),
                  piece.itemID);
}

const Receives<&ItemDataModule::receiveMoveEquipment> receivesMoveEquipment{itemData};
void ItemDataModule::receiveMoveEquipment(const packet::MoveEquipment& move) {
    if (GameContainer* const bar = barOf(move.partnerID)) bar->moveItem(move.from, move.to);
}

const Receives<&ItemDataModule::receiveRemoveEquipmentFromBar> receivesRemoveEquipment{itemData};
void ItemDataModule::receiveRemoveEquipmentFromBar(const packet::RemoveEquipmentFromBar& removed) {
    if (GameContainer* const bar = barOf(removed.partnerID)) bar->removeItem(removed.slot);
}

// ---- Strengthening and gems

void ItemDataModule::strengthened(PlayerItem& item, int level, std::uint32_t exp, int steps) {
    // The common end of both strengthening answers. The item is changed first, then windows are
    // told, and the callback runs last, so that it finds the new level.
    item.StrengthenLv = level;
    item.StrengthenExp = exp;
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerItem, .itemTemplateID = item.ItemTemplateID});
    player_->strengthened(item.ItemID, steps);
}

const Receives<&ItemDataModule::receiveStrengthenItem> receivesStrengthenItem{itemData};
void ItemDataModule::receiveStrengthenItem(const packet::ItemStrengthened& answer) {
    smallLoading.endLoading();
    const auto item = pieceAt(answer.partnerID, answer.pos);
    if (!item) return;
    // The field `steps` has two meanings. For a treasure it is the new exp, and one step is shown;
    // for other pieces it is the number of steps, and the exp stays. With 250, a treasure gets exp
    // 250; with 3, another piece shows 3 steps.
    const bool scripture = isTreasure(item->ItemTemplateInfo);
    strengthened(*item, answer.strengthenLv, scripture ? answer.steps : item->StrengthenExp,
                 scripture ? 1 : static_cast<int>(answer.steps));
}

const Receives<&ItemDataModule::receiveStrengthenFaBao> receivesStrengthenFaBao{itemData};
void ItemDataModule::receiveStrengthenFaBao(const packet::FaBaoStrengthened& answer) {
    smallLoading.endLoading();
    // This packet brings the exp in a field of its own, so nothing has to be told apart; it is
    // shown as one step.
    if (const auto item = pieceAt(answer.partnerID, answer.pos))
        strengthened(*item, answer.strengthenLv, answer.strengthenExp, 1);
}

const Receives<&ItemDataModule::receiveBaoShiChaiChu> receivesBaoShiChaiChu{itemData};
void ItemDataModule::receiveBaoShiChaiChu(const packet::BaoShiChaiChu& answer) {
    smallLoading.endLoading();
    const auto item = pieceAt(answer.partnerID, answer.pos);
    if (!item) return;
    auto& gems = item->BaoShiTemplateIDAry;
    const auto gem = std::ranges::find(gems, answer.gemID);
    // Takes out one gem only: from 5, 5, 7 the answer for 5 leaves 5, 7. A gem that isn't there
    // changes nothing.
    if (gem != gems.end()) gems.erase(gem);
}

const Receives<&ItemDataModule::receiveBaoShiHeCheng> receivesBaoShiHeCheng{itemData};
void ItemDataModule::receiveBaoShiHeCheng(const packet::BaoShiHeChengDone& answer) {
    smallLoading.endLoading();
    if (answer.result == 0) alert.show(GameString::itemData_HeCheng);
    // Runs after a failure too, so that the caller can go on either way.
    player_->gemsComposed();
}

std::uint32_t ItemDataModule::getStrengthConsumptionCost(std::uint8_t subType, int level, int quality) const {
    return strengthenCost(subType, level, quality);
}

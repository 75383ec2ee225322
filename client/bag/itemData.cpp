/*
 * Sends the player's requests about items and applies the server's messages to the bag and to the
 * partners' equipment bars. Sending changes no item; that happens when a message arrives, and
 * changes to single bag items are then passed on through announce(). Where a request starts
 * smallLoading, an answer has to end it. For a chest or a lot the caller's callback waits in
 * player_. For a chest the amounts held before are kept as well, so that its gains can still be
 * worked out from a full bag list.
 */
#include "client/bag/itemData.h"

#include <algorithm>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/getItemNotice.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/format.h"

ItemDataModule itemData;

namespace {

// A template of 0 means that none is named, as after a move, which tells only positions.
void announce(int bagPos, std::uint32_t templateID = 0) {
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerItem, .bagPos = bagPos, .itemTemplateID = templateID});
}

// Gives how much the player has of one thing, measured by its type: partners are counted one by
// one, the rest are read as amounts. Items count in the bag only, not those on partners. The
// number in the argument is ignored. A chest's gains are the difference of two such counts, so
// both must come from here.
std::uint32_t held(const packet::Reward& thing) {
    switch (thing.type) {
        case GetGameItemType::Partner:
            return static_cast<std::uint32_t>(
                std::ranges::count(playerInfo.getSortPartnerAry(), thing.itemID, &Partner::MobileItemID));
        case GetGameItemType::PartnerShred:
            return static_cast<std::uint32_t>(playerInfo.getPartnerShredCountById(thing.itemID));
        case GetGameItemType::Point:
            return playerInfo.getPlayerPointByPointType(thing.itemID);
        default:
            return static_cast<std::uint32_t>(playerInfo.getBag().getPlayerItemNumByItemTemplateID(thing.itemID));
    }
}

// Gems are not set here; the full bag list adds them afterwards.
GameContainer::Item makeItem(const packet::Item& row, const std::shared_ptr<Partner>& partner = nullptr) {
    return std::make_shared<PlayerItem>(row.itemID, row.templateID, row.pos, row.count, row.strengthenLv,
                                        row.strengthenExp, partner);
}

}  // namespace

// Looks in the bag first, then in each partner's equipment bar, and gives null if the item is in
// neither.
std::shared_ptr<PlayerItem> ItemDataModule::findItem(std::uint32_t itemID) const {
    if (const auto item = playerInfo.getBag().getPlayerItemByID(itemID)) return item;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (const auto item = partner->EquipmentBar.getPlayerItemByID(itemID)) return item;
    return nullptr;
}

// 0 stands for no wearer, also when the partner object no longer exists.
std::uint32_t ItemDataModule::wearerOf(const PlayerItem& item) const {
    const auto wearer = item.Partner.lock();
    return wearer ? static_cast<std::uint32_t>(wearer->partnerID) : 0;
}

// If the template names a key, each unit used needs one of those: 10 in the stack and 3 keys give
// 3, and no keys give 0. Without a key the whole stack can be used.
int ItemDataModule::mostUsable(const PlayerItem& stack) const {
    const std::uint16_t key = stack.ItemTemplateInfo.hechengwu;
    return key ? std::min(stack.Count, playerInfo.getBag().getPlayerItemNumByItemTemplateID(key)) : stack.Count;
}

// ---- Requests

void ItemDataModule::sendRemoveItem(std::uint8_t pos) { clientNet.send(packet::RemoveItem{0, pos}); }
void ItemDataModule::sendSortItem() { clientNet.send(packet::SortItem{}); }
void ItemDataModule::sendMoveItem(std::uint8_t from, std::uint8_t to) {
    if (from != to) clientNet.send(packet::MoveItem{from, to});
}
void ItemDataModule::sendBuyItem(std::uint16_t goodsID, std::uint8_t count) {
    clientNet.send(packet::BuyItem{goodsID, count});
    smallLoading.startLoading();
}
void ItemDataModule::sendSellItem(const std::vector<std::uint8_t>& positions) {
    // An empty choice ends here, before loading starts for a request that is never sent.
    if (positions.empty()) return;
    clientNet.send(packet::SellItem{{positions.begin(), positions.end()}});
    smallLoading.startLoading();
}
void ItemDataModule::sendUseItem(std::uint8_t pos, std::uint8_t count) {
    clientNet.send(packet::UseItem{pos, count});
    smallLoading.startLoading();
}
// Notes what the player holds of everything this chest can give before the request goes out,
// because afterwards the gains could already be included. If the position is empty or the contents
// are unknown, the list stays empty and only the answer can report gains. A second call replaces
// both the callback and the list of the first.
void ItemDataModule::sendOpenChest(std::uint8_t pos, std::uint8_t count, std::function<void(Gains)> answered) {
    player_->chestOpened = std::move(answered);
    player_->heldBefore.clear();
    const auto chest = playerInfo.getBag().getPlayerItemByPos(pos);
    if (const auto* const things = chest ? itemTemplateData.getChestItemAry(chest->ItemTemplateID) : nullptr)
        for (const Chest::Item& thing : *things)
            player_->heldBefore.push_back({thing.itemType, thing.itemID, held({thing.itemType, thing.itemID})});
    clientNet.send(packet::OpenChest{pos, count});
    smallLoading.startLoading();
}
void ItemDataModule::sendUseExpCard(std::uint8_t pos, std::uint32_t second) {
    clientNet.send(packet::UseExpCard{pos, second});
}
void ItemDataModule::sendItemShredComposite(std::uint8_t pos) {
    clientNet.send(packet::CompositeShred{pos});
    smallLoading.startLoading();
}
void ItemDataModule::sendExchangeItemUseLingQi(std::function<void(packet::Reward)> answered) {
    // Only the latest caller hears of the lot, since a new request replaces the callback of the
    // one before.
    player_->lotDrawn = std::move(answered);
    clientNet.send(packet::DrawLottery{});
}
void ItemDataModule::sendYiGuanExchange(std::uint16_t exchangeID, std::uint8_t tab) {
    clientNet.send(packet::YiGuanExchange{tab, exchangeID});
    smallLoading.startLoading();
}

// ---- Changes of the bag. An answer that names an empty position changes nothing.

const Receives<&ItemDataModule::receivePlayerBagItemList> receivesBagItemList{itemData};
void ItemDataModule::receivePlayerBagItemList(const packet::PlayerBagItemList& list) {
    // The old items must go first: addItem() leaves a taken position alone, so they would
    // otherwise stay in place of the new ones. This also drops any grouped counts. The chest is
    // dealt with only after the loop, because it counts what the finished bag holds.
    playerInfo.getBag().clean();
    for (const auto& row : list.items) {
        const auto item = makeItem(row.item);
        item->BaoShiTemplateIDAry = row.gems;
        playerInfo.getBag().addItem(item);
    }
    tellUnheardChest();
}

// The answer may have got lost with the link. Then the whole bag comes, after points and partners, and what the player
// has more of now has lain in the chest.
void ItemDataModule::tellUnheardChest() {
    Gains gains;
    // The list is emptied as it is taken, so a further bag list does not report the same gains
    // again. With 40 held before and 65 now the gain is 25. What is equal or less is skipped,
    // which also keeps the unsigned subtraction from wrapping.
    for (const packet::Reward& before : std::exchange(player_->heldBefore, {}))
        if (const std::uint32_t now = held(before); now > before.number)
            gains.push_back({before.type, before.itemID, now - before.number});
    // With no chest outstanding the list was empty, so an ordinary bag list does not call the
    // callback.
    if (!gains.empty()) player_->chestOpened(gains);
}

const Receives<&ItemDataModule::receiveAddItemToBag> receivesAddItem{itemData};
void ItemDataModule::receiveAddItemToBag(const packet::AddItemToBag& added) {
    // A partner ID other than 0 sends the item to that partner's equipment bar, with the partner
    // as its owner. If the partner is not known the item is dropped. Neither case is announced or
    // noticed.
    if (added.partnerID) {
        const auto partner = playerInfo.getPartner(added.partnerID);
        if (partner) partner->EquipmentBar.addItem(makeItem(added.item, partner));
        return;
    }
    playerInfo.getBag().addItem(makeItem(added.item));
    // Announced only once the item is in the bag, so that whoever listens can find it there.
    announce(added.item.pos, added.item.templateID);
    if (added.notify == 1) getItemNotice.addNotice({GetGameItemType::Item, added.item.templateID, added.item.count});
}

const Receives<&ItemDataModule::receiveRemoveItem> receivesRemoveItem{itemData};
void ItemDataModule::receiveRemoveItem(const packet::RemoveItem& removed) {
    if (removed.partnerID) {
        if (const auto partner = playerInfo.getPartner(removed.partnerID))
            partner->EquipmentBar.removeItem(removed.pos);
        // The position in this message belongs to the equipment bar, so it must not be announced
        // as one of the bag. 0 is none of the bag's positions, which start at 1.
        return announce(0);
    }
    // The pointer is taken before the removal, since the template is still needed for the
    // announcement.
    const auto item = playerInfo.getBag().getPlayerItemByPos(removed.pos);
    if (!item) return;
    playerInfo.getBag().removeItem(removed.pos);
    announce(removed.pos, item->ItemTemplateID);
}

const Receives<&ItemDataModule::receiveUpdateItemCountInfo> receivesItemCount{itemData};
void ItemDataModule::receiveUpdateItemCountInfo(const packet::UpdateItemCount& update) {
    const auto item = playerInfo.getBag().getPlayerItemByPos(update.pos);
    if (!item) return;
    // The new count is stored and the old one comes back in the same step. From 5 to 8 gives 3
    // more, which can bring a notice; from 8 to 5 gives -3 and no notice. The change is announced
    // either way.
    const int more = update.count - std::exchange(item->Count, update.count);
    announce(update.pos, item->ItemTemplateID);
    if (update.notify == 1 && more > 0)
        getItemNotice.addNotice({GetGameItemType::Item, item->ItemTemplateID, static_cast<std::uint32_t>(more)});
}

const Receives<&ItemDataModule::receiveMoveItem> receivesMoveItem{itemData};
void ItemDataModule::receiveMoveItem(const packet::MoveItem& move) {
    // The bag changes here and not in sendMoveItem(), so a move shows once the server has sent it.
    // Both positions are announced because two items may have changed places.
    playerInfo.getBag().moveItem(move.from, move.to);
    announce(move.from);
    announce(move.to);
}

// ---- Answers that tell the player something

const Receives<&ItemDataModule::receiveSellItem> receivesSellItem{itemData};
// Ends the loading that sendSellItem() started; the sold items are not taken from the bag here.
void ItemDataModule::receiveSellItem(const packet::ItemsSold&) { smallLoading.endLoading(); }

const Receives<&ItemDataModule::receiveUseItem> receivesUseItem{itemData};
void ItemDataModule::receiveUseItem(const packet::ItemUsed&) { smallLoading.endLoading(); }

const Receives<&ItemDataModule::receiveShredComposite> receivesShredComposite{itemData};
void ItemDataModule::receiveShredComposite(const packet::ShredComposited&) { smallLoading.endLoading(); }

const Receives<&ItemDataModule::receiveYiGuanExchange> receivesYiGuanExchange{itemData};
void ItemDataModule::receiveYiGuanExchange(const packet::YiGuanExchange&) { smallLoading.endLoading(); }

const Receives<&ItemDataModule::receiveLotteryDrawn> receivesLot{itemData};
void ItemDataModule::receiveLotteryDrawn(const packet::LotteryDrawn& lot) {
    // Any type other than a partner is passed on as an item.
    const bool isPartner = lot.type == GetGameItemType::Partner;
    player_->lotDrawn({isPartner ? GetGameItemType::Partner : GetGameItemType::Item, lot.itemID});
}

const Receives<&ItemDataModule::receiveUseExpCard> receivesUseExpCard{itemData};
void ItemDataModule::receiveUseExpCard(const packet::ExpCardUsed& used) {
    // A template that is not known gives no message, as there would be no amount to name.
    if (const ItemTemplate* card = itemTemplateData.getItemTemplate(used.templateID))
        alert.show(format(GameString::itemData_useExpCard, card->getPointCount));
}

const Receives<&ItemDataModule::receiveOpenChest> receivesOpenChest{itemData};
void ItemDataModule::receiveOpenChest(const packet::ChestOpened& opened) {
    smallLoading.endLoading();
    // Whatever the result, the answer has come, so the amounts noted before are dropped. Otherwise
    // the next full bag list would report the same gains a second time through tellUnheardChest().
    player_->heldBefore.clear();
    switch (opened.result) {
        // Only success calls the callback, with the gains as the server lists them. The other
        // results show an alert, and the caller hears nothing.
        case packet::OpenChestResult::OC_Success:
            player_->chestOpened({opened.gains.value.begin(), opened.gains.value.end()});
            break;
        case packet::OpenChestResult::OC_BagFull:
            alert.show(GameString::itemData_openChest2);
            break;
        case packet::OpenChestResult::OC_PartnerFull:
            alert.show(GameString::itemData_openChest3);
            break;
        case packet::OpenChestResult::OC_NoKey:
            alert.show(GameString::itemData_openChest4);
            break;
    }
}

const Receives<&ItemDataModule::receiveBagNoEnough> receivesBagNoEnough{itemData};
// Unlike OC_BagFull, this answer carries a number, which goes into the text of the alert.
void ItemDataModule::receiveBagNoEnough(const packet::BagNoEnough& answer) {
    smallLoading.endLoading();  // this is the answer to what he asked for
    alert.show(format(GameString::errorTip_bagNoEnough, answer.needed));
}

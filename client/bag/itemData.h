#pragma once
#include <memory>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/item.h"
#include "model/packets/itemEquipment.h"
#include "model/tables/itemTables.h"

struct PlayerItem;

// What happens to the player's items. Requests check nothing: the screens that send them do. Positions are those of the
// bag. Equipment is addressed by partner and slot (EquipmentType); partner 0 stands for the bag.
struct ItemDataModule {
    // In the bag or worn; nullptr if he has it no more.
    std::shared_ptr<PlayerItem> findItem(std::uint32_t itemID) const;
    // Who wears it, as packets say it: 0 for the bag.
    std::uint32_t wearerOf(const PlayerItem& item) const;
    // How many of a stack can be used or opened now: a chest may take a key each.
    int mostUsable(const PlayerItem& stack) const;

    // --- the bag
    void sendRemoveItem(std::uint8_t pos);
    void sendSortItem();
    void sendMoveItem(std::uint8_t from, std::uint8_t to);
    void sendBuyItem(std::uint16_t goodsID, std::uint8_t count);
    void sendSellItem(const std::vector<std::uint8_t>& positions);
    void sendUseItem(std::uint8_t pos, std::uint8_t count = 1);
    // `answered` runs with what lay in it.
    using Gains = std::vector<packet::Reward>;
    void sendOpenChest(std::uint8_t pos, std::uint8_t count = 1, std::function<void(Gains)> answered = nullptr);
    void sendUseExpCard(std::uint8_t pos, std::uint32_t second);
    void sendItemShredComposite(std::uint8_t pos);
    void sendExchangeItemUseLingQi(std::function<void(packet::Reward)> answered);  // told what the lot brings
    void sendYiGuanExchange(std::uint16_t exchangeID, std::uint8_t tab);

    void receivePlayerBagItemList(const packet::PlayerBagItemList& list);
    void receiveAddItemToBag(const packet::AddItemToBag& added);
    void receiveRemoveItem(const packet::RemoveItem& removed);
    void receiveUpdateItemCountInfo(const packet::UpdateItemCount& update);
    void receiveMoveItem(const packet::MoveItem& move);
    void receiveUseExpCard(const packet::ExpCardUsed& used);
    // What these change comes as packets of its own.
    void receiveSellItem(const packet::ItemsSold&);
    void receiveUseItem(const packet::ItemUsed&);
    void receiveShredComposite(const packet::ShredComposited&);
    void receiveYiGuanExchange(const packet::YiGuanExchange&);
    void receiveLotteryDrawn(const packet::LotteryDrawn& lot);
    void receiveOpenChest(const packet::ChestOpened& opened);
    void receiveBagNoEnough(const packet::BagNoEnough& answer);

    // --- equipment (itemEquipment.cpp)
    void sendEquiped(std::uint8_t bagPos, std::uint32_t partnerID, std::uint8_t slot);
    void sendUnEquiped(std::uint32_t partnerID, std::uint8_t slot, std::uint8_t bagPos);
    void sendYiJianZhuangBei(std::uint32_t partnerID, const std::vector<packet::YiJianZhuangBei::Piece>& pieces);
    void sendMoveEquipment(std::uint32_t partnerID, std::uint8_t from, std::uint8_t to);
    // `answered` runs with the id of the item, which has changed by then, and the steps in which its levels are shown.
    using Strengthened = std::function<void(std::uint32_t itemID, int steps)>;
    void sendStrengthenItem(const PlayerItem& item, packet::StrengthenItem::Mode mode, Strengthened answered = nullptr);
    void sendStrengthenFaBao(const PlayerItem& item, const std::vector<std::uint8_t>& materials,
                             Strengthened answered = nullptr);
    // The gem shows in it at once. One that doesn't fit is taken out again by the server.
    void sendBaoShiXiangQian(PlayerItem& item, std::uint16_t gemID);
    void sendBaoShiChaiChu(const PlayerItem& item, std::uint16_t gemID);
    // `answered` runs once the bag has changed, or could not.
    void sendBaoShiHeCheng(std::uint16_t gemID, std::uint8_t count, bool isProtected,
                           std::function<void()> answered = nullptr);
    void sendBaoShiZhuanHuan(std::uint16_t first, std::uint16_t second, std::uint8_t third);
    void sendEquipmentComposite(std::uint16_t equipmentID, std::uint32_t partnerID = 0);

    void receiveEquiped(const packet::Equiped& answer);
    void receiveUnEquiped(const packet::UnEquiped& answer);
    void receiveYiJianZhuangBei(const packet::YiJianZhuangBeiDone& answer);
    void receiveMoveEquipment(const packet::MoveEquipment& move);
    void receiveRemoveEquipmentFromBar(const packet::RemoveEquipmentFromBar& removed);
    void receiveStrengthenItem(const packet::ItemStrengthened& answer);
    void receiveStrengthenFaBao(const packet::FaBaoStrengthened& answer);
    void receiveBaoShiChaiChu(const packet::BaoShiChaiChu& answer);
    void receiveBaoShiHeCheng(const packet::BaoShiHeChengDone& answer);

    // Coins for the step to that level; 0 if the table has none.
    std::uint32_t getStrengthConsumptionCost(std::uint8_t subType, int level, int quality) const;

private:
    void strengthened(PlayerItem& item, int level, std::uint32_t exp, int steps);

    void tellUnheardChest();

    struct OfPlayer {
        OnAnswer<Gains> chestOpened;
        Gains heldBefore;  // of all that may lie in that chest
        OnAnswer<std::uint32_t, int> strengthened;
        OnAnswer<packet::Reward> lotDrawn;
        OnAnswer<> gemsComposed;
    };
    PerLogin<OfPlayer> player_;
};
extern ItemDataModule itemData;

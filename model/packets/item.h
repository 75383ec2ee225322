/*
 * Carries the bag over the network: its contents after login, later changes to it, and requests to
 * buy, sell, use, open or exchange. PlayerBagItemList sets the starting picture, which
 * AddItemToBag, UpdateItemCount, RemoveItem and MoveItem then alter. Requests that touch a stack
 * name it by position, so both ends must hold the same layout. A request and its answer share one
 * packetID, and some, such as RemoveItem, share the struct as well.
 */
#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"
#include "model/packets/reward.h"

// The player's bag. Positions are 1 to 200, and the server's.
namespace packet {

// The part common to PlayerBagItemList and AddItemToBag. Gems and strengthenCostAll are in the
// login row alone, so AddItemToBag can't tell of them.
struct Item {
    std::uint32_t itemID = 0;
    std::uint16_t templateID = 0;
    std::uint8_t pos = 0;
    std::uint8_t count = 1;
    std::uint16_t strengthenLv = 0;
    std::uint32_t strengthenExp = 0;
};

// The whole bag, after login.
struct PlayerBagItemList {
    static constexpr auto packetID = netPacketID::PlayerBagItemListPacketID;
    struct Row {
        Item item;
        std::uint32_t strengthenCostAll = 0;
        engine::List<std::uint8_t, std::uint16_t> gems;  // templates
    };
    engine::List<std::uint8_t, Row> items;
};

struct AddItemToBag {
    static constexpr auto packetID = netPacketID::AddItemToBagPacketID;
    Item item;
    std::uint8_t notify = 0;      // 1: the player is told
    std::uint32_t partnerID = 0;  // who wears it; 0 for the bag
};
struct UpdateItemCount {
    static constexpr auto packetID = netPacketID::UpdateItemCountInfoPacketID;
    std::uint8_t pos = 0;
    // Replaces the old count instead of adding to it: a stack of 5 that loses 2 is sent as 3.
    std::uint8_t count = 0;  // what the stack holds now
    std::uint8_t notify = 0;
};
// Asked for and answered.
struct RemoveItem {
    static constexpr auto packetID = netPacketID::RemoveItemPacketID;
    std::uint32_t partnerID = 0;  // 0 for the bag
    std::uint8_t pos = 0;
};
struct MoveItem {
    static constexpr auto packetID = netPacketID::MoveItemPacketID;
    std::uint8_t from = 0, to = 0;
};
struct SortItem {
    static constexpr auto packetID = netPacketID::SortItemPacketID;
    std::uint8_t unused = 1;
};
struct BagNoEnough {
    static constexpr auto packetID = netPacketID::BagNoEnoughPacketID;
    std::uint8_t needed = 0;  // free positions
};

struct BuyItem {
    static constexpr auto packetID = netPacketID::BuyItemPacketID;
    std::uint16_t goodsID = 0;
    std::uint8_t count = 1;
};
// Look at limit before remainCount: with limit 0 there is no cap, so a remainCount of 0 doesn't
// mean sold out.
struct ItemBought {
    static constexpr auto packetID = netPacketID::BuyItemPacketID;
    std::uint16_t goodsID = 0;
    std::uint16_t remainCount = 0;  // purchases left
    std::uint16_t coinType = 0;     // PlayerPoint
    std::uint16_t limit = 0;        // 0 for none
};
// Holds positions without counts, so a part of a stack can't be asked for.
struct SellItem {
    static constexpr auto packetID = netPacketID::SellItemPacketID;
    engine::List<std::uint8_t, std::uint8_t> positions;
};
struct ItemsSold {
    static constexpr auto packetID = netPacketID::SellItemPacketID;
    std::uint32_t price = 0;
};

struct UseItem {
    static constexpr auto packetID = netPacketID::UseItemPacketID;
    std::uint8_t pos = 0;
    std::uint8_t count = 1;
};
// Names the template but neither position nor count, so the stack that shrank can't be told from
// this packet.
struct ItemUsed {
    static constexpr auto packetID = netPacketID::UseItemPacketID;
    std::uint16_t templateID = 0;
};
struct UseExpCard {
    static constexpr auto packetID = netPacketID::UseExpCardPacketID;
    std::uint8_t pos = 0;
    std::uint32_t second = 0;
};
struct ExpCardUsed {
    static constexpr auto packetID = netPacketID::UseExpCardPacketID;
    std::uint16_t templateID = 0;
};

namespace OpenChestResult {
// Unscoped inside a namespace, so the names stay qualified yet convert to the byte in ChestOpened
// without a cast.
enum Value : std::uint8_t { OC_Success = 1, OC_BagFull = 2, OC_PartnerFull = 3, OC_NoKey = 4 };
}
// Chests and packs.
struct OpenChest {
    static constexpr auto packetID = netPacketID::OpenChestPacketID;
    std::uint8_t pos = 0;
    std::uint8_t count = 1;
};
struct ChestOpened {
    static constexpr auto packetID = netPacketID::OpenChestPacketID;
    std::uint8_t result = 0;
    // Goes with OC_Success alone; result starts at 0, which is none of the enumerators, so it must
    // be set for the gains to count. It also has to stay declared above this line, which takes its
    // address.
    engine::When<&ChestOpened::result, engine::List<std::uint8_t, Reward>, OpenChestResult::OC_Success> gains;
};

// A stack of shreds becomes what they are shreds of.
struct CompositeShred {
    static constexpr auto packetID = netPacketID::shredCompositePacketID;
    std::uint8_t pos = 0;
};
// Has no fields, so it doesn't say what was made or from which position.
struct ShredComposited {
    static constexpr auto packetID = netPacketID::shredCompositePacketID;
};

// The lottery, paid in LingQi.
struct DrawLottery {
    static constexpr auto packetID = netPacketID::ExchangeItemUseLingQiPacketID;
    std::uint8_t unused = 1;
};
struct LotteryDrawn {
    static constexpr auto packetID = netPacketID::ExchangeItemUseLingQiPacketID;
    std::uint8_t type = 0;  // GetGameItemType::Partner or else an item
    // Read type first: the same number means a partner or an item depending on it.
    std::uint16_t itemID = 0;
};

// Asked for and answered.
struct YiGuanExchange {
    static constexpr auto packetID = netPacketID::YiGuanExchangePacketID;
    std::uint8_t tab = 0;  // YiGuanTab
    std::uint16_t exchangeID = 0;
};

// Somebody had great luck.
struct GetItemBroadcast {
    static constexpr auto packetID = netPacketID::GetItemBroadcastPacketID;
    std::uint8_t textIndex = 0;
    std::uint8_t type = 0;
    std::uint16_t itemID = 0;
    std::string playerName;
};

}  // namespace packet

#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// Goods are bought by packets of the bag: item.h.
namespace packet {

struct RequestShopItemList {
    static constexpr auto packetID = netPacketID::shopItemListPacketID;
    std::uint16_t coinType = 0;  // PlayerPoint
};
struct ShopItemList {
    static constexpr auto packetID = netPacketID::shopItemListPacketID;
    struct Goods {
        std::uint16_t id = 0;
        std::uint8_t needLev = 0;  // player level
        std::uint32_t count = 1;   // that one purchase gives
        std::uint8_t coinType = 0;
        std::uint32_t price = 0;  // of the first one
        std::uint8_t Type = 0;    // GetGameItemType
        std::uint16_t itemID = 0;
        std::string opentime = "0", endtime;  // "0": always on sale
        std::uint16_t remainCount = 0;        // purchases left
        std::uint16_t xianGouCount = 0;       // purchases allowed, 0 without limit
        std::uint8_t refreType = 0;           // 1: a day, 2: a week
        std::uint8_t priceCoeff = 0;          // what each purchase adds to the price of the next, if there is a limit
    };
    engine::List<std::uint8_t, Goods> goods;
};

// ---- The shops whose goods change

namespace RefreshShopKind {
enum Value : std::uint8_t { RefreshShop = 1, RefreshShopArea = 2 };  // the little shop, and that of the arena
}
struct RequestRefreshShopList {
    static constexpr auto packetID = netPacketID::RefreshShopListPacketID;
    bool refresh = false;  // new goods, for what that costs
    std::uint8_t kind = 0;
};
struct RefreshShopList {
    static constexpr auto packetID = netPacketID::RefreshShopListPacketID;
    std::uint8_t kind = 0;
    // What the player has of these goods. In the little shop their ids, "3,17,20"; in that of the arena a number whose
    // bit 1 stands for the first one.
    std::string bought;
    std::uint32_t nextRefresh = 0;  // in server time
    engine::List<std::uint8_t, std::uint32_t> goods;
};
struct BuyRefreshShopGoods {
    static constexpr auto packetID = netPacketID::RefreshShopBuyPacketID;
    std::uint32_t goodsID = 0;
    std::uint8_t kind = 0;
};
struct RefreshShopGoodsBought {
    static constexpr auto packetID = netPacketID::RefreshShopBuyPacketID;
    std::uint8_t kind = 0;
    std::uint8_t result = 0;  // 1 if it worked
    std::string bought;       // as in the list
};

// ---- The guild's shop

struct RequestXMShopItemList {
    static constexpr auto packetID = netPacketID::XMShopItemListPacketID;
    std::uint8_t tab = 0;  // XMShopType
};
struct XMShopItemList {
    static constexpr auto packetID = netPacketID::XMShopItemListPacketID;
    struct Goods {
        std::uint32_t id = 0;
        std::uint16_t itemID = 0;
        std::uint8_t Type = 0;                           // GetGameItemType
        std::uint32_t itemCount = 1;                     // that one purchase gives
        std::uint32_t price = 0;                         // in contribution
        std::uint8_t XMLeve = 0;                         // that the guild's shop needs
        std::uint8_t tipType = 0;                        // XMShopType
        std::uint32_t xianGouCount = 0, yiGouCount = 0;  // purchases allowed, and made
        std::uint8_t GRXianGouCount = 0;                 // made by the player
    };
    std::uint8_t tab = 0;
    std::uint32_t zhenPinTime = 0;  // when the treasures change, in server time
    engine::List<std::uint8_t, Goods> goods;
};
struct BuyXMShopItem {
    static constexpr auto packetID = netPacketID::XMShopItemBuyPacketID;
    std::uint32_t goodsID = 0, count = 1;
};
struct XMShopItemBought {
    static constexpr auto packetID = netPacketID::XMShopItemBuyPacketID;
    std::uint32_t goodsID = 0;
    std::uint32_t yiGouCount = 0;
    std::uint8_t GRXianGouCount = 0;
};

}  // namespace packet

#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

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

}  // namespace packet

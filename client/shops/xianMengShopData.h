/*
 * Holds the goods of the guild's shop and the time at which its treasures change; the send methods
 * ask the server, the receive methods fill player_, and the getters read it.
 */
#pragma once
#include <vector>

#include "client/lib/perLogin.h"
#include "model/enumerations.h"
#include "model/packets/shop.h"

using XMShopGoods = packet::XMShopItemList::Goods;

// What the guild's shop has, for contribution.
struct XianMengShopDataModule {
    void sendXianMengShopInfo(XMShopType::Value tab);
    void sendXMShopBuyInfo(std::uint32_t goodsID, std::uint32_t count);

    void receiveXianMengShopItemList(const packet::XMShopItemList& list);
    void receiveXMShopBuyInfo(const packet::XMShopItemBought& answer);

    // The pointers lead into player_->goods, so use them before the next list arrives and keep ids
    // for later.
    std::vector<const XMShopGoods*> getXMShopDataByType(XMShopType::Value tab) const;
    const XMShopGoods* getXMShopDataById(std::uint32_t goodsID) const;
    std::uint32_t getShopZhenPinTime() const { return player_->zhenPinTime; }  // when the treasures change

private:
    struct OfPlayer {
        std::vector<XMShopGoods> goods;  // of both tabs
        std::uint32_t zhenPinTime = 0;
    };
    PerLogin<OfPlayer> player_;
};
extern XianMengShopDataModule xianMengShopData;

std::uint32_t remainingOf(const XMShopGoods& goods);

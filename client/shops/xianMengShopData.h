#pragma once
#include <vector>

#include "client/lib/perLogin.h"
#include "model/enumerations.h"
#include "model/packets/shop.h"

using XMShopGoods = packet::XMShopItemList::Goods;

// What the guild's shop has, for contribution.
inline struct XianMengShopDataModule {
    void sendXianMengShopInfo(XMShopType::Value tab);
    void sendXMShopBuyInfo(std::uint32_t goodsID, std::uint32_t count);

    void receiveXianMengShopItemList(const packet::XMShopItemList& list);
    void receiveXMShopBuyInfo(const packet::XMShopItemBought& answer);

    std::vector<const XMShopGoods*> getXMShopDataByType(XMShopType::Value tab) const;
    const XMShopGoods* getXMShopDataById(std::uint32_t goodsID) const;
    std::uint32_t getShopZhenPinTime() const { return player_->zhenPinTime; }  // when the treasures change

    // The building, as the guild's data tell it: its level, and the construction that the next one takes. Without a
    // guild both are 0.
    struct Building {
        int shangDianLv = 0;
        std::uint32_t jianshe = 0;
    };
    const Building& building() const { return player_->building; }
    void setBuilding(const Building& building) { player_->building = building; }

private:
    struct OfPlayer {
        std::vector<XMShopGoods> goods;  // of both tabs
        std::uint32_t zhenPinTime = 0;
        Building building;
    };
    PerLogin<OfPlayer> player_;
} xianMengShopData;

std::uint32_t remainingOf(const XMShopGoods& goods);

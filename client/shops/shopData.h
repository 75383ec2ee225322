#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/item.h"
#include "model/packets/shop.h"
#include "model/tables/shopTables.h"

using ShopGoods = packet::ShopItemList::Goods;

// The shops for ingots, arena jade and honour, and what money brings. Prices rise with each purchase: ask for goods
// anew, by their id, instead of keeping them.
struct ShopDataModule {
    void sendShopItemList(int coinType);
    void receiveShopItemList(const packet::ShopItemList& list);
    void receiveBuyItem(const packet::ItemBought& answer);

    // What the server offered last for that currency, as far as it is on sale now.
    std::vector<const ShopGoods*> getShopItemDataByType(int coinType) const;
    const ShopGoods* getShowItemInfo(std::uint32_t goodsID) const;

    const VipExpRow* getVipExpInfo(int level) const;
    int getLevelByVipExp(std::uint32_t total) const { return levelByVipExp(*vipExpAry, total); }
    const GameTable<&ChongZhiRow::id> chongzhiInfoAry{"xml/chongzhi.xml"};
    const GameList<VipExpRow> vipExpAry{"xml/vipexp.xml"};  // a row for each level, from 1

private:
    struct OfPlayer {
        std::vector<ShopGoods> goods;
        int asked = 0;  // for what this currency buys; else the server tells it by itself
    };
    PerLogin<OfPlayer> player_;
};
extern ShopDataModule shopData;

// How many can still be bought. Without a limit that is more than anybody can pay.
std::uint32_t remainingOf(const ShopGoods& goods);
// What the next ones cost together.
std::uint64_t nextPrice(const ShopGoods& goods, std::uint64_t count = 1);
// "2026-12-24 08:00:00" in the device's own time zone.
std::int64_t getShiJianChuoByStrTime(std::string_view text);
bool isOnSale(const ShopGoods& goods, std::int64_t now);

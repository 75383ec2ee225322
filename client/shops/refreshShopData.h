#pragma once
#include <string>
#include <vector>

#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/shop.h"
#include "model/tables/shopTables.h"

// The shops whose goods change: the little shop, and that of the arena. Each of their goods can be bought once.
struct RefreshShopDataModule {
    // With `refresh` for new goods: the server takes what that costs.
    void sendRefreshShopList(packet::RefreshShopKind::Value kind, bool refresh = false);
    void sendRefreshShopBuy(packet::RefreshShopKind::Value kind, std::uint32_t goodsID);

    void receiveRefreshShopList(const packet::RefreshShopList& list);
    void receiveRefreshShopBuy(const packet::RefreshShopGoodsBought& answer);

    // In the order of the shop; a row of its table names what each one is.
    struct Goods {
        std::uint32_t id = 0;
        bool bought = false;
    };
    std::vector<Goods> getGoods(packet::RefreshShopKind::Value kind) const;
    std::uint32_t getNextRefresh(packet::RefreshShopKind::Value kind) const {
        return player_->shelves[kind].nextRefresh;
    }

    const GameTable<&RefreshShopRow::id> refreshShopTempalteInfoAry{"xml/refreshshop.xml"};

private:
    struct OfPlayer {
        packet::RefreshShopList shelves[packet::RefreshShopKind::RefreshShopArea + 1];  // by kind
    };
    PerLogin<OfPlayer> player_;
};
extern RefreshShopDataModule refreshShopData;

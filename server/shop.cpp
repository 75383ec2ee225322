// The shops for ingots, arena jade and honour.
#include "model/packets/shop.h"

#include <map>

#include "engine/gameTable.h"
#include "model/packets/item.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/times.h"

namespace {

using Goods = packet::ShopItemList::Goods;
const engine::GameTable<&Goods::id> allGoods{"server/shopGoods.xml"};

struct Purchases {
    struct Count {
        int period = 0;
        std::uint16_t bought = 0;
    };
    std::map<std::uint16_t, Count> counts;  // by goods
};

// Bought today, or this week.
std::uint16_t& boughtOf(Account& account, const Goods& goods) {
    constexpr int weekly = 2;
    const int period = goods.refreType == weekly ? gameWeek() : gameDay();
    Purchases::Count& count = account.of<Purchases>().counts[goods.id];
    if (count.period != period) count = {period, 0};
    return count.bought;
}

void listGoods(Account& account, const packet::RequestShopItemList& request) {
    packet::ShopItemList list;
    for (const auto& [id, goods] : allGoods.rows()) {
        if (goods.coinType != request.coinType) continue;
        list.goods.push_back(goods);
        list.goods.back().remainCount = static_cast<std::uint16_t>(goods.xianGouCount - boughtOf(account, goods));
    }
    account.send(list);
}
const Serves<listGoods> servesGoods;

void buy(Account& account, const packet::BuyItem& request) {
    const Goods* const goods = allGoods.find(request.goodsID);
    if (!goods || !request.count || account.of<Player>().info.playerLv < goods->needLev) return;
    std::uint16_t& bought = boughtOf(account, *goods);
    const std::uint32_t count = request.count, limit = goods->xianGouCount;
    if (limit && bought + count > limit) return;

    std::uint32_t price = goods->price * count;
    if (limit) price += goods->priceCoeff * (bought * count + count * (count - 1) / 2);
    const packet::Reward gain{goods->Type, goods->itemID, goods->count * count};
    if (!bagHasRoom(account, {gain})) return account.send(packet::BagNoEnough{1});
    if (!partnersHaveRoom(account, {gain}) || !take(account, goods->coinType, price)) return;
    give(account, gain);
    if (limit) bought = static_cast<std::uint16_t>(bought + count);
    account.send(packet::ItemBought{goods->id, static_cast<std::uint16_t>(limit - bought), goods->coinType,
                                    goods->xianGouCount});
}
const Serves<buy> servesBuy;

}  // namespace

// The shops for ingots, arena jade and honour.
#include <map>

#include "engine/gameTable.h"
#include "model/packets/item.h"
#include "model/shopRules.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/purchase.h"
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

// Bought today, or this week, or ever.
std::uint16_t& boughtOf(Account& account, const Goods& goods) {
    constexpr int daily = 1, weekly = 2;
    const int period = goods.refreType == daily ? gameDay() : goods.refreType == weekly ? gameWeek() : 0;
    Purchases::Count& count = account.of<Purchases>().counts[goods.id];
    if (count.period != period) count = {period, 0};
    return count.bought;
}

std::uint16_t remainingOf(Account& account, const Goods& goods) {
    return static_cast<std::uint16_t>(goods.xianGouCount - boughtOf(account, goods));
}

constexpr std::uint16_t anyCoin = 0;

void sendGoods(Account& account, std::uint16_t coinType) {
    packet::ShopItemList list;
    for (const auto& [id, goods] : allGoods.rows()) {
        if (coinType != anyCoin && goods.coinType != coinType) continue;
        list.goods.push_back(goods);
        list.goods.back().remainCount = remainingOf(account, goods);
    }
    account.send(list);
}

void listGoods(Account& account, const packet::RequestShopItemList& request) { sendGoods(account, request.coinType); }
const Serves<listGoods> servesGoods;

// Whoever lacks a thing is told which shop has it, before he has been there.
const AtLogin tellsGoods{[](Account& account) { sendGoods(account, anyCoin); }};
// Purchases and prices begin anew, also before the eyes of whoever stands in a shop.
const AtNewDay renewsGoods{[](Account& account) { sendGoods(account, anyCoin); }};

void sell(Account& account, const Goods& goods, std::uint32_t count) {
    std::uint16_t& bought = boughtOf(account, goods);
    if (!count || account.of<Player>().info.playerLv < goods.needLev) return;
    if (goods.xianGouCount && bought + count > goods.xianGouCount) return;
    const packet::Reward gain{goods.Type, goods.itemID, goods.count * count};
    if (purchase(account, gain, goods.coinType, priceOf(goods, bought, count)) && goods.xianGouCount)
        bought = static_cast<std::uint16_t>(bought + count);
}

// Whatever became of the purchase, the answer tells how many are left.
void buy(Account& account, const packet::BuyItem& request) {
    const Goods* const goods = allGoods.find(request.goodsID);
    if (!goods) return account.send(packet::ItemBought{request.goodsID});
    sell(account, *goods, request.count);
    account.send(packet::ItemBought{goods->id, remainingOf(account, *goods), goods->coinType, goods->xianGouCount});
}
const Serves<buy> servesBuy;

}  // namespace

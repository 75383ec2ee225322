// The guild's shop: things for each member, and treasures that members buy away from one another.
#include <algorithm>
#include <map>

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/packets/shop.h"
#include "server/gameServer.h"
#include "server/guild.h"
#include "server/purchase.h"
#include "server/times.h"

using namespace packet;
using Goods = XMShopItemList::Goods;

namespace {

// Lists and sells goods to the members of a guild. The day's selection is not stored: it is drawn
// again from the day and the guild's number, so that listing and buying arrive at the same rows.
// Purchases are counted for each account and, for treasures, for the whole guild too; both counts
// are cleared at the first look on a new day. A purchase is checked against fresh counts, paid,
// recorded and then told to the buyer, a treasure also to the other playing members.
const engine::GameTable<&Goods::id> allGoods{"server/guildGoods.xml"};

struct GuildPurchases {
    int day = 0;
    std::map<std::uint32_t, std::uint32_t> bought;  // by goods, today
};
std::map<std::uint32_t, std::uint32_t>& boughtBy(Account& account) {
    GuildPurchases& purchases = account.of<GuildPurchases>();
    // exchange stores today and hands back the day before it, so the first call of a new day
    // clears the counts and later ones keep them.
    if (std::exchange(purchases.day, gameDay()) != gameDay()) purchases.bought.clear();
    return purchases.bought;
}
std::map<std::uint32_t, std::uint32_t>& soldBy(Guild& guild) {
    if (std::exchange(guild.shopDay, gameDay()) != gameDay()) guild.treasuresSold.clear();
    return guild.treasuresSold;
}

// Each guild has others, and each day brings new ones.
std::vector<const Goods*> goodsOf(const Guild& guild, int tab) {
    std::vector<const Goods*> goods;
    for (const auto& [id, each] : allGoods.rows())
        if (each.tipType == tab) goods.push_back(&each);
    // The seed makes the draw repeatable: guild 7 on day 20 gives 20007 at each request, so buy
    // finds what listGoods has shown.
    engine::Random random(static_cast<std::uint64_t>(gameDay()) * 1000 + guild.info.guildID);
    for (std::size_t i = goods.size(); i > 1; --i)
        std::swap(goods[i - 1], goods[static_cast<std::size_t>(random.between(0, static_cast<std::int64_t>(i) - 1))]);
    // The min keeps a short tab from being filled up with null pointers.
    goods.resize(std::min<std::size_t>(goods.size(), tab == XMShopType::ZhenPin ? 6 : 12));
    std::ranges::sort(goods, {}, [](const Goods* each) { return std::pair(each->XMLeve, each->id); });
    return goods;
}

// As it stands now, for this player.
Goods told(Account& account, Guild& guild, Goods goods) {
    const std::uint32_t own = boughtBy(account)[goods.id];
    // A treasure shows what the whole guild has bought, other goods what this player has.
    goods.yiGouCount = goods.tipType == XMShopType::ZhenPin ? soldBy(guild)[goods.id] : own;
    goods.GRXianGouCount = static_cast<std::uint8_t>(std::min(own, 255u));
    return goods;
}

void listGoods(Account& account, const RequestXMShopItemList& request) {
    XMShopItemList answer{request.tab, static_cast<std::uint32_t>(midnight(gameDay() + 1))};
    if (Guild* const guild = guildOf(account))
        for (const Goods* const goods : goodsOf(*guild, request.tab))
            answer.goods.push_back(told(account, *guild, *goods));
    account.send(answer);
}
const Serves<listGoods> servesGoods;

// A treasure goes to each member once; the last one is for anybody.
bool sells(const Guild& guild, const Goods& goods, std::uint32_t count) {
    // The min keeps the unsigned difference from wrapping: with a limit of 5 and 7 bought, 0 are
    // left.
    const std::uint32_t left = goods.xianGouCount - std::min(goods.yiGouCount, goods.xianGouCount);
    if (!count || count > left || guild.info.shangDianLv < goods.XMLeve) return false;
    return goods.tipType != XMShopType::ZhenPin || (count == 1 && (!goods.GRXianGouCount || left == 1));
}

void tellSold(Account& account, Guild& guild, const Goods& goods) {
    const Goods now = told(account, guild, goods);
    account.send(XMShopItemBought{now.id, now.yiGouCount, now.GRXianGouCount});
}

void buy(Account& account, const BuyXMShopItem& request) {
    Guild* const guild = guildOf(account);
    const Goods* const found = allGoods.find(request.goodsID);
    if (!guild || !found) return account.send(XMShopItemBought{request.goodsID});
    const Goods goods = told(account, *guild, *found);
    const auto today = goodsOf(*guild, goods.tipType);
    // Rows are compared by address, as both pointers lead into allGoods. purchase stands last, so
    // that nothing is paid before the checks have passed.
    if (std::ranges::count(today, found) && sells(*guild, goods, request.count) &&
        purchase(account, {goods.Type, goods.itemID, goods.itemCount * request.count}, PlayerPoint::PT_GongXian,
                 std::uint64_t{goods.price} * request.count)) {
        boughtBy(account)[goods.id] += request.count;
        if (goods.tipType == XMShopType::ZhenPin) {
            soldBy(*guild)[goods.id] += request.count;
            // The others see that there is one less.
            for (Account* const member : playingMembers(*guild))
                if (member != &account) tellSold(*member, *guild, *found);
        }
    }
    // Sent after a refusal too, with the counts as they stand.
    tellSold(account, *guild, *found);
}
const Serves<buy> servesPurchases;

}  // namespace

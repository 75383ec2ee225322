// The shops whose goods change: the little shop, and that of the arena.
#include <algorithm>
#include <set>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "model/packets/shop.h"
#include "model/shopRules.h"
#include "model/tables/shopTables.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/purchase.h"
#include "server/times.h"

using packet::RefreshShopKind::RefreshShop;
using packet::RefreshShopKind::RefreshShopArea;

namespace {

using Table = engine::GameTable<&RefreshShopRow::id>;
const Table littleShop{"xml/refreshshop.xml"}, arenaShop{"xml/refreshshoparea.xml"};
// Whatever isn't the little shop is taken for the arena's, so requests go through isKind() first.
const Table& tableOf(int kind) { return kind == RefreshShop ? littleShop : arenaShop; }

constexpr std::size_t places = 8;

struct RefreshShops {
    struct Shelf {
        // The order is that of the places in the shop, on which the bits of boughtFrom() rest.
        std::vector<std::uint32_t> goods;
        std::set<std::uint32_t> bought;
        // When the goods change next. The 0 of a new shelf equals no coming hour, so shelfOf()
        // fills it at first use.
        std::int64_t until = 0;
    };
    std::map<int, Shelf> shelves;  // by kind
};
using Shelf = RefreshShops::Shelf;

// The first refresh hour later than the current one, so refreshHours must ascend. During a refresh
// hour itself the next one is meant already.
std::int64_t nextHour() {
    using namespace engine::clock;
    const Date today = localDate(now());
    for (const int hour : refreshHours)
        if (today.hour < hour) return fromLocalDate({today.year, today.month, today.day, hour});
    // At the end of a month this may be a day 32, which fromLocalDate() has to carry into the next
    // month.
    return fromLocalDate({today.year, today.month, today.day + 1, refreshHours[0]});
}

// Nothing lies there twice.
void fill(Shelf& shelf, int kind) {
    // Assigning the whole shelf also forgets what was bought.
    shelf = {.until = nextHour()};
    std::vector<std::uint32_t> all;
    for (const auto& [id, row] : tableOf(kind).rows()) all.push_back(id);
    // What was picked leaves the list, hence no doubles. If the table has fewer than eight rows,
    // all of them are shown.
    while (!all.empty() && shelf.goods.size() < places) {
        shelf.goods.push_back(engine::chance.pick(all));
        std::erase(all, shelf.goods.back());
    }
}

// No timer changes the goods. They change when somebody looks after the hour has passed, so every
// access should come through here.
Shelf& shelfOf(Account& account, int kind) {
    Shelf& shelf = account.of<RefreshShops>().shelves[kind];
    if (shelf.until != nextHour()) fill(shelf, kind);
    return shelf;
}

// The two shops tell it differently: the little shop lists the IDs with commas, that of the arena
// sends a number made of bits.
std::string boughtFrom(const Shelf& shelf, int kind) {
    std::string ids;
    unsigned bits = 0;
    for (std::size_t place = 0; place < shelf.goods.size(); ++place) {
        if (!shelf.bought.contains(shelf.goods[place])) continue;
        ids += (ids.empty() ? "" : ",") + std::to_string(shelf.goods[place]);
        // The first place is bit 1, and bit 0 stays empty: with the first and third place bought,
        // the sum is 2 + 8, sent as "10".
        bits |= 1u << (place + 1);
    }
    return kind == RefreshShop ? ids : std::to_string(bits);
}

void sendGoods(Account& account, std::uint8_t kind) {
    const Shelf& shelf = shelfOf(account, kind);
    packet::RefreshShopList list{kind, boughtFrom(shelf, kind), static_cast<std::uint32_t>(shelf.until)};
    list.goods.assign(shelf.goods.begin(), shelf.goods.end());
    account.send(list);
}

// What is free goes first, then orders, then ingots.
bool payRefresh(Account& account, int kind) {
    using namespace TimesCDType;
    if (kind == RefreshShopArea) return useTimes(account, TCDT_RefreshShopRefreshArea);
    return useTimes(account, TCDT_RefreshShopRefreshNum) || take(account, {GetGameItemType::Item, refreshOrder}) ||
           useTimes(account, TCDT_RefreshShopRefresh);
}

bool isKind(int kind) { return kind == RefreshShop || kind == RefreshShopArea; }

void listGoods(Account& account, const packet::RequestRefreshShopList& request) {
    if (!isKind(request.kind)) return;
    // A refresh that was paid for leaves the time of the next one as it was. If the player can't
    // pay, he just gets the goods that are there.
    if (request.refresh && payRefresh(account, request.kind)) fill(shelfOf(account, request.kind), request.kind);
    sendGoods(account, request.kind);
}
const Serves<listGoods> servesGoods;

bool sell(Account& account, int kind, std::uint32_t goodsID) {
    Shelf& shelf = shelfOf(account, kind);
    const RefreshShopRow* const goods = tableOf(kind).find(goodsID);
    // The goods must lie on this player's shelf now; being in the table isn't enough.
    if (!goods || std::ranges::count(shelf.goods, goodsID) == 0 || shelf.bought.contains(goodsID)) return false;
    // Marked as bought only after the purchase has succeeded, so that whoever lacks the money can
    // try again.
    if (!purchase(account, {goods->Type, goods->itemID, goods->count}, goods->coinType, goods->price)) return false;
    shelf.bought.insert(goodsID);
    return true;
}

// Who is refused has seen other goods than there are now.
void buy(Account& account, const packet::BuyRefreshShopGoods& request) {
    if (!isKind(request.kind)) return;
    const bool sold = sell(account, request.kind, request.goodsID);
    account.send(
        packet::RefreshShopGoodsBought{request.kind, sold, boughtFrom(shelfOf(account, request.kind), request.kind)});
    if (!sold) sendGoods(account, request.kind);
}
const Serves<buy> servesPurchases;

}  // namespace

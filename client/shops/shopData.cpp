/*
 * Keeps the goods the server offers, those of all currencies in one vector, and works out which
 * are on sale, how many are left and what the next ones cost. A new list replaces only the
 * currencies it concerns, and a purchase changes the count of a single id. The pointers handed out
 * lead into that vector, so they hold only until the next list arrives.
 */
#include "client/shops/shopData.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <utility>

#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "model/shopRules.h"

ShopDataModule shopData;

void ShopDataModule::sendShopItemList(int coinType) {
    clientNet.send(packet::RequestShopItemList{static_cast<std::uint16_t>(coinType)});
    player_->asked = coinType;
    smallLoading.startLoading();
}

const Receives<&ShopDataModule::receiveShopItemList> receivesShopItemList{shopData};
void ShopDataModule::receiveShopItemList(const packet::ShopItemList& list) {
    const int asked = std::exchange(player_->asked, 0);
    std::erase_if(player_->goods, [&](const ShopGoods& known) {
        // An empty list names no currency. Without the one that was asked for, the old goods of a
        // shop that now has nothing would stay.
        return known.coinType == asked || std::ranges::count(list.goods, known.coinType, &ShopGoods::coinType) > 0;
    });
    std::ranges::copy_if(list.goods, std::back_inserter(player_->goods), [](const ShopGoods& goods) {
        return !rewardName({goods.Type, goods.itemID}).empty();  // else the tables don't know it
    });
    // A list that comes while nothing was asked leaves the loading sign alone, which may belong to
    // another request.
    if (asked) smallLoading.endLoading();
}

const Receives<&ShopDataModule::receiveBuyItem> receivesBuyItem{shopData};
void ShopDataModule::receiveBuyItem(const packet::ItemBought& answer) {
    // The new count also moves the price, since nextPrice derives from it how many were bought.
    if (answer.limit)
        for (ShopGoods& goods : player_->goods)
            if (goods.id == answer.goodsID) goods.remainCount = answer.remainCount;
    smallLoading.endLoading();
}

std::vector<const ShopGoods*> ShopDataModule::getShopItemDataByType(int coinType) const {
    std::vector<const ShopGoods*> found;
    // The period is checked at each call, so goods appear and vanish in time without a new list.
    for (const ShopGoods& goods : player_->goods)
        if (goods.coinType == coinType && isOnSale(goods, playerInfo.getNowForServerTime())) found.push_back(&goods);
    return found;
}

const ShopGoods* ShopDataModule::getShowItemInfo(std::uint32_t goodsID) const {
    return lookUp(player_->goods, goodsID, &ShopGoods::id);
}

const VipExpRow* ShopDataModule::getVipExpInfo(int level) const { return lookUp(*vipExpAry, level, &VipExpRow::lv); }

// ---- Rules

std::uint32_t remainingOf(const ShopGoods& goods) {
    constexpr std::uint32_t unlimited = 99999999;
    // A xianGouCount of 0 means that there is no limit, and remainCount is then not read.
    return goods.xianGouCount ? goods.remainCount : unlimited;
}

std::uint64_t nextPrice(const ShopGoods& goods, std::uint64_t count) {
    // The limit less what remains is what was bought already: with 7 left of 10 it is 3. Goods
    // without a limit would come out below zero, so the max makes theirs 0.
    return priceOf(goods, std::max(0, goods.xianGouCount - goods.remainCount), count);
}

std::int64_t getShiJianChuoByStrTime(std::string_view text) {
    const auto number = [text](std::size_t from, std::size_t length) {
        int value = 0;
        // Each part is read from its fixed place, whatever separates them. One that starts beyond
        // the end is 0, so a bare "2026-12-24" means midnight; without this check substr would
        // throw.
        if (from < text.size()) {
            const std::string_view digits = text.substr(from, length);
            std::from_chars(digits.data(), digits.data() + digits.size(), value);
        }
        return value;
    };
    return clock::fromLocalDate(
        {number(0, 4), number(5, 2), number(8, 2), number(11, 2), number(14, 2), number(17, 2)});
}

// Both ends belong to the period.
bool isOnSale(const ShopGoods& goods, std::int64_t now) {
    // An opentime of "0" means on sale at any time, and endtime isn't looked at.
    return goods.opentime == "0" ||
           (getShiJianChuoByStrTime(goods.opentime) <= now && now <= getShiJianChuoByStrTime(goods.endtime));
}

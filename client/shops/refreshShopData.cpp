/*
 * Holds the last list the server sent for each kind of refreshing shop. A request starts the
 * loading sign and its answer ends it; a list replaces the whole shelf, an accepted purchase only
 * the record of what is bought. getGoods turns that record, a string that is read differently for
 * each shop, into a flag beside each id.
 */
#include "client/shops/refreshShopData.h"

#include <algorithm>
#include <bitset>
#include <charconv>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/utils.h"

RefreshShopDataModule refreshShopData;

using packet::RefreshShopKind::RefreshShop;
using packet::RefreshShopKind::RefreshShopArea;

namespace {

std::uint32_t numberIn(std::string_view text) {
    std::uint32_t number = 0;
    // On failure from_chars leaves the number alone, so text that is empty, doesn't begin with a
    // digit or is too large for 32 bits reads as 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// The kind in an answer becomes an index into shelves, so it is checked here before anything is
// written.
bool isKind(int kind) { return kind == RefreshShop || kind == RefreshShopArea; }

}  // namespace

void RefreshShopDataModule::sendRefreshShopList(packet::RefreshShopKind::Value kind, bool refresh) {
    clientNet.send(packet::RequestRefreshShopList{refresh, kind});
    smallLoading.startLoading();
}
void RefreshShopDataModule::sendRefreshShopBuy(packet::RefreshShopKind::Value kind, std::uint32_t goodsID) {
    clientNet.send(packet::BuyRefreshShopGoods{goodsID, kind});
    smallLoading.startLoading();
}

const Receives<&RefreshShopDataModule::receiveRefreshShopList> receivesList{refreshShopData};
void RefreshShopDataModule::receiveRefreshShopList(const packet::RefreshShopList& list) {
    smallLoading.endLoading();
    if (isKind(list.kind)) player_->shelves[list.kind] = list;
}

// After a refusal the server tells what there is now.
const Receives<&RefreshShopDataModule::receiveRefreshShopBuy> receivesBuy{refreshShopData};
void RefreshShopDataModule::receiveRefreshShopBuy(const packet::RefreshShopGoodsBought& answer) {
    smallLoading.endLoading();
    if (answer.result != 1) return alert.show(GameString::shop_CountLoss);
    if (isKind(answer.kind)) player_->shelves[answer.kind].bought = answer.bought;
}

std::vector<RefreshShopDataModule::Goods> RefreshShopDataModule::getGoods(packet::RefreshShopKind::Value kind) const {
    const packet::RefreshShopList& shelf = player_->shelves[kind];
    std::vector<std::uint32_t> bought;
    // For the little shop the record is a list of ids: "12,15" marks the goods with these two.
    for (const std::string& id : split(shelf.bought, ',')) bought.push_back(numberIn(id));
    // For the arena the same string is one number, whose bits stand for places counted from 1; bit
    // 0 is unused. "6" is 110 in binary, so the first and second goods are bought.
    const std::bitset<32> marks(numberIn(shelf.bought));
    std::vector<Goods> found;
    for (const std::uint32_t id : shelf.goods) {
        const std::size_t place = found.size() + 1;
        // Reading a bitset beyond its size is undefined, so from place 32 on goods count as not
        // bought.
        const bool marked = place < marks.size() && marks[place];
        found.push_back({id, kind == RefreshShop ? std::ranges::count(bought, id) > 0 : marked});
    }
    return found;
}

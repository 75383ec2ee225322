/*
 * Asks the server for the guild shop's goods and for purchases, and keeps what it answers. Each
 * request starts the loading sign and its answer ends it. A list replaces the goods of one tab,
 * while a purchase corrects the counts of goods already held; the getters read from the same
 * store.
 */
#include "client/shops/xianMengShopData.h"

#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

XianMengShopDataModule xianMengShopData;

void XianMengShopDataModule::sendXianMengShopInfo(XMShopType::Value tab) {
    clientNet.send(packet::RequestXMShopItemList{tab});
    smallLoading.startLoading();
}
void XianMengShopDataModule::sendXMShopBuyInfo(std::uint32_t goodsID, std::uint32_t count) {
    clientNet.send(packet::BuyXMShopItem{goodsID, count});
    smallLoading.startLoading();
}

// Goods lie in the tab that they name, whichever was asked for.
const Receives<&XianMengShopDataModule::receiveXianMengShopItemList> receivesGoods{xianMengShopData};
void XianMengShopDataModule::receiveXianMengShopItemList(const packet::XMShopItemList& list) {
    // Only the answered tab is emptied, so the other keeps its goods. Pointers handed out earlier
    // no longer hold after this.
    std::erase_if(player_->goods, [&](const XMShopGoods& goods) { return goods.tipType == list.tab; });
    player_->zhenPinTime = list.zhenPinTime;
    for (const XMShopGoods& goods : list.goods) {
        const bool hasTab = goods.tipType == XMShopType::DaoJu || goods.tipType == XMShopType::ZhenPin;
        // Goods of another tab, or whose reward has no name here, are left out.
        if (hasTab && !rewardName({goods.Type, goods.itemID}).empty()) player_->goods.push_back(goods);
    }
    smallLoading.endLoading();
}

const Receives<&XianMengShopDataModule::receiveXMShopBuyInfo> receivesPurchase{xianMengShopData};
void XianMengShopDataModule::receiveXMShopBuyInfo(const packet::XMShopItemBought& answer) {
    for (XMShopGoods& goods : player_->goods) {
        if (goods.id != answer.goodsID) continue;
        // What others buy is told as it happens: only a refused purchase changes nothing.
        if (!remainingOf(goods) && answer.yiGouCount == goods.yiGouCount) alert.show("最后一件被同盟抢先换走了");
        // Overwritten only after the test above, which needs the old count: with a limit of 10,
        // going from 9 to 10 stays silent, while 10 answered by 10 alerts.
        goods.yiGouCount = answer.yiGouCount;
        goods.GRXianGouCount = answer.GRXianGouCount;
    }
    smallLoading.endLoading();
}

std::vector<const XMShopGoods*> XianMengShopDataModule::getXMShopDataByType(XMShopType::Value tab) const {
    std::vector<const XMShopGoods*> found;
    for (const XMShopGoods& goods : player_->goods)
        if (goods.tipType == tab) found.push_back(&goods);
    return found;
}

const XMShopGoods* XianMengShopDataModule::getXMShopDataById(std::uint32_t goodsID) const {
    return lookUp(player_->goods, goodsID, &XMShopGoods::id);
}

std::uint32_t remainingOf(const XMShopGoods& goods) {
    // More bought than the limit counts as none left: 7 of 5 gives 0, where a bare unsigned
    // difference would wrap.
    return goods.xianGouCount - std::min(goods.yiGouCount, goods.xianGouCount);
}

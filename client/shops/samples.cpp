// What scripted runs open of the shops: nothing in the game leads there, or not yet.
#include <algorithm>

#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/shops/areaShopWindow.h"
#include "client/shops/chouQianWindow.h"
#include "client/shops/shopWindow.h"
#include "client/shops/xianMengShopData.h"
#include "client/shops/xianMengShopWindow.h"
#include "client/shops/yiGuanWindow.h"
#include "engine/script.h"
#include "engine/table.h"

namespace {

const SampleWindow forJade("jadeShop",
                           [] { openOver(sceneManage.getCurrScene(), shopWindow, ShopWndType::jingJiChang); });
const SampleWindow forHonour("honourShop",
                             [] { openOver(sceneManage.getCurrScene(), shopWindow, ShopWndType::fengShengBang); });
const SampleWindow arena("areaShopWindow", [] {
    openOver(sceneManage.getCurrScene(), areaShopWindow, readTable<RefreshShopRow>("xml/refreshshoparea.xml"));
});
const SampleWindow lots("chouQianWindow", [] { openOver(sceneManage.getCurrScene(), chouQianWindow); });
const SampleWindow postHouse("yiGuanWindow", [] {
    openOver(sceneManage.getCurrScene(), yiGuanWindow, readTable<YiGuanRow>("xml/yiguan.xml"));
});

// The guild's shop has a building of level 2. Nobody answers its window, so the goods come from here: first things, and
// treasures at the second call.
constexpr std::uint8_t item = GetGameItemType::Item, shreds = GetGameItemType::PartnerShred,
                       point = GetGameItemType::Point, things = XMShopType::DaoJu, treasures = XMShopType::ZhenPin;
const std::vector<XMShopGoods> guildGoods{
    {1, 445, item, 1, 120, 1, things, 3},        {2, 22, point, 10, 60, 1, things, 20, 5},
    {3, 209, shreds, 5, 150, 2, things, 1},      {4, 116, item, 1, 80, 2, things, 5, 5},
    {5, 338, item, 1, 100, 3, things, 10},       {11, 97, shreds, 5, 400, 1, treasures, 10, 4, 1},
    {12, 134, item, 1, 900, 2, treasures, 3, 2}, {13, 238, item, 1, 1200, 3, treasures, 2, 2},
};
const SampleWindow guild("xianMengShopWindow", [] {
    const std::uint8_t tab = xianMengShopWindow.isOpen() ? treasures : things;
    openOver(sceneManage.getCurrScene(), xianMengShopWindow);
    xianMengShopData.setBuilding({2, 50000});
    packet::XMShopItemList list{tab, playerInfo.getNowForServerTime() + 8000};
    std::ranges::copy_if(guildGoods, std::back_inserter(list.goods),
                         [tab](const XMShopGoods& goods) { return goods.tipType == tab; });
    xianMengShopData.receiveXianMengShopItemList(list);
    dataChanged();
});

}  // namespace

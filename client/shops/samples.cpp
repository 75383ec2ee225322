// What scripted runs open of the shops: nothing in the game leads there.
#include "client/common/sceneManage.h"
#include "client/shops/areaShopWindow.h"
#include "client/shops/chouQianWindow.h"
#include "client/shops/yiGuanWindow.h"
#include "engine/script.h"
#include "engine/table.h"

namespace {

const SampleWindow arena("areaShopWindow", [] {
    openOver(sceneManage.getCurrScene(), areaShopWindow, readTable<RefreshShopRow>("xml/refreshshoparea.xml"));
});
const SampleWindow lots("chouQianWindow", [] { openOver(sceneManage.getCurrScene(), chouQianWindow); });
const SampleWindow postHouse("yiGuanWindow", [] {
    openOver(sceneManage.getCurrScene(), yiGuanWindow, readTable<YiGuanRow>("xml/yiguan.xml"));
});

}  // namespace

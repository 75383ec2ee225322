#include "client/forge/growth.h"

#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/alert.h"
#include "client/forge/baoWuJingLian.h"
#include "client/forge/faBaoJingShuQHWindow.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/forge/zhuangBeiQiangHuaWindow.h"
#include "client/forge/zhuangBeiXiLian.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

// What only makes others better gains nothing itself.
static bool grows(const PlayerItem& item) {
    if (!isTreasureMaterial(item.ItemTemplateInfo)) return true;
    alert.show("这是材料，强化或精炼别的宝物时才用得上");
    return false;
}

void openStrengthening(Node* over, const PlayerItem& item) {
    if (!grows(item)) return;
    if (isTreasure(item.ItemTemplateInfo)) return openOver(over, faBaoJingShuQHWindow, item.ItemID);
    openOver(over, zhuangBeiQiangHuaWindow, item.ItemID);
}

void openReforging(Node* over, const PlayerItem& item) {
    if (!grows(item)) return;
    const bool treasure = isTreasure(item.ItemTemplateInfo);
    if (item.ItemTemplateInfo.quality < PartnerQuality::copper)
        return alert.show(treasure ? GameString::baoWuJingLian_JingLianYaoQiu
                                   : GameString::zhuangBeiXiLian_XiLianYaoQiu);
    if (!treasure) return openOver(over, zhuangBeiXiLian, item.ItemID);
    if (playerInfo.getPlayerLv() < refiningLevel) return alert.show(GameString::baoWuJingLian_DengJiXianZhi);
    if (xiLianJingLianData.recordOf(item).jinglianNum >= lastRefinement)
        return alert.show(GameString::baoWuJingLian_JingLianMangJi);
    openOver(over, baoWuJingLian, item.ItemID);
}

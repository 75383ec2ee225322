#include "client/forge/growth.h"

#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/alert.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

void openStrengthening(Node* over, const PlayerItem& /*item*/) { go(nullptr, {.parent = over}); }

void openReforging(Node* over, const PlayerItem& item) {
    constexpr int refiningLevel = 34;
    const bool treasure = isTreasure(item.ItemTemplateInfo);
    if (item.ItemTemplateInfo.quality < PartnerQuality::copper)
        return alert.show(treasure ? GameString::baoWuJingLian_JingLianYaoQiu
                                   : GameString::zhuangBeiXiLian_XiLianYaoQiu);
    if (treasure && playerInfo.getPlayerLv() < refiningLevel)
        return alert.show(GameString::baoWuJingLian_DengJiXianZhi);
    go(nullptr, {.parent = over});
}

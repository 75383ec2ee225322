/*
 * Leads a piece to the window that makes it better, and tells what is in the way. isTreasure picks
 * the window in both open functions. The two others return an empty string if nothing hinders,
 * otherwise the text for the player; the open functions don't consult them, so that is up to the
 * caller.
 */
#include "client/forge/growth.h"

#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/forge/baoWuJingLian.h"
#include "client/forge/faBaoJingShuQHWindow.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/forge/zhuangBeiQiangHuaWindow.h"
#include "client/forge/zhuangBeiXiLian.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

// What only makes others better gains nothing itself.
constexpr char onlyMaterial[] = "这是材料，强化或精炼别的宝物时才用得上";

void openStrengthening(Node* over, const PlayerItem& item) {
    if (isTreasure(item.ItemTemplateInfo)) return openOver(over, faBaoJingShuQHWindow, item.ItemID);
    openOver(over, zhuangBeiQiangHuaWindow, item.ItemID);
}

std::string whyNotStrengthen(const PlayerItem& item) {
    return isTreasureMaterial(item.ItemTemplateInfo) ? onlyMaterial : "";
}

std::string whyNotReforge(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    // Comes before the quality, so material gets this answer whatever its quality.
    if (isTreasureMaterial(info)) return onlyMaterial;
    const bool treasure = isTreasure(info);
    // The least quality is the same for both kinds; just the text differs.
    if (info.quality < PartnerQuality::copper)
        return treasure ? GameString::baoWuJingLian_JingLianYaoQiu : GameString::zhuangBeiXiLian_XiLianYaoQiu;
    // The player's level and the number of refinements limit treasures alone, so other equipment
    // is done here.
    if (!treasure) return "";
    if (playerInfo.getPlayerLv() < refiningLevel) return GameString::baoWuJingLian_DengJiXianZhi;
    const bool full = xiLianJingLianData.recordOf(item).jinglianNum >= lastRefinement;
    return full ? GameString::baoWuJingLian_JingLianMangJi : "";
}

void openReforging(Node* over, const PlayerItem& item) {
    if (isTreasure(item.ItemTemplateInfo)) return openOver(over, baoWuJingLian, item.ItemID);
    openOver(over, zhuangBeiXiLian, item.ItemID);
}

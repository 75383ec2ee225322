// How much of a main step of the tutorial is left for the player: he may have closed the game in it, or gone on
// without.
#include <algorithm>

#include "client/awards/awardData.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/campaign/instanceData.h"
#include "client/guide/guideSteps.h"
#include "client/inn/draws.h"
#include "client/lineup/formationData.h"
#include "client/partner/leaving.h"
#include "client/player/playerInfo.h"
#include "model/enumerations.h"
#include "model/growthRules.h"

using namespace MainStepType;

namespace {

// The chain of a new role leads from stage to stage. Whoever has won the next one needs no lesson before it.
constexpr int stageAfter[] = {0, 1, 2, 2, 3, 4, 5, 5, 5, 5, 6, 7};
constexpr int firstLand = 3;

// Whether that head of the line-up is open, and the first one that nobody has taken.
bool isNextHead(int head) {
    return formationData.getUpFormationNum() == head - 1 && formationData.getOpenFormationNum() >= head;
}

template <class Test>
bool anybody(Test&& test) {
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& partner) { return test(*partner); });
}
bool isAdvanced(const Partner& partner) { return partner.getJinJie() > 0; }
bool hasStrongWeapon(const Partner& partner) {
    const auto weapon = partner.EquipmentBar.getPlayerItemByPos(EquipmentType::Weapon);
    return weapon && weapon->StrengthenLv > 0;
}
bool wearsTreasure(const Partner& partner) {
    return partner.EquipmentBar.getPlayerItemByPos(EquipmentType::FaBao) != nullptr;
}
bool bagHoldsTreasure() {
    return std::ranges::any_of(playerInfo.getBag().PlayerItemTable, [](const auto& place) {
        const ItemTemplate& item = place.second->ItemTemplateInfo;
        return item.type == ItemType::Equipment && item.subType == EquipmentType::FaBao;
    });
}

}  // namespace

int firstSubStep(int mainStep) {
    const int won = playerInfo.getCompleteInstanceID();
    if (mainStep <= BaoXiangLiQu && won >= stageAfter[mainStep]) return 0;
    switch (mainStep) {
        case ZhenRong:
            return isNextHead(2);
        case HuoBanJinJie:
            return !anybody(isAdvanced) && playerInfo.getGold() >= advanceCoins(0);
        case FuBen34Battle:
            return won == 3 ? 4 : 1;
        case DengJiLiBao:
            return awardData.hadLevelAward();
        case XianGuanChouJiang:
            return drawIsFree(XianGuanHuoBanType::YuanBao88);
        case HuoBanShangZhen:
            return isNextHead(3);
        case HuoBanShengJi:  // idle ones teach
            return !sparePartners(0).empty();
        case FuBen56Battle:
            return won == 5 ? 5 : 1;
        case BaoXiangLiQu:
            return instanceData.chestIsClaimed(firstLand, 1, 1) ? 4 : 1;
        case ZhuangBeiQiangHua:
            return !anybody(hasStrongWeapon);
        case DuoBao:
            return anybody(wearsTreasure) ? 0 : bagHoldsTreasure() ? 7 : 1;
        case JingYingFuBen:
            return playerInfo.getCompleteEliteInstanceID() == 0;
        default:
            return 1;
    }
}

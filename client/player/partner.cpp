/*
 * Fills a partner from its template row and derives from that row the exp his level needs, his
 * advance step and what he yields when consumed. Until a template is set, those last two read as
 * 0.
 */
#include "client/player/partner.h"

#include "client/partner/partnerInfoData.h"
#include "model/growthRules.h"

bool Partner::setPartnerItemID(std::uint16_t templateID, bool keepValues) {
    const PartnerItemInfo* info = partnerInfoData.getPartnerItemInfo(templateID);
    if (!info) return false;
    MobileItemID = templateID;
    MobileType = MobileType::Player;
    partnerItemInfo = info;
    // Looked up by the same fuid one step higher: at jinjie 2 it asks for 3.
    partnerNextJinJieInfo = partnerInfoData.getNextJinJiePartnertemplateData(info->fuid, info->jinjie + 1);
    Skill = info->skillID;
    if (keepValues) {
        // Must follow the partnerItemInfo assignment, because setLevel reads the quality from it.
        setLevel(level);  // another quality needs other exp
        return true;
    }

    HP = info->HP;
    Attack = info->Attack;
    Defense = info->Defense;
    Hit = 9500;
    Dodge = Critical = Block = Cure = BeCure = 0;
    AtkSpeed = info->atkSpeed;
    Pow = 0;
    level = 1;
    upgradeNeedExp = 0;
    strengthenLevel = 0;
    strengthenExp = 0;
    xingJi = info->xingji;
    xingJiExp = 0;
    return true;
}

void Partner::setLevel(std::uint16_t newLevel) {
    level = newLevel;
    if (partnerItemInfo)
        upgradeNeedExp = partnerInfoData.getUpGradNeedExpBy(level, partnerItemInfo->quality).value_or(0);
}

std::uint8_t Partner::getJinJie() const { return partnerItemInfo ? partnerItemInfo->jinjie : 0; }

std::uint32_t Partner::getShengJiDevoteExp() const { return partnerItemInfo ? devotedExp(*partnerItemInfo, level) : 0; }

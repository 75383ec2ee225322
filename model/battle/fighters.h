#pragma once
#include <string_view>

#include "model/battle/fight.h"
#include "model/partnerValues.h"

struct ItemTemplateRow;

// Fighters as the game tables make them.

// What a partner brings into a fight.
struct BattlePartner {
    const PartnerTemplateRow& partnerItemInfo;
    PartnerValues values;  // with all that he wears
    std::uint16_t AtkSpeed = 0;
    std::uint8_t xingJi = 0;
    std::vector<const ItemTemplateRow*> items;  // that he wears
};
Fight::Fighter partnerFighter(const BattlePartner& partner, std::uint8_t pos);

// A wave of monsters is written "<0,311><4,312>": slot 0 to 5, and who stands there. What can't be is left out.
std::vector<Fight::Fighter> monsterFighters(std::string_view wave);

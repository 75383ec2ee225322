/*
 * Sends the requests that put a piece on a partner, and supplies the figures for comparing pieces:
 * what a piece adds, what a partner has now and whether he counts among those who fight.
 */
#include "client/lineup/wear.h"

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lineup/formationData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"

// The piece has to lie in the bag, as its Pos is sent as the bag position to take it from. True
// means that the requests went out.
bool wear(const Partner& partner, const PlayerItem& item) {
    const auto partnerID = static_cast<std::uint32_t>(partner.partnerID);
    const std::uint8_t kind = item.ItemTemplateInfo.subType;
    if (partner.EquipmentBar.getPlayerItemByPos(kind)) {
        // A free place is needed although the new piece will leave one, because the old piece is
        // taken off first.
        const auto free = playerInfo.getBag().getFirstEmptyPos();
        if (!free) return alert.show(GameString::errorTip_bagIsFull), false;
        itemData.sendUnEquiped(partnerID, kind, static_cast<std::uint8_t>(*free));
    }
    itemData.sendEquiped(static_cast<std::uint8_t>(item.Pos), partnerID, kind);
    return true;
}

PartnerBonus bonusOf(const PlayerItem& item, const Partner& partner) {
    PartnerBonus bonus;
    bonus.wear(item.ItemTemplateInfo, item.StrengthenLv, xiLianJingLianData.recordOf(item),
               partner.partnerItemInfo->fuid);
    // Gems are added one by one on top of the piece; an id without a template adds nothing.
    for (const std::uint16_t gemID : item.BaoShiTemplateIDAry)
        if (const auto* const gem = itemTemplateData.getItemTemplate(gemID)) bonus.add(*gem, 0);
    return bonus;
}

bool fights(const Partner& partner) {
    return formationData.partnerIsFormation(partner.partnerID) || formationData.partnerIsYuanZhu(partner.partnerID);
}

// Given by position, so the order must match what PartnerValues expects.
PartnerValues valuesOf(const Partner& partner) {
    return {partner.HP, partner.Attack, partner.Defense, partner.Hit, partner.Dodge, partner.Critical, partner.Block};
}

#include "client/lineup/wear.h"

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "model/formationRules.h"

void wear(const Partner& partner, const PlayerItem& item) {
    const auto partnerID = static_cast<std::uint32_t>(partner.partnerID);
    const std::uint8_t kind = item.ItemTemplateInfo.subType;
    const auto free = playerInfo.getBag().getFirstEmptyPos();
    if (free && partner.EquipmentBar.getPlayerItemByPos(kind))
        itemData.sendUnEquiped(partnerID, kind, static_cast<std::uint8_t>(*free));
    itemData.sendEquiped(static_cast<std::uint8_t>(item.Pos), partnerID, kind);
}

PartnerBonus bonusOf(const PlayerItem& item, const Partner& partner) {
    PartnerBonus bonus;
    bonus.wear(item.ItemTemplateInfo, item.StrengthenLv, xiLianJingLianData.recordOf(item),
               partner.partnerItemInfo->fuid);
    for (const std::uint16_t gemID : item.BaoShiTemplateIDAry)
        if (const auto* const gem = itemTemplateData.getItemTemplate(gemID)) bonus.add(*gem, 0);
    return bonus;
}

bool fights(const Partner& partner) {
    return formationData.partnerIsFormation(partner.partnerID) || formationData.partnerIsYuanZhu(partner.partnerID);
}

PartnerValues valuesOf(const Partner& partner) {
    return {partner.HP, partner.Attack, partner.Defense, partner.Hit, partner.Dodge, partner.Critical, partner.Block};
}

namespace {

void addBench(PartnerValues& values, const Partner* leaving = nullptr) {
    for (const auto& [seat, partnerID] : formationData.getSmallPartnerAry())
        if (const auto partner = playerInfo.getPartner(partnerID); partner && partner.get() != leaving)
            lendFromBench(valuesOf(*partner), values);
}

// Bonds add to what equipment gives.
PartnerBonus bonusOf(const Partner& partner, const Partner& wearer) {
    PartnerBonus bonus;
    for (const auto& [kind, item] : wearer.EquipmentBar.PlayerItemTable) bonus.add(bonusOf(*item, partner));
    for (const auto& [bondID, name] : *partner.partnerItemInfo->XiaYuanTable)
        bonus.share[juXianTaiData.getXianYuanItem(bondID)->propType] += juXianTaiData.percentOf(bondID) * 100;
    return bonus;
}

// In the other one's clothes, and without the bench.
PartnerValues dressedAs(const Partner& wearer, const Partner& partner) {
    PartnerValues values = valuesOf(partner), help{};
    if (fights(partner)) addBench(help);
    values.HP -= help.HP, values.Attack -= help.Attack, values.Defense -= help.Defense;
    return bonusOf(partner, wearer).addedTo(bonusOf(partner, partner).takenFrom(values));
}

}  // namespace

PartnerValues valuesInPlaceOf(const Partner* replaced, const Partner& newcomer) {
    PartnerValues values = dressedAs(replaced ? *replaced : newcomer, newcomer);
    addBench(values, &newcomer);
    if (replaced && formationData.getSmallPartnerPos(newcomer.partnerID) > 0)  // they change seats, too
        lendFromBench(dressedAs(newcomer, *replaced), values);
    return values;
}

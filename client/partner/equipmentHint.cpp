/*
 * Answers whether a partner who is in use could now get one of the pieces listed for him in his
 * template, for one partner or for any in the player's sorted list; nothing is kept between calls.
 */
#include "client/partner/equipmentHint.h"

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"

bool checkPartnerEquipmentTiShi(const Partner& partner) {
    // Being in the formation or being the partner whose id playerInfo names is enough; for anybody
    // else no piece is looked at.
    const bool fights =
        formationData.partnerIsFormation(partner.partnerID) || partner.partnerID == playerInfo.getXianYuanPartnerID();
    return fights && std::ranges::any_of(partner.partnerItemInfo->SpecialEqupmentAdditions, [&](const auto* piece) {
               return itemTemplateData.checkTreeHadComposite(piece->itemID, partner.MobileItemID);
           });
}

bool anyPieceWaits() {
    return std::ranges::any_of(playerInfo.getSortPartnerAry(),
                               [](const auto& partner) { return checkPartnerEquipmentTiShi(*partner); });
}

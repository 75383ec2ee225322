// Partners are offered for soul points, or one of them inherits what another has become.
#include "model/packets/altar.h"

#include <set>

#include "model/altarRules.h"
#include "model/enumerations.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/quests.h"

using namespace packet;

namespace {

// The client offers nobody who fights, assists, sits on the bench or wears something.
void immolate(Account& account, const ImmolatePartner& request) {
    const std::set<std::uint32_t> partnerIDs(request.partners.begin(), request.partners.end());
    std::uint32_t daoHun = 0;
    for (const std::uint32_t partnerID : partnerIDs) {
        const OwnedPartner* const partner = findPartner(account, partnerID);
        if (!partner || !partner->equipment.empty() || isDeployed(account, partnerID)) return;
        daoHun += offeredWorth(*findPartnerTemplate(partner->templateID), partner->level, partner->totalExp);
    }
    removePartners(account, {partnerIDs.begin(), partnerIDs.end()});
    givePoint(account, PlayerPoint::PT_DaoHun, daoHun, false);
    count(account, Deed::sacrificed, static_cast<int>(partnerIDs.size()));
    account.send(PartnerImmolated{daoHun});
}
const Serves<immolate> servesImmolation;

bool mayInherit(const OwnedPartner& donor, const OwnedPartner& heir) {
    const PartnerTemplateRow &from = *findPartnerTemplate(donor.templateID),
                             &to = *findPartnerTemplate(heir.templateID);
    return from.fuid == to.fuid && from.quality > to.quality && donor.equipment.empty();
}

void inherit(Account& account, const ChuanCheng& request) {
    const OwnedPartner* const donor = findPartner(account, request.donorID);
    OwnedPartner* const heir = findPartner(account, request.heirID);
    if (!donor || !heir || !mayInherit(*donor, *heir)) return;
    if (request.paid) {
        const std::uint32_t saved = savedExp(*donor);  // whoever has inherited himself may have none
        if (account.of<Player>().info.vipLevel < keepingVipLevel ||
            (saved && !take(account, PlayerPoint::PT_YuanBao, keepingPrice)))
            return;
        givePoint(account, PlayerPoint::PT_DaoHun, saved);
    }
    heir->templateID = donor->templateID;
    leavePlace(account, request.donorID, request.heirID);
    // The client learns from the donor what the heir becomes, so the answer comes before he goes.
    account.send(request);
    removePartner(account, request.donorID);
}
const Serves<inherit> servesInheritance;

}  // namespace

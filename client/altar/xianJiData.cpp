/*
 * Sends the altar's two requests and hands each answer to the callback stored with its request.
 * The loading sign starts before a request leaves and ends with its answer. Offered partners
 * aren't removed here; for an inheritance, the heir is changed and the donor removed before the
 * callback runs.
 */
#include "client/altar/xianJiData.h"

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"

XianJiDataModule xianJiData;

void XianJiDataModule::sendImmolatePartner(const std::vector<std::uint32_t>& partnerIDs,
                                           std::function<void(std::uint32_t)> answered) {
    player_->immolated = std::move(answered);
    smallLoading.startLoading();
    clientNet.send(packet::ImmolatePartner{{partnerIDs.begin(), partnerIDs.end()}});
}

void XianJiDataModule::sendChuanCheng(std::uint32_t donorID, std::uint32_t heirID, bool paid,
                                      std::function<void()> answered) {
    player_->inherited = std::move(answered);
    smallLoading.startLoading();
    clientNet.send(packet::ChuanCheng{donorID, heirID, paid});
}

const Receives<&XianJiDataModule::receiveImmolatePartner> receivesImmolated{xianJiData};
void XianJiDataModule::receiveImmolatePartner(const packet::PartnerImmolated& answer) {
    smallLoading.endLoading();
    player_->immolated(answer.daoHun);
}

const Receives<&XianJiDataModule::receiveChuanCheng> receivesInherited{xianJiData};
void XianJiDataModule::receiveChuanCheng(const packet::ChuanCheng& answer) {
    smallLoading.endLoading();
    const auto donor = playerInfo.getPartner(answer.donorID), heir = playerInfo.getPartner(answer.heirID);
    // If either has gone, the callback isn't called and nothing changes.
    if (!donor || !heir) return;
    // The heir takes the template while the donor is still in the player's list. The callback
    // comes last, since showRisen() draws the heir as he is now.
    heir->setPartnerItemID(donor->MobileItemID, true);
    playerInfo.removePartner(answer.donorID);
    player_->inherited();
}

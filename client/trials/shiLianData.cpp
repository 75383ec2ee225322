/*
 * Looks up trials and their drops in the tables, and exchanges trial messages with the server. The
 * answer about open gates arrives through receivesOpen and is kept in player_, where isOpen and
 * isClosed read it.
 */
#include "client/trials/shiLianData.h"

#include <algorithm>

#include "client/lineup/formationData.h"
#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "model/campaign.h"

ShiLianDataModule shiLianData;

// The pointer leads into the module's own list, so callers may keep it. ShiLianTypeWindow counts
// numbers upwards until it gets nullptr.
const ShiLianRow* ShiLianDataModule::getShiLian(int race, int number) const {
    const auto trial = std::ranges::find_if(*shiLianItemInfoAry_, [=](const ShiLianRow& row) {
        return row.shiliantype == race && row.shiliannum == number;
    });
    return trial == shiLianItemInfoAry_->end() ? nullptr : &*trial;
}

std::vector<packet::Reward> ShiLianDataModule::dropsOf(const ShiLianRow& trial) const {
    std::vector<packet::Reward> drops;
    // Type and ID must both match, as the ID alone doesn't tell what kind of instance a drop
    // belongs to.
    for (const auto& [id, drop] : campaign->drops)
        if (drop.instanceType == trialDrops && drop.instanceID == trial.id) drops.push_back(drop.reward());
    return drops;
}

const Receives<&ShiLianDataModule::receiveShiLianOpen> receivesOpen{shiLianData};
void ShiLianDataModule::sendShiLianOpen() { clientNet.send(packet::RequestShiLianOpen{}); }

void ShiLianDataModule::sendShiLianChallenge(const ShiLianRow& trial, bool won) {
    packet::ShiLianChallenge report{trial.shiliantype, trial.shiliannum, won};
    // The line-up is read at the moment of sending, and the places themselves are left out.
    for (const auto& [place, partnerID] : formationData.getCurrShiLianPartnerFormationAry())
        report.lineUp.push_back(static_cast<std::uint32_t>(partnerID));
    clientNet.send(report);
}

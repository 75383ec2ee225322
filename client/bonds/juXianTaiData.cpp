#include "client/bonds/juXianTaiData.h"

#include <algorithm>

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/partner.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

JuXianTaiDataModule juXianTaiData;

const XianYuanRow* JuXianTaiDataModule::getXianYuanItem(std::uint16_t bondID) const {
    return xianYuanInfoAry.find(bondID);
}

const ShengXingRow* JuXianTaiDataModule::getShengXingInfo(std::uint8_t stars) const {
    return shengXingInfoAry.find(stars);
}

std::uint16_t JuXianTaiDataModule::getXianYuanStatus(std::uint16_t bondID) const {
    const auto* status = lookUp(player_->status, bondID);
    return status ? *status : std::uint16_t{XianYuanStatus::UnActived};
}

bool JuXianTaiDataModule::belongsToActiveBond(const Partner& partner) const {
    return std::ranges::any_of(*partner.partnerItemInfo->XiaYuanTable,
                               [this](const auto& bond) { return isActive(bond.first); });
}

void JuXianTaiDataModule::sendReceiveXianYuanAward(std::uint8_t bondID) {
    player_->claims = true;
    smallLoading.startLoading();
    clientNet.send(packet::ReceiveXianYuanAward{bondID});
}

// It also comes with each login.
const Receives<&JuXianTaiDataModule::receiveXianYuanRecord> receivesRecord{juXianTaiData};
void JuXianTaiDataModule::receiveXianYuanRecord(const packet::XianYuanRecord& record) {
    player_->claimed = record.claimed;
    if (std::exchange(player_->claims, false)) smallLoading.endLoading();
}

bool JuXianTaiDataModule::getLingQuStatusByID(std::uint16_t bondID) const {
    return bondID >= 1 && bondID <= 32 && (player_->claimed.value_or(0) >> (bondID - 1) & 1);
}

bool JuXianTaiDataModule::rewardWaits(std::uint16_t bondID) const {
    return player_->claimed && isActive(bondID) && !getLingQuStatusByID(bondID);
}

bool JuXianTaiDataModule::getXianYuanTiShi() const {
    return std::ranges::any_of(player_->status, [this](const auto& bond) { return rewardWaits(bond.first); });
}

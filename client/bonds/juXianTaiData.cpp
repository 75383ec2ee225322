/*
 * Keeps how far the player has come with each bond and which rewards he has claimed. From this and
 * the partners he owns it works out what a bond gives, which bonds a departure would cost and
 * which rewards wait, afresh on each call. Claiming only sends a request; the claimed bits change
 * when the server's record arrives.
 */
#include "client/bonds/juXianTaiData.h"

#include <algorithm>
#include <set>

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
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
    // A bond whose status was never set counts as not active.
    return status ? *status : std::uint16_t{XianYuanStatus::UnActived};
}

int JuXianTaiDataModule::membersWithout(const XianYuanRow& bond, const std::vector<std::int64_t>& leaving) {
    // Counts kinds, not partners: two partners of one kind fill one place, and one of them may
    // leave without changing the number.
    return static_cast<int>(std::ranges::count_if(bond.PartnerTemplateTable, [&](std::uint16_t kind) {
        return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& partner) {
            return partner->partnerItemInfo->fuid == kind && !std::ranges::count(leaving, partner->partnerID);
        });
    }));
}

int JuXianTaiDataModule::percentOf(std::uint16_t bondID) const {
    if (!isActive(bondID)) return 0;
    const XianYuanRow& bond = *getXianYuanItem(bondID);
    // Multiplied before dividing, because whole numbers drop the remainder: three of four members
    // at a propValue of 20 give 60 / 4 = 15.
    return membersWithout(bond, {}) * bond.propValue / static_cast<int>(bond.PartnerTemplateTable.size());
}

std::vector<const XianYuanRow*> JuXianTaiDataModule::bondsLost(const std::vector<std::int64_t>& partnerIDs) const {
    // A kind can be in both sets, when one partner of it goes and another stays; such a bond loses
    // nothing.
    std::set<std::uint16_t> going, staying;  // kinds
    for (const auto& partner : playerInfo.getSortPartnerAry())
        (std::ranges::count(partnerIDs, partner->partnerID) ? going : staying).insert(partner->partnerItemInfo->fuid);
    std::vector<const XianYuanRow*> lost;
    for (const auto& [bondID, bond] : xianYuanInfoAry.rows())
        if (isActive(bond.xianyuanID) && std::ranges::any_of(bond.PartnerTemplateTable, [&](std::uint16_t kind) {
                return going.contains(kind) && !staying.contains(kind);
            }))
            lost.push_back(&bond);
    return lost;
}

bool JuXianTaiDataModule::mayStillBond(const Partner& partner) const {
    const auto& bonds = *partner.partnerItemInfo->XiaYuanTable;
    // The check for an empty list is needed, as none_of is true for one.
    return partner.partnerItemInfo->quality > PartnerQuality::wood && !bonds.empty() &&
           std::ranges::none_of(bonds, [this](const auto& bond) { return getLingQuStatusByID(bond.first); });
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
    // A record that comes with the login answers no claim, so loading ends only if a claim had
    // started it.
    if (std::exchange(player_->claims, false)) smallLoading.endLoading();
}

bool JuXianTaiDataModule::getLingQuStatusByID(std::uint16_t bondID) const {
    // A value of 5, binary 101, means that bonds 1 and 3 are claimed. The range keeps the shift
    // within 32 bits, and without a record nothing counts as claimed.
    return bondID >= 1 && bondID <= 32 && (player_->claimed.value_or(0) >> (bondID - 1) & 1);
}

bool JuXianTaiDataModule::rewardWaits(std::uint16_t bondID) const {
    // Before the record arrives every active bond would look unclaimed, so none waits until then.
    return player_->claimed && isActive(bondID) && !getLingQuStatusByID(bondID);
}

bool JuXianTaiDataModule::getXianYuanTiShi() const {
    return std::ranges::any_of(player_->status, [this](const auto& bond) { return rewardWaits(bond.first); });
}

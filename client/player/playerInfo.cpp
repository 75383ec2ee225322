/*
 * Keeps the record of the logged-in player and answers questions about his points, partners,
 * shreds and server time. A UserInfo packet fills the record and the point array; later changes go
 * through the setters, and the lookups read the same player_ state. Lookups and filters walk the
 * partner list in its stored order, so sorting also decides which match comes first. After a
 * change to anything the sort compares, refreshSortPartnerAry has to run before that order is
 * right again.
 */
#include "client/player/playerInfo.h"

#include <algorithm>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/lineup/formationData.h"
#include "client/login/channel.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/settings/reminders.h"
#include "client/shops/shopData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/error.h"
#include "engine/lookUp.h"
#include "model/growthRules.h"
#include "model/playerPoints.h"

PlayerInfoModule playerInfo;

namespace {

// A partner without a template counts as fuid 0.
std::uint32_t fuidOf(const Partner& partner) { return partner.partnerItemInfo ? partner.partnerItemInfo->fuid : 0; }

template <class Matches>
std::shared_ptr<Partner> firstPartner(const PlayerInfoModule::PartnerAry& partners, Matches matches) {
    const auto found = std::ranges::find_if(partners, [&](const auto& partner) { return matches(*partner); });
    return found == partners.end() ? nullptr : *found;
}

void erasePartner(PlayerInfoModule::PartnerAry& partners, std::int64_t partnerID) {
    std::erase_if(partners, [&](const auto& partner) { return partner->partnerID == partnerID; });
}

const Receives<&PlayerInfoModule::receivePlayerInfo> receivesPlayerInfo{playerInfo};

}  // namespace

// It may come again while the player is in: what he owns stays. On another game server he is somebody else, but nobody
// changes in the middle of the game.
void PlayerInfoModule::receivePlayerInfo(const packet::UserInfo& info) {
    // The ID is 0 before the first record, so that one skips this block. While he is not yet in
    // the game, the old player is forgotten before the new record is written, so that the two
    // don't mix.
    if (getPlayerID() && getPlayerID() != info.playerID) {
        if (getIsLogined()) return engine::complain("the record of another player came: dropped");
        forgetPlayer();
    }
    player_->info = info;
    // Points go straight into the array, so the VIP level stays the one in the record;
    // setPlayerPoint would work it out anew.
    eachPoint(info, [this](int kind, std::uint32_t value) { player_->points[static_cast<std::size_t>(kind)] = value; });
    smallLoading.endLoading();
    tellChannelOfRole();
    sendAndroidNotify();
}

void PlayerInfoModule::setPlayerLv(std::uint16_t level) {
    player_->info.playerLv = level;
    // The row of the next level holds what this one needs: at level 30, maxExp is the exp of row
    // 31.
    const ExpTemplate* const next = itemTemplateData.getExpTemplate(level + 1);
    player_->info.maxExp = next ? next->exp : 0;
}

void PlayerInfoModule::setCurTask(std::uint16_t taskID, std::uint16_t progress) {
    player_->curTaskID = taskID;
    player_->curTaskValue = progress;
}

// ---- Points

std::uint32_t PlayerInfoModule::getPlayerPointByPointType(int kind) const {
    // A negative kind becomes a huge index, so the one comparison rejects it too. Kinds 0 to 22
    // have a slot; others read as 0.
    const auto index = static_cast<std::size_t>(kind);
    return index < player_->points.size() ? player_->points[index] : 0;
}

void PlayerInfoModule::setPlayerPoint(int kind, std::uint32_t value) {
    const auto index = static_cast<std::size_t>(kind);
    if (index < player_->points.size()) player_->points[index] = value;
    // The VIP level is derived from this total, so both change together.
    if (kind == PlayerPoint::PT_VipExp)
        player_->info.vipLevel = static_cast<std::uint8_t>(shopData.getLevelByVipExp(value));
}

bool PlayerInfoModule::isPointEnough(int kind, std::uint64_t amount, bool tell) const {
    // An exact balance is enough: 100 covers a price of 100.
    if (amount <= getPlayerPointByPointType(kind)) return true;
    if (tell) alert.show(GameString::errorTip_PriceType[static_cast<std::size_t>(kind)]);
    return false;
}

// ---- Partners

std::shared_ptr<Partner> PlayerInfoModule::getPartner(std::int64_t partnerID) const {
    return firstPartner(player_->partners, [&](const Partner& partner) { return partner.partnerID == partnerID; });
}

// With several copies of a template, the first in the list is returned; nullptr if he has none.
std::shared_ptr<Partner> PlayerInfoModule::getPartnerByTemplate(std::uint16_t templateID) const {
    return firstPartner(player_->partners, [&](const Partner& partner) { return partner.MobileItemID == templateID; });
}

std::shared_ptr<Partner> PlayerInfoModule::getPartnerByFuID(std::uint32_t fuid) const {
    return firstPartner(player_->partners, [&](const Partner& partner) { return fuidOf(partner) == fuid; });
}

void PlayerInfoModule::addPartner(const std::shared_ptr<Partner>& partner, bool noSort) {
    player_->partners.push_back(partner);
    // Whoever adds with noSort must sort afterwards; until then the newcomers stand at the end.
    if (!noSort) refreshSortPartnerAry();
}

void PlayerInfoModule::removePartner(std::int64_t partnerID) { erasePartner(player_->partners, partnerID); }

// The line-up, then the assistant, then the rest; each by aptitude, level and exp. Namesakes stand together.
void PlayerInfoModule::refreshSortPartnerAry() {
    PartnerAry sorted = player_->partners;  // the line-up looks into the list meanwhile
    // Descending order puts true before false and high numbers first. The ID is negated so that
    // the smaller one leads among equals: -5 comes before -9.
    std::ranges::stable_sort(sorted, std::greater{}, [this](const auto& partner) {
        const bool deployed = formationData.partnerIsFormation(partner->partnerID);
        const bool assists = !deployed && partner->partnerID == player_->assistPartnerID;
        return std::tuple(deployed, assists, partner->partnerItemInfo ? partner->partnerItemInfo->zizhi : 0,
                          partner->level, partner->currExp, partner->MobileItemID, -partner->partnerID);
    });
    player_->partners = std::move(sorted);
}

bool PlayerInfoModule::checkPartnerCount(int extra) const {
    if (static_cast<int>(player_->partners.size()) + extra < MaxPartnerCount) return true;
    alert.show(GameString::errorTip_partnerIsFull);
    return false;
}

PlayerInfoModule::PartnerAry PlayerInfoModule::getTwins(const Partner& partner) const {
    PartnerAry found;
    // A twin shares the fuid, is not the partner himself, has not advanced (step 0) and may be
    // deleted.
    std::ranges::copy_if(player_->partners, std::back_inserter(found), [&](const auto& other) {
        return other->partnerID != partner.partnerID && fuidOf(*other) == fuidOf(partner) && other->getJinJie() == 0 &&
               partnerInfoData.partnerCanDelete(other->partnerID);
    });
    return found;
}

PlayerInfoModule::PartnerAry PlayerInfoModule::getConsumePartnerAry(std::int64_t partnerID) const {
    PartnerAry found;
    std::ranges::copy_if(player_->partners, std::back_inserter(found), [=](const auto& partner) {
        return partner->partnerID != partnerID && partner->partnerItemInfo && isConsumable(*partner->partnerItemInfo) &&
               partnerInfoData.partnerCanDelete(partner->partnerID);
    });
    return found;
}

int PlayerInfoModule::getPartnerShredCountById(std::uint16_t templateID) const {
    // A lookup instead of operator[], which would add an empty entry for each template asked
    // about.
    const int* const count = lookUp(player_->shreds, templateID);
    return count ? *count : 0;
}

std::uint32_t PlayerInfoModule::getXianYuanPartnerID() const {
    // The stored ID can outlast the partner, so it counts only while he is still in the list.
    return getPartner(player_->assistPartnerID) ? player_->assistPartnerID : 0;
}

void PlayerInfoModule::setXianYuanPartnerID(std::uint32_t partnerID) {
    player_->assistPartnerID = partnerID;
    refreshSortPartnerAry();
}

// ---- Time

void PlayerInfoModule::setServerTimeMistake(std::uint32_t serverSeconds) {
    // Only the difference is kept. If the server says 1000 when the local clock reads 1060, a
    // local 1070 later gives 1010.
    player_->serverTimeMistake = serverSeconds - clock::now();
}

std::uint32_t PlayerInfoModule::getNowForServerTime() const {
    return static_cast<std::uint32_t>(clock::now() + player_->serverTimeMistake);
}

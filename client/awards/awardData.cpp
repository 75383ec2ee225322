/*
 * Keeps which awards the player has claimed and answers which of them wait. Requests leave the
 * stored claims alone; these change when the receive methods take in the server's replies. Gifts,
 * levels and check-in days are stored here, while the login award and the daily check-in are
 * looked up in timesCDConfigData. Claiming a login award and the check-in with an award also store
 * a callback, which their reply runs.
 */
#include "client/awards/awardData.h"

#include <algorithm>
#include <charconv>

#include "client/common/timesCDConfigData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"
#include "engine/utils.h"
#include "model/awards.h"

using namespace TimesCDType;

AwardDataModule awardData;

// True while the award can still be had, not once it has been received; the other methods named
// this way agree.
bool AwardDataModule::hadLoginAward() const { return timesCDConfigData.canUse(TCDT_LoginAward); }
bool AwardDataModule::hadCheckin() const { return timesCDConfigData.canUse(TCDT_Checkin); }

// Until the server has told which ones are claimed, none waits.
AwardState AwardDataModule::getLevelAward(int level) const {
    // No set at all differs from an empty one, which means that nothing is claimed yet. For a
    // player at level 20 with 10 in the set, 10 is claimed, 20 waits and 30 is closed.
    const auto& claimed = player_->claimedLevels;
    if (level > playerInfo.getPlayerLv() || !claimed) return AwardState::closed;
    return claimed->contains(level) ? AwardState::claimed : AwardState::waits;
}
bool AwardDataModule::hadLevelAward() const {
    return std::ranges::any_of(
        levelAwards(), [this](const AwardGroup& award) { return getLevelAward(award.number) == AwardState::waits; });
}

void AwardDataModule::forgetClaimedGifts() {
    // A claimed gift is only marked when the reply comes, so that the box can go on showing it.
    // This is where it goes.
    std::erase_if(player_->gifts, [](const auto& gift) { return gift.second.yiLingQu; });
}

// ---- Requests

void AwardDataModule::sendLoginAward(int day, std::function<void()> answered) {
    player_->loginAwardClaimed = std::move(answered);
    // The day travels as one byte, so it must lie between 0 and 255.
    clientNet.send(packet::ClaimLoginAward{static_cast<std::uint8_t>(day)});
}
void AwardDataModule::sendZaiXianActivity() { clientNet.send(packet::ClaimOnlineAward{}); }
void AwardDataModule::sendLevelAward(int level) {
    clientNet.send(packet::ClaimLevelAward{static_cast<std::uint16_t>(level)});
}
void AwardDataModule::sendKaiFuQianDao(int day, std::function<void()> answered) {
    player_->checkedIn = std::move(answered);
    clientNet.send(packet::CheckInForAward{static_cast<std::uint8_t>(day)});
}
void AwardDataModule::sendCheckin() { clientNet.send(packet::CheckIn{}); }
void AwardDataModule::sendMakeUpCheckin() {
    clientNet.send(packet::MakeUpCheckin{});
    timesCDConfigData.waitFor(TimesCDType::TCDT_MakeUpCheckin);  // the next one has another price
}
void AwardDataModule::sendReceiveCheckinAward(int award) {
    clientNet.send(packet::ClaimCheckinAward{static_cast<std::uint8_t>(award)});
}

// ---- What the server says

// New gifts join those that wait already.
const Receives<&AwardDataModule::receiveAwardList> receivesGifts{awardData};
void AwardDataModule::receiveAwardList(const packet::PlayerAwardList& list) {
    // An id that is held already gets a fresh entry, which also takes back its mark of being
    // claimed.
    for (const auto& award : list.awards) player_->gifts[award.awardID] = {award};
}

const Receives<&AwardDataModule::receiveAward> receivesClaimedGift{awardData};
void AwardDataModule::receiveAward(const packet::ReceiveAward& claimed) {
    // An id that isn't held is ignored.
    if (Gift* const gift = lookUp(player_->gifts, claimed.awardID)) gift->yiLingQu = true;
}

const Receives<&AwardDataModule::receiveLoginAward> receivesLoginAward{awardData};
// Only runs the callback; whether a login award waits is told by timesCDConfigData.
void AwardDataModule::receiveLoginAward(const packet::LoginAwardClaimed&) { player_->loginAwardClaimed(); }

const Receives<&AwardDataModule::receiveLevelAward> receivesLevelAwards{awardData};
void AwardDataModule::receiveLevelAward(const packet::LevelAwardsClaimed& claimed) {
    // Starts from an empty set each time, so the text must name all claimed levels and not just
    // the latest: "10,20" gives 10 and 20. A piece that is no number leaves level at 0, and 0 is
    // inserted.
    auto& levels = player_->claimedLevels.emplace();
    for (const std::string& text : split(claimed.levels, ',')) {
        int level = 0;
        std::from_chars(text.data(), text.data() + text.size(), level);
        levels.insert(level);
    }
}

const Receives<&AwardDataModule::receiveKaiFuQianDao> receivesCheckinWithAward{awardData};
// The stored days stay as they are; they come with the other check-in packets.
void AwardDataModule::receiveKaiFuQianDao(const packet::CheckedInForAward&) { player_->checkedIn(); }

const Receives<&AwardDataModule::receiveCheckinInfo> receivesCheckinInfo{awardData};
void AwardDataModule::receiveCheckinInfo(const packet::CheckinInfo& info) {
    player_->days = info.days;
    // One bit for each award, the first in the lowest: 5 means that awards 1 and 3 are claimed and
    // 2 is not.
    player_->checkinAwards = info.awards;
}
// The bodies of these three are in the class. Each overwrites the whole set of bits with the
// server's, so nothing is added up on this side.
const Receives<&AwardDataModule::receiveCheckin> receivesCheckin{awardData};
const Receives<&AwardDataModule::receiveMakeUpCheckin> receivesMadeUp{awardData};
const Receives<&AwardDataModule::receiveCheckinAward> receivesCheckinAward{awardData};

#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "engine/utils.h"
#include "model/packets/awards.h"
#include "model/packets/player.h"

// Something that can be claimed once: not yet, now, or done already.
enum class AwardState { closed, waits, claimed };

// What the player is given for coming, staying and growing, and what waits in the gift box.
struct AwardDataModule {
    // --- gift box: what was granted outside any screen
    struct Gift : packet::PlayerAwardList::Award {
        bool yiLingQu = false;  // has been claimed while the box shows
    };
    const std::map<std::uint32_t, Gift>& getGifts() const { return player_->gifts; }
    void forgetClaimedGifts();

    // --- for logging in, for the time online
    bool hadLoginAward() const;
    void sendLoginAward(int day, std::function<void()> answered);
    void sendZaiXianActivity();

    // --- for levels
    AwardState getLevelAward(int level) const;
    bool hadLevelAward() const;
    void sendLevelAward(int level);

    // --- check-ins
    bool hadCheckin() const;
    void sendKaiFuQianDao(int day, std::function<void()> answered);
    bool isCheckedIn(int day) const { return engine::IsSet(player_->days, static_cast<unsigned>(day - 1)); }
    bool isCheckinAwardClaimed(int award) const { return player_->checkinAwards >> (award - 1) & 1; }
    void sendCheckin();
    void sendMakeUpCheckin();
    void sendReceiveCheckinAward(int award);

    void receiveAwardList(const packet::PlayerAwardList& list);
    void receiveAward(const packet::ReceiveAward& claimed);
    void receiveLoginAward(const packet::LoginAwardClaimed&);
    void receiveLevelAward(const packet::LevelAwardsClaimed& claimed);
    void receiveKaiFuQianDao(const packet::CheckedInForAward&);
    void receiveCheckinInfo(const packet::CheckinInfo& info);
    void receiveCheckin(const packet::CheckedIn& answer) { player_->days = answer.days; }
    void receiveMakeUpCheckin(const packet::CheckinMadeUp& answer) { player_->days = answer.days; }
    void receiveCheckinAward(const packet::CheckinAwardClaimed& answer) { player_->checkinAwards = answer.awards; }

private:
    struct OfPlayer {
        std::map<std::uint32_t, Gift> gifts;  // by awardID
        std::optional<std::set<int>> claimedLevels;
        std::uint32_t days = 0;
        std::uint8_t checkinAwards = 0;
        OnAnswer<> loginAwardClaimed, checkedIn;
    };
    PerLogin<OfPlayer> player_;
};
extern AwardDataModule awardData;

#pragma once
#include <vector>

#include "model/enumerations.h"
#include "model/packets/player.h"
#include "model/playerPoints.h"
#include "server/account.h"

// What the player has, on the server. The functions here change it and tell his client:
//
//     if (!take(account, PlayerPoint::PT_YuanBao, 20)) return account.send(Refused{notEnough});
//     give(account, {GetGameItemType::Item, 126, 5});
//
// What is not to be bought or given stands in account.of<Player>().info and may be written directly.
struct Player {
    packet::UserInfo info{.gold = 20000,
                          .yuanBao = 500,
                          .playerLv = 1,
                          .bagCapacity = BagSlotCount,
                          .tiLi = fullStamina,
                          .daoHun = 60,  // his hero's first advance
                          .serverMark = "仙界",
                          .naiLi = 30,
                          .xiLianShi = 10};
    std::uint16_t headImageID = 0;
};
extern template struct Parts::KindOf<Player>;

std::uint32_t pointOf(Account& account, int point);  // PlayerPoint
// What a cost or a gain is: an item, a partner, shreds of one, or a point.
bool has(Account& account, const packet::Reward& cost);
// False, and nothing is taken, if the player has less.
bool take(Account& account, const packet::Reward& cost);
bool take(Account& account, int point, std::uint32_t amount);

// Whether the record can tell so much more of a point. Any other gain is no question of it.
bool pointHasRoom(Account& account, const packet::Reward& gain);
// False, and nothing is given, if bag or partners have no room for all of it. Exp brings levels. With `show` the client
// tells the player; leave it out when a window of the feature does.
bool give(Account& account, const std::vector<packet::Reward>& gains, bool show = true);
bool give(Account& account, const packet::Reward& gain, bool show = true);
// What a battle brings: all of it, whatever lies in the bag already, and without a word, since the settlement tells it.
// Partners come by addPartnerUnseen.
void giveWon(Account& account, const std::vector<packet::Reward>& gains);
void givePoint(Account& account, int point, std::uint32_t amount, bool show = true);

// Stamina and energy grow back, up to a limit. Called before they are told or taken.
void growTiLi(Account& account);
void growNaiLi(Account& account);

// Sends all that the client must know when the player comes in, or asks anew. A feature adds its own lists by
//     const AtLogin sendsMails{sendMails};
// what a new level changes by AtLevelUp, and what midnight changes for those who play then by AtNewDay. They run after
// record, partners and bag, in no fixed order.
void pushPlayer(Account& account);

template <class Moment>
class AccountMoment {
public:
    explicit AccountMoment(void (*call)(Account&)) : call_(call), next_(first_) { first_ = this; }
    AccountMoment(const AccountMoment&) = delete;
    AccountMoment& operator=(const AccountMoment&) = delete;
    static void callAll(Account& account) {
        for (const AccountMoment* each = first_; each; each = each->next_) each->call_(account);
    }

private:
    void (*call_)(Account&);
    const AccountMoment* next_;
    static inline constinit const AccountMoment* first_ = nullptr;
};
struct AtLogin : AccountMoment<AtLogin> {
    using AccountMoment::AccountMoment;
};
struct AtLevelUp : AccountMoment<AtLevelUp> {
    using AccountMoment::AccountMoment;
};
struct AtNewDay : AccountMoment<AtNewDay> {
    using AccountMoment::AccountMoment;
};
// At 21 o'clock, for everybody, whether he plays or not. A server that was away then makes up for it.
struct AtSettlement : AccountMoment<AtSettlement> {
    using AccountMoment::AccountMoment;
};
// When he has another name or head, for those who have been shown the last one.
struct AtNewLook : AccountMoment<AtNewLook> {
    using AccountMoment::AccountMoment;
};
// Every minute or so, for what changes with time.
struct AtHeartbeat : AccountMoment<AtHeartbeat> {
    using AccountMoment::AccountMoment;
};

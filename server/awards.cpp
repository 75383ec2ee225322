// Awards for logging in, for the time online, for levels, and the check-ins.
#include "server/awards.h"

#include <algorithm>
#include <bit>
#include <set>

#include "engine/lookUp.h"
#include "model/awards.h"
#include "model/packets/awards.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

// ---- Logging in

void claimLogin(Account& account, const ClaimLoginAward& request) {
    const int day = loginAwardDay(timesUsed(account, TCDT_LoginAward));
    if (request.day == day && useTimes(account, TCDT_LoginAward))
        grant(account, awardOf(loginAwards(), day), "登录奖励");
    else if (request.day >= day)
        return sendTimes(account);  // too early
    account.send(LoginAwardClaimed{});
}
const Serves<claimLogin> servesLoginAward;

// ---- Time online

// The first of a day begins to wait when the player comes.
struct OnlineDay {
    int day = 0;
};
void beginOnlineDay(Account& account) {
    OnlineDay& online = account.of<OnlineDay>();
    if (std::exchange(online.day, gameDay()) != gameDay()) waitFor(account, TCDT_ZaiXianActivity, 5 * 60);
}
const AtLogin countsFromLogin{beginOnlineDay};
// The one that lies ready gives way to the new day's first, which lies ready too.
const AtNewDay countsFromMidnight{[](Account& account) {
    if (hasWaited(account, TCDT_ZaiXianActivity)) account.of<OnlineDay>().day = gameDay();
    beginOnlineDay(account);
}};

void claimOnline(Account& account, const ClaimOnlineAward&) {
    constexpr int minutes[] = {5, 10, 15, 20, 30, 40};
    const int claimed = timesUsed(account, TCDT_ZaiXianActivity);
    if (!useTimes(account, TCDT_ZaiXianActivity)) return sendTimes(account);
    grant(account, awardOf(onlineAwards(), onlineAwardNumber(claimed)), "在线奖励");
    const std::size_t next = std::min<std::size_t>(claimed + 1, std::size(minutes) - 1);
    waitFor(account, TCDT_ZaiXianActivity, minutes[next] * 60);
}
const Serves<claimOnline> servesOnlineAward;

// ---- Levels

struct ClaimedLevels {
    std::set<int> levels;
};
void sendLevels(Account& account) {
    LevelAwardsClaimed answer;
    for (const int level : account.of<ClaimedLevels>().levels)
        answer.levels += (answer.levels.empty() ? "" : ",") + std::to_string(level);
    account.send(answer);
}
const AtLogin sendsLevels{sendLevels};

void claimLevel(Account& account, const ClaimLevelAward& request) {
    const auto& awards = awardOf(levelAwards(), request.level);
    if (!awards.empty() && request.level <= account.of<Player>().info.playerLv &&
        account.of<ClaimedLevels>().levels.insert(request.level).second)
        grant(account, awards, "等级礼包");
    sendLevels(account);
}
const Serves<claimLevel> servesLevelAward;

// ---- Check-ins. One a day serves the awards of thirty days and the month's calendar.

struct Checkins {
    int firstDay = 0;
    std::uint32_t days = 0;
    std::uint8_t awards = 0;
};

void sendCheckins(Account& account) {
    const Checkins& checkins = account.of<Checkins>();
    account.send(CheckinInfo{checkins.days, checkins.awards});
}
const AtLogin sendsCheckins{sendCheckins};

bool checkIn(Account& account) {
    if (!useTimes(account, TCDT_Checkin)) return false;
    grant(account, awardOf(checkinAwards(), timesUsed(account, TCDT_Checkin)), "签到奖励");
    Checkins& checkins = account.of<Checkins>();
    if (!checkins.firstDay || checkins.firstDay > gameDay()) checkins.firstDay = gameDay();  // the clock was ahead
    const int day = gameDay() - checkins.firstDay;
    // After the calendar's end each one fills its last gap: the player sees that it counts. Who has travelled west may
    // have checked in on this day already, and fills the first.
    const std::uint32_t missed = ~checkins.days & ((1u << checkinDays) - 1);
    const std::uint32_t mark = day < checkinDays ? 1u << day : std::bit_floor(missed);
    checkins.days |= mark & checkins.days ? missed & -missed : mark;
    sendCheckins(account);
    return true;
}

void checkInForAward(Account& account, const CheckInForAward& request) {
    if (request.day > timesUsed(account, TCDT_Checkin) + 1 ||
        (request.day == timesUsed(account, TCDT_Checkin) + 1 && !checkIn(account)))
        return sendTimes(account);
    account.send(CheckedInForAward{});
}
const Serves<checkInForAward> servesCheckinForAward;

void checkInMonth(Account& account, const CheckIn&) {
    checkIn(account);
    account.send(CheckedIn{account.of<Checkins>().days});
}
const Serves<checkInMonth> servesCheckin;

// The first day that was missed, with what it would have brought.
void makeUp(Account& account, const MakeUpCheckin&) {
    Checkins& checkins = account.of<Checkins>();
    const int today = std::min(gameDay() - checkins.firstDay, checkinDays);
    for (int day = 0; checkins.firstDay && day < today; ++day) {
        if (checkins.days >> day & 1) continue;
        if (!useTimes(account, TCDT_MakeUpCheckin)) break;
        checkins.days |= 1u << day;
        grant(account, awardOf(checkinAwards(), day + 1), "补签奖励");
        break;
    }
    sendTimes(account);  // also who had nothing to make up waits for them
    account.send(CheckinMadeUp{checkins.days});
}
const Serves<makeUp> servesMakingUp;

void claimChest(Account& account, const ClaimCheckinAward& request) {
    Checkins& checkins = account.of<Checkins>();
    const int days = timesUsed(account, TCDT_Checkin) + timesUsed(account, TCDT_MakeUpCheckin);
    const std::size_t index = std::size_t{request.award} - 1;
    if (index < checkinChests.size() && days >= checkinChests[index].days && !(checkins.awards >> index & 1)) {
        checkins.awards |= static_cast<std::uint8_t>(1 << index);
        grant(account, {{GetGameItemType::Item, checkinChests[index].itemID, 1}}, "累计签到奖励");
    }
    account.send(CheckinAwardClaimed{checkins.awards});
}
const Serves<claimChest> servesCheckinChests;

}  // namespace

bool hadAllCheckins(Account& account) {
    return timesUsed(account, TCDT_Checkin) >= checkinDays &&
           account.of<Checkins>().awards == (1 << checkinChests.size()) - 1;
}

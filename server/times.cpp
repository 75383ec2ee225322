/*
 * Keeps counters for each account: how many uses are left, how many were made, and the second
 * until which the next has to wait. Counters are looked up through recordOf, which creates a
 * missing one from its rule, renews all when the day has changed and cuts waits that are too long,
 * so reading one may change it. The functions that change a counter then send it to the client.
 * Some counters are shops: using one pays its price and adds a use to another.
 */
#include "server/times.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <map>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/script.h"
#include "model/awards.h"
#include "model/enumerations.h"
#include "model/packets/player.h"
#include "model/packets/timesPackets.h"
#include "model/tables/timesTables.h"
#include "server/gameServer.h"
#include "server/player.h"

namespace {

const engine::GameTable<&TimesRule::timesCDkey> rules{"xml/timescdconfig.xml"};
const engine::GameList<VipExtraTimes> vipExtra{"xml/vipextratimes.xml"};

using Record = packet::PlayerTimesCollection::Record;

struct Times {
    int day = -1;
    std::map<int, Record> records;
};

std::uint16_t usesADay(Account& account, const TimesRule& rule) {
    return static_cast<std::uint16_t>(rule.times + extraTimesOf(account, rule.timesCDkey));
}

// What is waited for goes on over midnight.
void beginDay(Account& account, Record& record) {
    using namespace TimesCDType;
    // The first group keeps both its numbers. In the default case unused uses don't add up: the
    // uses made go back to 0, and the uses left are set anew below.
    switch (record.type) {
        case TCDT_FirstRecharge:
        case TCDT_YueKa:
        case TCDT_ReceiveMonthPack:
        case TCDT_ReceiveXuYuanAward:
        case TCDT_MakeUpCheckin:
            return;  // once, or until the feature gives more
        case TCDT_LoginAward:
        case TCDT_Checkin:
            // One more each day, up to the last; the uses made tell how far the player has come.
            record.refreshNum = record.hadUsedNum < (record.type == TCDT_Checkin ? checkinDays : loginAwardDays);
            return;
        default:
            record.hadUsedNum = 0;
    }
    if (const TimesRule* const rule = rules.find(record.type)) record.refreshNum = usesADay(account, *rule);
}

// Seconds between two uses.
int waitAfter(int key) {
    // These come again with the next day, and their screens look at nothing else.
    if (key == TimesCDType::TCDT_Checkin || key == TimesCDType::TCDT_YueKa)
        return static_cast<int>(midnight(gameDay() + 1) - engine::clock::now());
    const TimesRule* const rule = rules.find(static_cast<std::uint32_t>(key));
    // atoi gives 0 if the text doesn't begin with a number, and 0 means no wait.
    return rule ? std::atoi(rule->cd.c_str()) : 0;
}

// As it stands today; nullptr for a counter without a rule.
Record* recordOf(Account& account, int key) {
    const TimesRule* const rule = rules.find(static_cast<std::uint32_t>(key));
    if (!rule) return nullptr;
    Times& times = account.of<Times>();
    // All records share one day, so they are renewed together at the first look on another day,
    // even if the clock was set back.
    if (times.day != gameDay()) {
        times.day = gameDay();
        for (auto& [type, record] : times.records) beginDay(account, record);
    }
    // A std::map doesn't move its records, so the pointer returned stays good while other counters
    // are added.
    const auto [record, isNew] = times.records.try_emplace(key);
    if (isNew) record->second = {rule->timesCDkey, usesADay(account, *rule)};
    // Whoever played while the clock was ahead doesn't wait until then.
    constexpr int longestOnline = 40 * 60;  // the only wait without a rule
    const int longest = key == TimesCDType::TCDT_ZaiXianActivity ? longestOnline : waitAfter(key);
    const auto latest = static_cast<std::uint32_t>(engine::clock::now() + longest);
    // With a wait of 600 seconds, an endTime 5000 seconds ahead comes down to 600 ahead; a nearer
    // one stays.
    record->second.endTime = std::min(record->second.endTime, latest);
    return &record->second;
}

void tell(Account& account, const Record& record) { account.send(packet::PlayerTimesCollection{{record}}); }

const AtNewDay renewsTimes{sendTimes};

// More uses of a counter are bought by using another one, most only when none is left.
struct Purchase {
    int bought, counter;
    bool sellsAlways = false;
};
constexpr Purchase purchases[] = {
    {TimesCDType::TCDT_BuyEliteInstanceBattleTimes, TimesCDType::TCDT_EliteInstanceBattleTimes},
    {TimesCDType::TCDT_BuyYaoQianShuBattleTimes, TimesCDType::TCDT_YaoQianShuBattleTimes},
    {TimesCDType::TCDT_BuyJingYanBaoWuBattleTimes, TimesCDType::TCDT_JingYanBaoWuBattleTimes},
    {TimesCDType::TCDT_GuildBuyAtkCount, TimesCDType::TCDT_GuildDungeonAtk},
    {TimesCDType::TCDT_BuyQiangWeiZhi, TimesCDType::TCDT_QiangWeiZhi, true},
    {TimesCDType::TCDT_BuyChallengeCountDTT, TimesCDType::TCDT_ChallengeCountDTT},
    {TimesCDType::TCDT_BuyResetCountDTT, TimesCDType::TCDT_ResetCountDTT},
    {TimesCDType::TCDT_BuyAreaChallengeTimes, TimesCDType::TCDT_ArenaChallenge, true},
    {TimesCDType::TCDT_BuySnatchTimes, TimesCDType::TCDT_Snatch, true},
    {TimesCDType::TCDT_BuyChallengerTimes, TimesCDType::TCDT_FSBChallenge},
    {TimesCDType::TCDT_DNTG_BuyRefresh, TimesCDType::TCDT_DNTG_Refresh, true},
};
void buyTimes(Account& account, const packet::BuyTimes& request) {
    const auto* const purchase = std::ranges::find(purchases, int{request.timesType}, &Purchase::bought);
    if (purchase == std::end(purchases)) return;
    const bool sells = purchase->sellsAlways || timesLeft(account, purchase->counter) == 0;
    // useTimes charges the price, so it must come after the check whether anything is sold.
    if (sells && useTimes(account, request.timesType)) addTimes(account, purchase->counter, 1);
}
const Serves<buyTimes> servesPurchases;

// `server day` begins the next one, `server day 21` its 21st hour. The first second of either is over.
const engine::ServerWord dayWord("day", [](const std::vector<std::string>& words) {
    engine::clock::skipTo(atHour(gameDay() + 1, words.empty() ? 0 : std::stoi(words[0])) + 1);
});

}  // namespace

int gameDay() {
    // Counts calendar days by the local date, so 2 January 1970 is 1 and the number changes at
    // local midnight.
    const engine::clock::Date date = engine::clock::localDate(engine::clock::now());
    const std::chrono::sys_days day = std::chrono::year(date.year) / date.month / date.day;
    return static_cast<int>(day.time_since_epoch().count());
}

// The first day of all was a Thursday.
int gameWeek() { return (gameDay() + 3) / 7; }

std::int64_t midnight(int day) { return atHour(day, 0); }

std::int64_t atHour(int day, int hour) {
    const engine::clock::Date today = engine::clock::localDate(engine::clock::now());
    // The difference in days is added to the day of the month and may leave the month: on the
    // 31st, tomorrow is day 32. fromLocalDate has to carry that over.
    return engine::clock::fromLocalDate({today.year, today.month, today.day + day - gameDay(), hour});
}

int settledDay() {
    constexpr int settling = 21;
    const int today = gameDay();
    return engine::clock::now() < atHour(today, settling) ? today - 1 : today;
}

int extraTimesOf(Account& account, int key) { return extraTimes(*vipExtra, key, account.of<Player>().info.vipLevel); }

int timesLeft(Account& account, int key) {
    const auto* const record = recordOf(account, key);
    return record ? record->refreshNum : 0;
}

bool useTimes(Account& account, int key) {
    constexpr int early = 1;  // the client's clock may be a second ahead
    auto* const record = recordOf(account, key);
    // Whatever can refuse comes before the first change to the record, and taking the cost comes
    // last of it.
    if (!record || !record->refreshNum || record->endTime > engine::clock::now() + early) return false;
    // There is a record, so recordOf has found this rule already and the pointer can't be null.
    const TimesRule& rule = *rules.find(static_cast<std::uint32_t>(key));
    // The price goes by the uses made before this one, so it is read before the count goes up.
    const std::uint32_t cost = rule.costAfter(record->hadUsedNum);
    if (cost && !take(account, rule.pointType, cost)) return false;
    --record->refreshNum;
    ++record->hadUsedNum;
    if (const int wait = waitAfter(key)) record->endTime = static_cast<std::uint32_t>(engine::clock::now() + wait);
    tell(account, *record);
    return true;
}

bool useTimes(Account& account, int key, const packet::Reward& price) {
    // The order matters: `has` takes nothing, so a price that is too high is noticed before a use
    // is spent.
    return has(account, price) && useTimes(account, key) && take(account, price);
}

bool startWait(Account& account, int key, int early) {
    auto* const record = recordOf(account, key);
    if (!record || record->endTime > engine::clock::now() + early) return false;
    record->endTime = static_cast<std::uint32_t>(engine::clock::now() + waitAfter(key));
    tell(account, *record);
    return true;
}

void addTimes(Account& account, int key, int more) {
    auto* const record = recordOf(account, key);
    if (!record) return;
    // The sum is cut to 16 bits, so callers have to keep it between 0 and 65535.
    record->refreshNum = static_cast<std::uint16_t>(record->refreshNum + more);
    tell(account, *record);
}

void renewTimes(Account& account, int key) {
    auto* const record = recordOf(account, key);
    if (!record) return;
    // Counters that keep their numbers overnight keep them here too, and a running wait isn't
    // ended.
    beginDay(account, *record);
    tell(account, *record);
}

int timesUsed(Account& account, int key) {
    const auto* const record = recordOf(account, key);
    return record ? record->hadUsedNum : 0;
}

void countUse(Account& account, int key) {
    auto* const record = recordOf(account, key);
    if (!record) return;
    ++record->hadUsedNum;
    tell(account, *record);
}

bool hasWaited(Account& account, int key) {
    const auto* const record = recordOf(account, key);
    return record && record->endTime <= engine::clock::now();
}

void waitFor(Account& account, int key, int seconds) {
    auto* const record = recordOf(account, key);
    if (!record) return;
    // Replaces a running wait, be it longer or shorter. If this one is longer than the counter's
    // usual wait, recordOf cuts it at the next look: 900 seconds on a rule of 600 become 600.
    record->endTime = static_cast<std::uint32_t>(engine::clock::now() + seconds);
    tell(account, *record);
}

void sendTimes(Account& account) {
    packet::PlayerTimesCollection all;
    for (const auto& [key, rule] : rules.rows())
        if (const auto* const record = recordOf(account, static_cast<int>(key))) all.records.push_back(*record);
    account.send(all);
}

void changeVipLevel(Account& account, int level) {
    std::uint8_t& held = account.of<Player>().info.vipLevel;
    for (const auto& [id, rule] : rules.rows()) {
        const int key = rule.timesCDkey;
        Record& record = *recordOf(account, key);
        const int more = extraTimes(*vipExtra, key, level) - extraTimes(*vipExtra, key, held);
        // A lower level takes uses away, but not below 0: with 1 left and 2 fewer a day, 0 remain.
        record.refreshNum = static_cast<std::uint16_t>(std::max(0, record.refreshNum + more));
    }
    // Must come after the loop. recordOf gives a new record the uses of the level held so far, and
    // the difference is added to it: with 3 by the rule and extras going from 1 to 2, that is 4
    // and then 5. Were the new level set first, the difference would be 0 and counters already
    // there would gain nothing.
    held = static_cast<std::uint8_t>(level);
    sendTimes(account);
}

#include "server/times.h"

#include <chrono>
#include <cstdlib>
#include <map>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "model/packets/timesPackets.h"
#include "model/tables/timesTables.h"
#include "server/player.h"

namespace {

const engine::GameTable<&TimesRule::timesCDkey> rules{"xml/timescdconfig.xml"};
const engine::GameList<VipExtraTimes> vipExtra{"xml/vipextratimes.xml"};

struct Times {
    int day = -1;
    std::map<int, packet::PlayerTimesCollection::Record> records;
};

// As it stands today; nullptr for a counter without a rule. What is waited for goes on over midnight.
packet::PlayerTimesCollection::Record* recordOf(Account& account, int key) {
    const TimesRule* const rule = rules.find(static_cast<std::uint32_t>(key));
    if (!rule) return nullptr;
    Times& times = account.of<Times>();
    if (times.day != gameDay()) {
        times.day = gameDay();
        std::erase_if(times.records, [](const auto& each) { return each.second.endTime <= engine::clock::now(); });
    }
    const auto [record, isNew] = times.records.try_emplace(key);
    if (isNew) {
        record->second.type = rule->timesCDkey;
        record->second.refreshNum =
            static_cast<std::uint16_t>(rule->times + extraTimes(*vipExtra, key, account.of<Player>().info.vipLevel));
    }
    return &record->second;
}

void tell(Account& account, const packet::PlayerTimesCollection::Record& record) {
    account.send(packet::PlayerTimesCollection{{record}});
}

}  // namespace

int gameDay() {
    const engine::clock::Date date = engine::clock::localDate(engine::clock::now());
    const std::chrono::sys_days day = std::chrono::year(date.year) / date.month / date.day;
    return static_cast<int>(day.time_since_epoch().count());
}

// The first day of all was a Thursday.
int gameWeek() { return (gameDay() + 3) / 7; }

int timesLeft(Account& account, int key) {
    const auto* const record = recordOf(account, key);
    return record ? record->refreshNum : 0;
}

bool useTimes(Account& account, int key) {
    auto* const record = recordOf(account, key);
    if (!record || !record->refreshNum || record->endTime > engine::clock::now()) return false;
    const TimesRule& rule = *rules.find(static_cast<std::uint32_t>(key));
    const std::uint32_t cost = rule.costAfter(record->hadUsedNum);
    if (cost && !take(account, rule.pointType, cost)) return false;
    --record->refreshNum;
    ++record->hadUsedNum;
    if (const int wait = std::atoi(rule.cd.c_str()))
        record->endTime = static_cast<std::uint32_t>(engine::clock::now() + wait);
    tell(account, *record);
    return true;
}

void addTimes(Account& account, int key, int more) {
    auto* const record = recordOf(account, key);
    if (!record) return;
    record->refreshNum = static_cast<std::uint16_t>(record->refreshNum + more);
    tell(account, *record);
}

void sendTimes(Account& account) {
    packet::PlayerTimesCollection all;
    for (const auto& [key, rule] : rules.rows())
        if (const auto* const record = recordOf(account, static_cast<int>(key))) all.records.push_back(*record);
    account.send(all);
}

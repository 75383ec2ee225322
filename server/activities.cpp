// When activities run: by a table, or because a script says so.
#include "server/activities.h"

#include <cstdlib>
#include <map>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/script.h"
#include "model/packets/activities.h"
#include "model/tables/activityTables.h"
#include "server/awards.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/times.h"

namespace {

struct ActivityTimesRow {
    std::uint8_t activityID = 0;
    int every = 0, from = 0;  // both 0 for one that comes once a year
    int month = 0, day = 0;
    int days = 0;
    int hour = 0, hours = 0;  // of each of these days; 0 hours for all of it
};
const engine::GameTable<&ActivityTimesRow::activityID> schedule{"server/activityTimes.xml"};
const engine::GameTable<&ActivityRow::activityID> activities{"xml/activity.xml"};

// What a script has begun, for all players.
struct BegunActivities {
    std::map<int, std::int64_t> starts, ends;
};

ActivityPeriod once(const ActivityTimesRow& row, int year) {
    return {engine::clock::fromLocalDate({year, row.month, row.day}),
            engine::clock::fromLocalDate({year, row.month, row.day + row.days})};
}

void tell(Account& account) {
    packet::ActivityTimes times;
    for (const auto& [id, row] : activities.rows()) {
        if (row.activityID == ActivityID::Checkin && hadAllCheckins(account)) continue;  // it is over for him
        const ActivityPeriod period = activityPeriod(static_cast<int>(id));
        if (period.end)
            times.activities.push_back(
                {row.activityID, static_cast<std::uint32_t>(period.end), static_cast<std::uint32_t>(period.start)});
    }
    account.send(times);
}
const AtLogin tellsAtLogin{tell};
const AtNewDay tellsAtMidnight{tell};

// `server activity 53 600` runs one for ten minutes, 0 ends what a script has begun.
const engine::ServerWord activityWord("activity", [](const std::vector<std::string>& words) {
    GameServer& server = GameServer::running();
    const int id = std::stoi(words.at(0));
    auto& begun = server.of<BegunActivities>();
    begun.starts[id] = engine::clock::now() - 1;
    begun.ends[id] = engine::clock::now() + std::stoi(words.at(1));
    // What begins or ends at midnight otherwise, does so now.
    for (Account& account : server.accounts())
        if (account.session) AtNewDay::callAll(account);
});

}  // namespace

ActivityPeriod activityPeriod(int activityID) {
    const std::int64_t now = engine::clock::now();
    auto& begun = GameServer::running().of<BegunActivities>();
    if (const auto end = begun.ends.find(activityID); end != begun.ends.end() && now < end->second)
        return {begun.starts[activityID], end->second};

    const ActivityTimesRow* const row = schedule.find(static_cast<std::uint32_t>(activityID));
    if (!row) return {};
    if (!row->every) {
        const int year = engine::clock::localDate(now).year;
        const ActivityPeriod thisYear = once(*row, year);
        return now < thisYear.end ? thisYear : once(*row, year + 1);
    }
    const int into = (gameDay() - row->from) % row->every;
    const bool today = into < row->days;
    const int start = gameDay() - into + (today ? 0 : row->every);
    if (!row->hours) return {midnight(start), midnight(start + row->days)};
    const int day = today ? gameDay() : start;
    return {atHour(day, row->hour), atHour(day, row->hour + row->hours)};
}

bool isSamePeriod(std::int64_t since, std::int64_t start) {
    constexpr std::int64_t zonesApart = 26 * 3600;
    return std::abs(since - start) <= zonesApart;
}

bool activityRuns(int activityID) {
    const ActivityPeriod period = activityPeriod(activityID);
    return period.start < engine::clock::now() && engine::clock::now() < period.end;
}

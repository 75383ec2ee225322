#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/client.h"
#include "engine/gameTable.h"

// Notices that the phone shows every day at the same time, to call the player back (xml/tuisong.xml).
struct Reminder {
    std::uint8_t id = 0;
    int ts_time1 = 0, ts_time2 = 0, ts_time3 = 0;  // hour, minute, second
    std::string ts_des;
};
extern GameList<Reminder> tuiSongInfoAry;

// Seconds from now until the next one; the minute that runs counts as over.
std::int64_t secondsUntil(const Reminder& reminder);

// --- Android shows them by itself. It knows two, which it is told when the player has come in.
void sendAndroidNotify();
void switchAndroidReminders(bool on);
// iOS is told the next ones whenever the game goes into the background.

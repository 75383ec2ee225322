/*
 * Hands the daily reminders of the table to the phone. When the game goes inactive, iOS gets every
 * row with its delay in seconds, provided an account name is known and reminders are on. Android
 * gets times and texts of the first two rows instead, and is switched separately.
 */
#include "client/settings/reminders.h"

#include "client/login/device.h"
#include "client/login/loginData.h"
#include "client/settings/sheZhiWindow.h"
#include "engine/clock.h"
#include "engine/events.h"
#include "engine/phone.h"

GameList<Reminder> tuiSongInfoAry{"xml/tuisong.xml"};

namespace {

void tellIOS() {
    if (!onIOS() || loginData.accountName.empty() || !sheZhiWindow.getPushMsg()) return;
    for (const Reminder& reminder : *tuiSongInfoAry)
        phone->callBridge("LocalNotiInterface", "notify",
                          {{"content", reminder.ts_des}, {"delay", secondsUntil(reminder)}});
}
// The value is of no use; initialising it registers the listener at start-up.
const bool listens = [] {
    events.onActive([](bool active) {
        if (!active) tellIOS();
    });
    return true;
}();

}  // namespace

std::int64_t secondsUntil(const Reminder& reminder) {
    const clock::Date now = clock::localDate(clock::now());
    const int minutes = (reminder.ts_time1 - now.hour) * 60 + reminder.ts_time2 - now.minute;
    const std::int64_t seconds = minutes * 60 + reminder.ts_time3 - now.second;
    // At 12:30:10, a reminder for 12:31:00 is 50 seconds away, but one for 12:30:40 has minutes 0
    // and moves to tomorrow, 86430 seconds.
    return minutes > 0 ? seconds : seconds + 24 * 60 * 60;
}

void sendAndroidNotify() {
    if (!onAndroid() || tuiSongInfoAry->size() < 2) return;
    const Reminder &first = (*tuiSongInfoAry)[0], &second = (*tuiSongInfoAry)[1];
    // Arguments go by position: both minutes, both hours, both texts.
    phone->callStatic(channelClass, "setNotificateContent",
                      {first.ts_time2, second.ts_time2, first.ts_time1, second.ts_time1, first.ts_des, second.ts_des});
}

void switchAndroidReminders(bool on) {
    if (onAndroid()) phone->callStatic(channelClass, "doStopResumePush", {on ? 2 : 1});
}

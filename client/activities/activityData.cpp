/*
 * Keeps the start and end times of activities that arrive in packets and tells the screens when
 * one begins or ends. A packet stores the times and starts a watch, which once a second compares
 * the running activities with those it saw before. activityTimeCount shows the time left, or that
 * the activity is over.
 */
#include "client/activities/activityData.h"

#include "client/common/countDown.h"
#include "client/lib/askFor.h"
#include "client/lib/screen.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/layout.h"
#include "engine/textLabel.h"
#include "model/tables/activityTables.h"

ActivityDataModule activityData;

static const GameTable<&ActivityRow::activityID> activities{"xml/activity.xml"};

bool ActivityDataModule::checkActivityOpening(std::uint8_t activityID) const {
    const Times* const times = lookUp(player_->times, activityID);
    const auto now = playerInfo.getNowForServerTime();
    // Both ends are exclusive, and an activity without known times counts as closed.
    return times && times->startTime < now && now < times->endTime;
}

std::int64_t ActivityDataModule::getActivityRemainTime(std::uint8_t activityID) const {
    const Times* const times = lookUp(player_->times, activityID);
    return times ? secondsLeft(times->endTime) : 0;
}

// They come with each new day, when all that screens show of the old one is asked for anew.
const Receives<&ActivityDataModule::receiveQueryActivityInfo> receivesActivityTimes{activityData};
void ActivityDataModule::receiveQueryActivityInfo(const packet::ActivityTimes& times) {
    // Activities that the table doesn't know are ignored; known ones absent from this packet keep
    // their earlier times.
    for (const Times& each : times.activities)
        if (activities.find(each.activityID)) player_->times[each.activityID] = each;
    if (!player_->watch.running()) player_->watch = scheduler.every(1, [this] { look(); });
    const int day = clock::localDate(playerInfo.getNowForServerTime()).day;
    // The new day is stored before anything is asked, so an answer that comes on the same day
    // doesn't ask again.
    if (std::exchange(player_->day, day) != day) askAgain();
}

// Nobody says when one begins or ends.
void ActivityDataModule::look() {
    std::set<std::uint8_t> running;
    for (const auto& [activityID, times] : player_->times)
        if (checkActivityOpening(activityID)) running.insert(activityID);
    // The new set is stored first, and screens hear of a change only, not of each second.
    if (std::exchange(player_->running, running) != running) dataChanged();
}

void activityTimeCount(const Layout& window, std::uint8_t activityID, const char* text) {
    auto* const label = window.get<TextLabel>("labTime");
    if (activityData.checkActivityOpening(activityID))
        return countDown(label, activityData.getActivityRemainTime(activityID), dataChanged, text);
    // A countdown still running on the label could write over the text.
    stopCountDown(label);
    label->setText(GameString::Activity_ended);
    label->setVisible(true);
}

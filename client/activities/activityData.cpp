#include "client/activities/activityData.h"

#include "client/common/countDown.h"
#include "client/lib/screen.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/gameTable.h"
#include "engine/layout.h"
#include "engine/textLabel.h"
#include "model/tables/activityTables.h"

static const GameTable<&ActivityRow::activityID> activities{"xml/activity.xml"};

bool ActivityDataModule::checkActivityOpening(std::uint8_t activityID) const {
    const Times* const times = lookUp(*times_, activityID);
    const auto now = playerInfo.getNowForServerTime();
    return times && times->startTime < now && now < times->endTime;
}

std::int64_t ActivityDataModule::getActivityRemainTime(std::uint8_t activityID) const {
    const Times* const times = lookUp(*times_, activityID);
    return times ? secondsLeft(times->endTime) : 0;
}

const Receives<&ActivityDataModule::receiveQueryActivityInfo> receivesActivityTimes{activityData};
void ActivityDataModule::receiveQueryActivityInfo(const packet::ActivityTimes& times) {
    for (const Times& each : times.activities)
        if (activities.find(each.activityID)) (*times_)[each.activityID] = each;
}

void activityTimeCount(const Layout& window, std::uint8_t activityID, const char* text) {
    auto* const label = window.get<TextLabel>("labTime");
    const auto ended = [label] {
        label->setText(GameString::Activity_ended);
        label->setVisible(true);
    };
    const std::int64_t left = activityData.getActivityRemainTime(activityID);
    stopCountDown(label);
    if (left <= 0) return ended();
    const auto endsNow = [ended] {
        ended();
        dataChanged();
    };
    countDown(label, left, endsNow, text);
}

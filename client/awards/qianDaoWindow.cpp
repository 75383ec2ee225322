#include "client/awards/qianDaoWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>

#include "client/activities/activityPanel.h"
#include "client/awards/awardData.h"
#include "client/common/alert.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "model/awards.h"

using namespace TimesCDType;

QianDaoWindow qianDaoWindow;

namespace {

// The first day that was missed.
void makeUp() {
    int day = 1;
    while (day < checkinDays && awardData.isCheckedIn(day)) ++day;
    alert.ConsumePrompt(timesCDConfigData.getUseCost(TCDT_MakeUpCheckin), PlayerPoint::PT_YuanBao,
                        GameString::Activity_BuQian + ("\n" + listOf(awardOf(checkinAwards(), day))),
                        [] { awardData.sendMakeUpCheckin(); });
}

// Whether a day was missed before the last of the player's check-ins, which may come after the calendar's end.
bool hasGap(int checkins) {
    for (int day = 1; day <= std::min(checkins, checkinDays); ++day)
        if (!awardData.isCheckedIn(day)) return true;
    return false;
}

int daysGathered() {
    return timesCDConfigData.getUseTimes(TCDT_Checkin) + timesCDConfigData.getUseTimes(TCDT_MakeUpCheckin);
}

// Numbered from 1.
bool isReady(int award) {
    return !awardData.isCheckinAwardClaimed(award) && daysGathered() >= checkinChests[award - 1].days;
}

}  // namespace

void QianDaoWindow::pushWindow() {
    if (!open("activity4", Mask::none)) return;
    onTap("btnQianDao", [] { awardData.sendCheckin(); });
    onTap("btnBuQian", makeUp);
    for (int award = 1; award <= static_cast<int>(checkinChests.size()); ++award) {
        const CheckinChest& chest = checkinChests[award - 1];
        setText(fmt::format("labNeed{}", award), format(GameString::Activity_checkinDays, chest.days));
        onTap(fmt::format("btnLinQu{}", award), [award] { awardData.sendReceiveCheckinAward(award); });
        onTap(fmt::format("btnAward{}", award), [&chest] {
            showDetails(sceneManage.getCurrScene(), {GetGameItemType::Item, chest.itemID, 1});
        });
    }
}

void QianDaoWindow::showData() {
    for (int day = 1; day <= checkinDays; ++day)
        get<Layout>(fmt::format("nodeDay{}", day))->get("imgQianDao")->setVisible(awardData.isCheckedIn(day));

    const int mayMakeUp = timesCDConfigData.getRemainTimes(TCDT_MakeUpCheckin);
    get<Digital>("digital_qianDao")->SetNumber(daysGathered());
    get<Digital>("digital_buQian")->SetNumber(mayMakeUp);
    get<MenuItem>("btnQianDao")->setEnabled(awardData.hadCheckin());
    get<MenuItem>("btnBuQian")->setEnabled(mayMakeUp > 0 && hasGap(daysGathered()));

    for (int award = 1; award <= static_cast<int>(checkinChests.size()); ++award) {
        get(fmt::format("imgYiLingQu{}", award))->setVisible(awardData.isCheckinAwardClaimed(award));
        get<MenuItem>(fmt::format("btnLinQu{}", award))->setEnabled(isReady(award));
    }
}

static const ActivityPanel qianDaoPanel(ActivityID::Checkin, qianDaoWindow, [] {
    return awardData.hadCheckin() ||
           std::ranges::any_of(std::views::iota(1, static_cast<int>(checkinChests.size()) + 1), isReady);
});

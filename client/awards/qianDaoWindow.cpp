/*
 * Draws a calendar of check-ins with chests for reaching certain numbers of days. pushWindow()
 * sets what stays the same during an opening, the taps and the fixed texts, while showData() sets
 * what depends on the counters: marks, numbers and which buttons work. The taps only send requests
 * through awardData or open a prompt or details; they change no mark themselves.
 */
#include "client/awards/qianDaoWindow.h"

#include <fmt/format.h>

#include <algorithm>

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

// The price is read at the tap, and the request goes out only from the callback given to the
// prompt.
void makeUp() {
    alert.ConsumePrompt(timesCDConfigData.getUseCost(TCDT_MakeUpCheckin), PlayerPoint::PT_YuanBao,
                        GameString::Activity_BuQian, [] { awardData.sendMakeUpCheckin(); });
}

// Whether a day was missed before the last of the player's check-ins, which may come after the calendar's end.
bool hasGap(int checkins) {
    // Check-ins without a gap fill the days from 1 up to their number, so an open day in that
    // range means one was missed. With marks on 1, 2 and 4 the count is 3 and day 3 is open: true.
    // With marks on 1, 2 and 3 it is false.
    for (int day = 1; day <= std::min(checkins, checkinDays); ++day)
        if (!awardData.isCheckedIn(day)) return true;
    return false;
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
        // The reference is to the entry in checkinChests, not to a local of the loop, so it still
        // holds when the tap comes.
        onTap(fmt::format("btnAward{}", award), [&chest] {
            showDetails(sceneManage.getCurrScene(), {GetGameItemType::Item, chest.itemID, 1});
        });
    }
}

void QianDaoWindow::showData() {
    for (int day = 1; day <= checkinDays; ++day)
        get<Layout>(fmt::format("nodeDay{}", day))->get("imgQianDao")->setVisible(awardData.isCheckedIn(day));

    // Days that were made up count towards the chests like ordinary ones: 10 check-ins and 2 made
    // up give 12.
    const int days = timesCDConfigData.getUseTimes(TCDT_Checkin) + timesCDConfigData.getUseTimes(TCDT_MakeUpCheckin);
    const int mayMakeUp = timesCDConfigData.getRemainTimes(TCDT_MakeUpCheckin);
    get<Digital>("digital_qianDao")->SetNumber(days);
    get<Digital>("digital_buQian")->SetNumber(mayMakeUp);
    get<MenuItem>("btnQianDao")->setEnabled(awardData.hadCheckin());
    get<MenuItem>("btnBuQian")->setEnabled(mayMakeUp > 0 && hasGap(days));

    for (int award = 1; award <= static_cast<int>(checkinChests.size()); ++award) {
        const bool claimed = awardData.isCheckinAwardClaimed(award);
        get(fmt::format("imgYiLingQu{}", award))->setVisible(claimed);
        // Awards count from 1 and the chests from 0, so award 1 reads entry 0. A claimed chest
        // stays disabled however many days there are.
        get<MenuItem>(fmt::format("btnLinQu{}", award))->setEnabled(!claimed && days >= checkinChests[award - 1].days);
    }
}

static const ActivityPanel qianDaoPanel(ActivityID::Checkin, qianDaoWindow);

/*
 * Shows the login awards by day and sends the claim for the day that is due. That day follows from
 * the number of awards used, by way of loginAwardDay(). The window itself remembers only the day
 * claimed during this opening, for the case that the counter alone cannot tell.
 */
#include "client/awards/loginAwardWindow.h"

#include "client/awards/awardData.h"
#include "client/awards/awardRow.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "model/awards.h"

LoginAwardWindowModule LoginAwardWindow;

using TimesCDType::TCDT_LoginAward;

void LoginAwardWindowModule::showData() {
    const int next = loginAwardDay(timesCDConfigData.getUseTimes(TCDT_LoginAward));
    const auto place = static_cast<std::size_t>(next - 1);
    showAwards(*get<KXDataList>("dayList"), loginAwards(), place, [=, this](Layout& row, const AwardGroup& award) {
        const int day = award.number;
        row.get<Digital>("imgTian")->SetNumber(day);
        showRewards(row.get("rewards"), award.rewards);
        const bool waits = day == next && awardData.hadLoginAward();
        // When the last day is due again after its award has come, day < next does not hold for
        // it, and the remembered day marks it as claimed. An award that can be taken comes first,
        // so such a row still shows as waiting while hadLoginAward() is true.
        const bool claimed = day < next || (day == now_->claimed && !waits);
        showAward(row,
                  claimed ? AwardState::claimed
                  : waits ? AwardState::waits
                          : AwardState::closed,
                  [this, day] { claim(day); });
    });
}

void LoginAwardWindowModule::claim(int day) {
    // The day is noted in the callback, so a tap alone does not mark the row.
    if (hasRoomForItem()) awardData.sendLoginAward(day, whileOpen([this, day] { now_->claimed = day; }));
}

static const WayIn loginAwardWayIn(
    {.button = "btnLoginAward",
     .door = opens(LoginAwardWindow),
     .waits = [] { return awardData.hadLoginAward(); },
     .shown = [] { return timesCDConfigData.getUseTimes(TCDT_LoginAward) != loginAwardDays; }});

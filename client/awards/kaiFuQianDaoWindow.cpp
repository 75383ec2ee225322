/*
 * Fills the list of check-in awards, one row for each day, and sends the claim for the day that is
 * due. The due day is worked out from the number of check-ins used, so the window stores nothing
 * itself. The menu button at the end asks the same counter and the same hadCheckin() as the rows
 * do.
 */
#include "client/awards/kaiFuQianDaoWindow.h"

#include "client/awards/awardData.h"
#include "client/awards/awardRow.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "model/awards.h"

KaiFuQianDaoWindow kaiFuQianDaoWindow;

using TimesCDType::TCDT_Checkin;

void KaiFuQianDaoWindow::showData() {
    // With 4 check-ins used, next is 5: rows 1 to 4 show as claimed, row 5 waits if hadCheckin()
    // is true, and later rows are closed. The list gets place 4, since places count from zero.
    const int next = timesCDConfigData.getUseTimes(TCDT_Checkin) + 1;
    showAwards(*get<KXDataList>("TableViewList_scrollview"), checkinAwards(), static_cast<std::size_t>(next - 1),
               [=, this](Layout& row, const AwardGroup& award) {
                   const int day = award.number;
                   row.get<Digital>("imgTian")->SetNumber(day);
                   showRewards(row.get("rewards"), award.rewards);
                   const AwardState today = awardData.hadCheckin() ? AwardState::waits : AwardState::closed;
                   showAward(row,
                             day < next    ? AwardState::claimed
                             : day == next ? today
                                           : AwardState::closed,
                             [this, day] {
                                 // Room is checked before anything is sent. The window closes from
                                 // the callback that goes with the request, not at the tap.
                                 if (hasRoomForItem()) awardData.sendKaiFuQianDao(day, whileOpen([this] { close(); }));
                             });
               });
}

static const WayIn kaiFuQianDaoWayIn({.button = "btnKaiFuQianDao",
                                      .door = opens(kaiFuQianDaoWindow),
                                      .waits = [] { return awardData.hadCheckin(); },
                                      .shown =
                                          [] { return timesCDConfigData.getUseTimes(TCDT_Checkin) != checkinDays; }});

/*
 * Lists the awards for reaching levels, lets the player claim those that wait, and moves the
 * tutorial on when none does. Each redraw takes the states from awardData. The same test for a
 * waiting award serves the activity panel and the menu's button.
 */
#include "client/awards/dengJiJiangLiWindow.h"

#include <algorithm>

#include "client/activities/activityPanel.h"
#include "client/awards/awardData.h"
#include "client/awards/awardRow.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/guide/guideWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "model/awards.h"

DengJiJiangLiWindow dengJiJiangLiWindow;

void DengJiJiangLiWindow::showData() {
    // The first award not yet claimed, whether it waits or is still closed. With the first two
    // claimed the place is 2, counted from 0; with all claimed it equals the number of awards.
    const auto next = std::ranges::find_if(levelAwards(), [](const AwardGroup& award) {
        return awardData.getLevelAward(award.number) != AwardState::claimed;
    });
    const auto place = static_cast<std::size_t>(next - levelAwards().begin());
    showAwards(*get<KXDataList>("levelList"), levelAwards(), place, [](Layout& row, const AwardGroup& award) {
        row.get<Digital>("imgDengJiJiangLi")->SetNumber(award.number);
        showRewards(row.get("rewards"), award.rewards);
        showAward(row, awardData.getLevelAward(award.number), [level = award.number] {
            // Without room for an item nothing is sent, so the award goes on waiting.
            if (hasRoomForItem()) awardData.sendLevelAward(level);
        });
    });
    // Who was quicker than the tutorial isn't held at a button that has gone.
    if (awardData.hadLevelAward()) return;
    guideWindow.endStep(MainStepType::DengJiLiBao, 1);
    guideWindow.endStep(MainStepType::DengJiLiBao, 2);
}

static bool hadAward() { return awardData.hadLevelAward(); }
static const ActivityPanel panel(ActivityID::AID_DengJiAward, dengJiJiangLiWindow, hadAward);
// Below level 70 the button shows in any case. From 70 on it stays only until the last waiting
// award is claimed.
static const WayIn wayIn({.button = "btnDengJiLiBao",
                          .door = opens(dengJiJiangLiWindow),
                          .waits = hadAward,
                          .shown = [] { return playerInfo.getPlayerLv() < 70 || hadAward(); }});

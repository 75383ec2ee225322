/*
 * Shows a single online award, chosen by how many were used already, and lets the player take it
 * once the cooldown is over. The window closes right after sending the request and does not wait
 * for an answer.
 */
#include "client/awards/zaiXianJiangLiWindow.h"

#include "client/awards/awardData.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "model/awards.h"

ZaiXianJiangLiWindow zaiXianJiangLiWindow;

using TimesCDType::TCDT_ZaiXianActivity;

void ZaiXianJiangLiWindow::pushWindow() {
    if (!open("zaixianjiangliwin")) return;
    onTap("btnLingQu", [this] {
        awardData.sendZaiXianActivity();
        close();
    });
}

void ZaiXianJiangLiWindow::showData() {
    const int number = onlineAwardNumber(timesCDConfigData.getUseTimes(TCDT_ZaiXianActivity));
    showRewards(get("rewards"), awardOf(onlineAwards(), number));
    get<MenuItem>("btnLingQu")->setEnabled(timesCDConfigData.coolDownIsOver(TCDT_ZaiXianActivity));
}

// With a countdown that ends at 1000 the menu button waits from 999 on. The button inside the
// window goes by coolDownIsOver() instead.
static const WayIn zaiXianJiangLiWayIn(
    {.button = "btnZaiXian",
     .door = opens(zaiXianJiangLiWindow),
     // Its countdown may end within the last second.
     .waits = [] { return timesCDConfigData.getCDTime(TCDT_ZaiXianActivity) <= playerInfo.getNowForServerTime() + 1; },
     .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_ZaiXianActivity) != 0; }});

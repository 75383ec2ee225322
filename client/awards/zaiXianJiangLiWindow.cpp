#include "client/awards/zaiXianJiangLiWindow.h"

#include "client/awards/awardData.h"
#include "client/common/countDown.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "engine/textLabel.h"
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
    const std::int64_t left = secondsLeft(timesCDConfigData.getCDTime(TCDT_ZaiXianActivity));
    get<MenuItem>("btnLingQu")->setEnabled(left <= 0);
    get("labTime")->setVisible(left > 0);
    if (left > 0) countDown(get<TextLabel>("labTime"), left, dataChanged, "还剩 %s");
}

static const WayIn zaiXianJiangLiWayIn(
    {.button = "btnZaiXian",
     .door = opens(zaiXianJiangLiWindow),
     // Its countdown may end within the last second.
     .waits = [] { return timesCDConfigData.getCDTime(TCDT_ZaiXianActivity) <= playerInfo.getNowForServerTime() + 1; },
     .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_ZaiXianActivity) != 0; }});

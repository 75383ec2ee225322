/*
 * Shows the arena's award of a day and lets the player claim it. The button works while the award
 * can be used and the last settlement gave him a rank; otherwise a countdown runs to the next one.
 */
#include "client/awards/awardWindow.h"

#include "client/arena/areaData.h"
#include "client/common/countDown.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/script.h"
#include "engine/textLabel.h"

AwardWindow awardWindow;

using TimesCDType::TCDT_AreaAward;

// Until the next award: the arena's day ends at midnight in China.
static std::int64_t secondsToAward() {
    // Shifting the clock by eight hours puts the change of day at midnight in China. At 15:00 UTC
    // the shifted time is 23:00, or 82800 seconds into the day, which leaves 3600.
    constexpr std::int64_t day = 24 * 3600, zone = 8 * 3600;
    const std::int64_t wait = secondsLeft(timesCDConfigData.getCDTime(TCDT_AreaAward));
    // A cool-down that is still running takes precedence over midnight.
    return wait > 0 ? wait : day - (playerInfo.getNowForServerTime() + zone) % day;
}

void AwardWindow::pushWindow() {
    if (!open("awardWindow")) return;
    showTabs({{"btnTag1", "layer1"}, {"btnTag2", "layer2"}}, 0);
    onTap("btnAreaLingQu", [] { areaData.sendReceiveAreaAward(); });
}

void AwardWindow::showData() {
    const std::uint32_t settled = playerInfo.getAreaRankForAward();
    const bool waits = timesCDConfigData.canUse(TCDT_AreaAward) && settled > 0;
    get<MenuItem>("btnAreaLingQu")->setEnabled(waits);
    setText("labGoodNum", std::to_string(areaData.getLingQiAward(waits ? playerInfo.getAreaRank() : settled)));
    auto* const time = get<TextLabel>("labTime");
    if (waits)
        stopCountDown(time);
    else
        countDown(time, secondsToAward(), dataChanged, GameString::Activity_claimIn);
    time->setVisible(!waits);
}

static const SampleWindow sample("awardWindow", [] {
    // Gives the window a rank to show without waiting for a settlement.
    playerInfo.setAreaRank(12);
    playerInfo.setAreaRankForAward(12);
    openOver(sceneManage.getCurrScene(), awardWindow);
});

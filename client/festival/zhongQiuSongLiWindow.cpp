/*
 * Shows the present of the moon festival and lets the player claim it. songLiWaits decides for the
 * button, the hint and the panel's call, so the three agree.
 */
#include "client/festival/zhongQiuSongLiWindow.h"

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/lib/askFor.h"

ZhongQiuSongLiWindow zhongQiuSongLiWindow;

static bool songLiWaits() {
    return activityData.checkActivityOpening(ActivityID::AID_ZhongQiuSongLi) &&
           timesCDConfigData.canUse(TimesCDType::TCDT_ZhongQiuSongLi);
}

void ZhongQiuSongLiWindow::pushWindow() {
    if (!open("zhongqiusongliwin", Mask::none)) return;
    onTap("btnLingQu", [] { festivalData.sendZhongQiuSLLingQu(); });
    askFor(layout(), [] { festivalData.sendZhongQiuSongLi(); });
}

void ZhongQiuSongLiWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_ZhongQiuSongLi);
    const auto& gift = festivalData.getMoonGift();
    get("imgItem")->setVisible(gift.has_value());
    // Until the present is known, its slot is hidden and the optional isn't read.
    if (gift) showReward(get("imgItem"), *gift);
    // When the activity runs but the claim is used up, the button is disabled and the hint
    // appears; when it is closed, there is no hint either.
    get<MenuItem>("btnLingQu")->setEnabled(songLiWaits());
    get("nodeHint")->setVisible(!songLiWaits() && activityData.checkActivityOpening(ActivityID::AID_ZhongQiuSongLi));
}

static const ActivityPanel zhongQiuSongLiPanel(ActivityID::AID_ZhongQiuSongLi, zhongQiuSongLiWindow, songLiWaits);

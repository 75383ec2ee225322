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
    if (gift) showReward(get("imgItem"), *gift);
    get<MenuItem>("btnLingQu")->setEnabled(songLiWaits());
    constexpr std::int64_t day = 24 * 3600;
    const bool lastDay = activityData.getActivityRemainTime(ActivityID::AID_ZhongQiuSongLi) <= day;
    setText("nodeHint", lastDay ? "今日已领，明年中秋再会" : "今日已领，明晚月下再来");
    get("nodeHint")->setVisible(!songLiWaits() && activityData.checkActivityOpening(ActivityID::AID_ZhongQiuSongLi));
}

static const ActivityPanel zhongQiuSongLiPanel(ActivityID::AID_ZhongQiuSongLi, zhongQiuSongLiWindow, songLiWaits);

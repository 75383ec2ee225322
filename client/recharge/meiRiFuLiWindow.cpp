/*
 * Shows one present and claims it. Opening asks the server what the present is, and its node stays
 * hidden until the answer lies in now_. Whether it can be claimed is told by the counters behind
 * hadDailyWelfare(), not by that answer.
 */
#include "client/recharge/meiRiFuLiWindow.h"

#include "client/activities/activityData.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "client/recharge/rechargeData.h"

using namespace TimesCDType;

MeiRiFuLiWindow meiRiFuLiWindow;

void MeiRiFuLiWindow::pushWindow() {
    if (!open("meirifuliwin")) return;
    onTap("btnLingQu", [] { rechargeData.sendMeiRiFuLiLingQu(); });
    // The callback writes to now_, which belongs to one opening, hence whileOpen around it.
    askFor(layout(),
           [this] { rechargeData.sendMeiRiFuLi(whileOpen([this](const Reward& reward) { now_->reward = reward; })); });
}

void MeiRiFuLiWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_MeiRiFuLi);
    get("reward")->setVisible(now_->reward.has_value());
    if (now_->reward) showReward(get("reward"), *now_->reward);
    // If this is false although a recharge was counted, the claim is used up, and the notice
    // shows.
    const bool waits = rechargeData.hadDailyWelfare();
    get<MenuItem>("btnLingQu")->setEnabled(waits);
    get("notice")->setVisible(!waits && timesCDConfigData.getUseTimes(TCDT_MeiRiFuLiChongZhi) > 0);
}

static const WayIn meiRiFuLiWayIn({.button = "btnMeiRiFuLi",
                                   .door = opens(meiRiFuLiWindow),
                                   .waits = [] { return rechargeData.hadDailyWelfare(); },
                                   .shown =
                                       [] { return activityData.checkActivityOpening(ActivityID::AID_MeiRiFuLi); }});

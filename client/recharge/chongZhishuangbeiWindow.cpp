/*
 * Shows an unmasked panel for a timed recharge activity: its button leads to the recharge screen
 * over the current scene, and showData puts the activity's remaining time on the layout.
 */
#include "client/recharge/chongZhishuangbeiWindow.h"

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/sceneManage.h"
#include "client/recharge/rechargeData.h"

ChongZhishuangbeiWindow chongZhishuangbeiWindow;

void ChongZhishuangbeiWindow::pushWindow() {
    if (open("chongzhishuangbei", Mask::none)) onTap("btnChongZhi", [] { showRecharge(sceneManage.getCurrScene()); });
}

void ChongZhishuangbeiWindow::showData() { activityTimeCount(layout(), ActivityID::AID_ShuangBeiFanhuan); }

static const ActivityPanel panel(ActivityID::AID_ShuangBeiFanhuan, chongZhishuangbeiWindow);

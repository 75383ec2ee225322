/*
 * Lets the player shake a tree for gold and pay in ingots, a limited number of times. showData
 * shows the tries left, the cost of the next one and the gold for the player's level; shake checks
 * the ingots, starts the animations and sends the request. Tries and cost both come from
 * timesCDConfigData under the same type.
 */
#include "client/festival/yaoQianShuWindow.h"

#include "client/activities/activityPanel.h"
#include "client/common/actionManage.h"
#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/ownTimer.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/recharge/rechargeData.h"
#include "engine/digital.h"
#include "model/festivalRules.h"

YaoQianShuWindow yaoQianShuWindow;

using TimesCDType::TCDT_YaoQianShu;

void YaoQianShuWindow::pushWindow() {
    if (!open("yaoqianshuwin", Mask::none)) return;
    onTap("btnCheck", unhurried([this] { shake(); }));  // no second click pays after the free one
    onTap("btnChongZhi", [] { showRecharge(sceneManage.getCurrScene()); });
}

void YaoQianShuWindow::showData() {
    constexpr int highestVip = 12;  // it can't get better
    const int left = timesCDConfigData.getRemainTimes(TCDT_YaoQianShu);
    setText("labTodayTime", std::to_string(left));
    // The tries are checked here: at 0 left the button is disabled, while shake itself looks only
    // at the ingots.
    get<MenuItem>("btnCheck")->setEnabled(left > 0);
    showPrice(get("labCost"), PlayerPoint::PT_YuanBao, timesCDConfigData.getUseCost(TCDT_YaoQianShu));
    get<Digital>("labGold")->SetNumber(moneyTreeGold(playerInfo.getPlayerLv()));
    get<Digital>("digital_lv")->SetNumber(playerInfo.getPlayerLv());
    get<Digital>("digital_vip")->SetNumber(playerInfo.getVipLevel());
    // The hints that a higher VIP level pays off are visible at level 11 and gone at 12.
    for (const char* const hint : {"Lable_TiShen", "Lable_TiShenHuoqu", "Image_Vip"})
        get(hint)->setVisible(playerInfo.getVipLevel() < highestVip);
}

void YaoQianShuWindow::shake() {
    const std::uint32_t cost = timesCDConfigData.getUseCost(TCDT_YaoQianShu);
    // Checked before anything moves, so a player who can't pay sees no shaking and sends nothing.
    // The animations don't wait for the answer.
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, cost, true)) return;
    get<Layout>("tree")->run("shake");
    actionManage.createCCBAction("yuanBao", getWindow());
    playerInfoData.sendYaoQianShu();
}

static const ActivityPanel yaoQianShuPanel(ActivityID::AID_YaoQianShu, yaoQianShuWindow);

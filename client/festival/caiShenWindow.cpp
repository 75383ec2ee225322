/*
 * Places a bet with the god of wealth and rolls four digits to the ingots won. A tap leads through
 * bet to the server, and its answer through showWin to the columns. While they roll, showData
 * leaves the numbers alone and keeps the button off; the last column to stop brings the redraw.
 */
#include "client/festival/caiShenWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/actionManage.h"
#include "client/common/getItemNotice.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"

CaiShenWindow caiShenWindow;

using TimesCDType::TCDT_MoneyFeedBack;

void CaiShenWindow::pushWindow() {
    if (!open("activity1", Mask::none)) return;
    for (std::size_t column = 0; column < now_->columns.size(); ++column) {
        const auto item = make<CaiShenItem>();
        // The list takes the item as well; the array holds just a weak reference for showWin to
        // roll it.
        now_->columns[column] = item;
        get<KXDataList>(fmt::format("scrollview{}", column + 1))->addDataItem(item);
    }
    onTap("btnCaiShen", [this] { bet(); });
}

// After the last bet of the day it stays.
const MoneyFeedbackRow* CaiShenWindow::currentBet() const {
    // Bets are numbered by use: after two the third row is next, and if the table has no third,
    // the second is found again. With none used and no first row this is null, which callers must
    // check.
    const auto used = static_cast<std::uint32_t>(timesCDConfigData.getUseTimes(TCDT_MoneyFeedBack));
    const MoneyFeedbackRow* const next = festivalData.bets.find(used + 1);
    return next ? next : festivalData.bets.find(used);
}

static std::string whyNotBet() {
    return activityData.checkActivityOpening(ActivityID::CaiShen) ? "" : GameString::Activity_isOver;
}

void CaiShenWindow::showData() {
    activityTimeCount(layout(), ActivityID::CaiShen);
    // Leaves before the counters are set, so they don't give away the result early.
    if (now_->rolling) return get<MenuItem>("btnCaiShen")->setEnabled(false);
    const int left = timesCDConfigData.getRemainTimes(TCDT_MoneyFeedBack);
    get<Digital>("digital_remainNum")->SetNumber(left);
    const MoneyFeedbackRow* const bet = currentBet();
    get<Digital>("digital_useYuanBao")->SetNumber(bet ? bet->betMoney : 0);
    get<Digital>("digital_getMaxYuanbao")->SetNumber(bet ? bet->winMaxMoney : 0);
    get<MenuItem>("btnCaiShen")->setEnabled(bet && left > 0);
    refuseWhile("btnCaiShen", whyNotBet);
}

void CaiShenWindow::bet() {
    const MoneyFeedbackRow* const bet = currentBet();
    // Checked again at the tap, since showData may have drawn the button before a roll began.
    if (now_->rolling || !bet || !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, bet->betMoney, true)) return;
    festivalData.sendMoneyFeedback(bet->id, whileOpen([this](std::uint32_t won) { showWin(won); }));
}

void CaiShenWindow::showWin(std::uint32_t yuanBao) {
    if (!yuanBao) return;  // refused
    actionManage.createCCBAction("yuanBao", getWindow());
    // Gives exactly as many digits as there are columns: 57 becomes "0057", and more than 9999 is
    // shown as 9999. The full sum stays in won.
    const std::string digits = fmt::format("{:04}", std::min(yuanBao, 9999u));
    // Set before the columns start, because each end of a roll counts it down.
    now_->rolling = static_cast<int>(digits.size());
    now_->won = yuanBao;
    // The first column gets length 7 and the last 4, so they stop from right to left: the last
    // after 1 + 3.2 + 3 = 7.2 seconds, the first after 9.6.
    for (std::size_t column = 0; column < digits.size(); ++column)
        now_->columns[column]->setGoNum(digits[column] - '0', 7 - static_cast<int>(column), [this] {
            if (--now_->rolling == 0) dataChanged();
        });
}

static const TellsGains tellsGains{caiShenWindow};
static const ActivityPanel panel(ActivityID::CaiShen, caiShenWindow);

/*
 * Shows what the player spent on each of seven days, the sum and the refund for it, and sends the
 * request for that refund. refundWaits decides both when the button works and when the panel calls
 * the player.
 */
#include "client/festival/xuYuanChiWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "engine/digital.h"
#include "model/festivalRules.h"

XuYuanChiWindow xuYuanChiWindow;

// Spending and refund don't overlap: the refund waits only once the activity is closed, and only
// while its use isn't spent.
static bool refundWaits() {
    return !activityData.checkActivityOpening(ActivityID::XuYuanChi) &&
           timesCDConfigData.canUse(TimesCDType::TCDT_ReceiveXuYuanAward);
}

void XuYuanChiWindow::pushWindow() {
    if (!open("activity5", Mask::none)) return;
    onTap("btnXuYuan", [] { festivalData.sendReceiveXuYuanAward(); });
}

void XuYuanChiWindow::showData() {
    activityTimeCount(layout(), ActivityID::XuYuanChi);
    std::uint32_t total = 0;
    for (int day = 1; day <= 7; ++day) {
        const std::uint32_t spent = festivalData.getXuYuanChiXiaoFei(day);
        get<Digital>(fmt::format("digital_yuanbao{}", day))->SetNumber(spent);
        get(fmt::format("spent{}", day))->setVisible(spent > 0);
        total += spent;
    }
    // The eighth number is the sum of the seven above. The refund is reckoned from this sum, not
    // day by day.
    get<Digital>("digital_yuanbao8")->SetNumber(total);
    get<Digital>("digital_yuanbaoFanHuai")->SetNumber(wishesRefund(total));
    get<MenuItem>("btnXuYuan")->setEnabled(refundWaits());
}

static const ActivityPanel xuYuanChiPanel(ActivityID::XuYuanChi, xuYuanChiWindow, refundWaits);

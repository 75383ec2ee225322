/*
 * Shows the tiers of a recharge total and claims the chosen one. The tabs keep a tier number,
 * counted from 1, in now_->tier; showData combines that row of the table with the total and
 * claimed marks in rechargeData. A claim names the tier's sum, whereas the claimed marks go by its
 * number.
 */
#include "client/recharge/leichongAwardWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/rewardSlot.h"
#include "client/lib/hyperLabel.h"
#include "client/menu/wayIn.h"
#include "client/recharge/rechargeData.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/enumerations.h"
#include "model/rechargeAwards.h"

LeichongAwardWindow leichongAwardWindow;

namespace {

int tiers() { return static_cast<int>(getLeiChongAry().size()); }
// number must lie between 1 and tiers(), as it becomes an index unchecked.
const LeiChongTier& tierAt(int number) { return getLeiChongAry()[number - 1]; }
// Reaching the sum exactly is enough: a total of 500 opens the tier of 500, until it is claimed.
bool waits(int tier) { return tierAt(tier).yuanBao <= rechargeData.getTotal() && !rechargeData.isTotalClaimed(tier); }

}  // namespace

void LeichongAwardWindow::pushWindow() {
    if (!open("leichongwin")) return;
    std::vector<Tab> tabs;
    // Node names are built from the number, so the layout needs btnLiBao, tier and labNeed nodes
    // for each row of the table.
    for (int tier = 1; tier <= tiers(); ++tier) {
        tabs.push_back({fmt::format("btnLiBao{}", tier), fmt::format("tier{}", tier)});
        setText(fmt::format("labNeed{}", tier), format(GameString::leichong_sum, tierAt(tier).yuanBao));
    }
    showTabs(tabs, 0, [this](std::size_t tab) { now_->tier = static_cast<int>(tab) + 1; });
    onTap("btnChongZhi", [this] { showRecharge(getWindow()); });
    // The tier is read at the tap, so the tab chosen last is the one claimed.
    onTap("btnLingQu", [this] { rechargeData.sendLingQuLeiJi(tierAt(now_->tier).yuanBao); });
}

void LeichongAwardWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_LeiChong);
    for (int tier = 1; tier <= tiers(); ++tier)
        get(fmt::format("taken{}", tier))->setVisible(rechargeData.isTotalClaimed(tier));
    const LeiChongTier& chosen = tierAt(now_->tier);
    showRewards(get("rewards"), chosen.rewards);
    get<HyperLabel>("labAmount")
        ->setFontContent(format(GameString::leichong_amount, rechargeData.getTotal(), chosen.yuanBao));
    const bool claimed = rechargeData.isTotalClaimed(now_->tier);
    get("imgYiLingQu")->setVisible(claimed);
    get("btnLingQu")->setVisible(!claimed);
    // A tier not yet reached keeps its button in view but disabled; a claimed one has it hidden
    // above.
    get<MenuItem>("btnLingQu")->setEnabled(waits(now_->tier));
}

static const WayIn leichongAwardWayIn({.button = "btnLeiChong",
                                       .door = opens(leichongAwardWindow),
                                       .waits = [] { return true; },
                                       .shown =
                                           [] { return activityData.checkActivityOpening(ActivityID::AID_LeiChong); }});

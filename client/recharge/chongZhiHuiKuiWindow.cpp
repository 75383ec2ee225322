/*
 * Lets the player pick a tier of ingots bought and claim its chest. pushWindow makes one tab for
 * each row of getMoneyBack() and keeps the chosen one in now_->tier; showData draws the progress
 * and the presents from it. claim() then sends that tier to the server, or leads to recharging if
 * the sum is not reached.
 */
#include "client/recharge/chongZhiHuiKuiWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/player/playerInfo.h"
#include "client/recharge/rechargeData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"
#include "engine/script.h"
#include "model/enumerations.h"
#include "model/rechargeAwards.h"

ChongZhiHuiKuiWindow chongZhiHuiKuiWindow;

void ChongZhiHuiKuiWindow::pushWindow() {
    if (!open("chongZhiHuiKui")) return;
    std::vector<Tab> tabs;
    for (const MoneyBackTier& tier : getMoneyBack()) {
        tabs.push_back({fmt::format("btnLiBao{}", tier.ID), fmt::format("chosen{}", tier.ID)});
        get<Digital>(fmt::format("digital_yuanBao{}", tier.ID))->SetNumber(tier.yuanbao);
    }
    // Tab 0 is tier 1. The chosen tier goes by position but node names and claimed marks go by
    // tier.ID, so the IDs must run 1, 2, 3 in table order.
    showTabs(tabs, 0, [this](std::size_t tab) { now_->tier = static_cast<int>(tab) + 1; });
    onTap("btnRecharge", [this] { claim(); });
}

void ChongZhiHuiKuiWindow::showData() {
    const std::int64_t left = activityData.getActivityRemainTime(ActivityID::RechargeAward);
    // 90000 seconds left show 1 day; under 86400, or a negative rest, gives 0 and the last-day
    // notice.
    const std::int64_t days = std::max<std::int64_t>(left, 0) / (24 * 3600);
    get<Digital>("digital_tian")->SetNumber(days);
    get("days")->setVisible(days > 0);
    get("lastDay")->setVisible(days == 0);

    const std::uint32_t bought = playerInfo.getRechargeAmount();
    std::uint32_t next = bought;
    for (const MoneyBackTier& tier : getMoneyBack()) {
        // Stops at the first tier above the amount, so the table must ascend: with tiers of 100,
        // 500 and 1000 and 300 bought, next is 500 and the bar stands at 60. Past the last tier
        // next stays equal to bought, and the bar is full.
        if (next == bought && tier.yuanbao > bought) next = tier.yuanbao;
        get(fmt::format("imgYiLingQu{}", tier.ID))->setVisible(rechargeData.isMoneyBackClaimed(tier.ID));
    }
    get<ProgressTimer>("progress_expBar")
        ->setPercentage(next ? 100 * static_cast<float>(bought) / static_cast<float>(next) : 100);
    get<Digital>("exp_digital1")->SetNumber(bought);
    get<Digital>("exp_digital2")->SetNumber(next);

    const MoneyBackTier& chosen = getMoneyBack()[now_->tier - 1];
    if (const auto* const presents = itemTemplateData.getChestItemAry(chosen.itemID))
        showRewards(get("rewards"), *presents);
    setText("btnRecharge", bought < chosen.yuanbao ? GameString::award_recharge : GameString::award_claim);
    get<MenuItem>("btnRecharge")->setEnabled(!rechargeData.isMoneyBackClaimed(now_->tier));
}

void ChongZhiHuiKuiWindow::claim() {
    // One button serves both captions, so this test must match the one in showData.
    if (playerInfo.getRechargeAmount() < getMoneyBack()[now_->tier - 1].yuanbao) return showRecharge(getWindow());
    rechargeData.sendRechargeMoneyBack(now_->tier);
}

static const SampleWindow sample("chongZhiHuiKuiWindow",
                                 [] { openOver(sceneManage.getCurrScene(), chongZhiHuiKuiWindow); });

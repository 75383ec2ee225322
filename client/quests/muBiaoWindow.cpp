/*
 * Shows six targets as tabs, each with its demand, its award and how many awards are left.
 * pushWindow() asks the server for their state and keeps the chosen tab in `now_`; showData()
 * marks all six tabs and then fills in the chosen one. claim() checks the remaining awards before
 * it sends. Whether a target still runs is up to its activity, not to questData.
 */
#include "client/quests/muBiaoWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/lib/askFor.h"
#include "client/quests/questData.h"
#include "client/text/gameString.h"
#include "engine/script.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/quests.h"

MuBiaoWindow muBiaoWindow;

namespace {

constexpr int targets = 6;

// The six activities have consecutive numbers: target 1 is AID_TargetLevel itself, target 6 that
// plus 5.
std::uint8_t activityOf(int target) { return static_cast<std::uint8_t>(ActivityID::AID_TargetLevel + target - 1); }
bool runs(int target) { return activityData.checkActivityOpening(activityOf(target)); }

std::string awardsLeft(const TargetCondition& condition) {
    // A number of 0 means no limit. Otherwise, until the server has told, all awards count as
    // left: a limit of 100 shows as 100/100.
    if (!condition.number) return GameString::muBiaoWindow_unlimited;
    return fmt::format("{}/{}", questData.getTargetAwardsLeft(condition.id).value_or(condition.number),
                       condition.number);
}

}  // namespace

void MuBiaoWindow::pushWindow() {
    if (!open("muBiao")) return;
    askFor(layout(), [] { questData.sendTargetActivityInfo(); });
    std::vector<Tab> tabs;
    for (int target = 1; target <= targets; ++target) tabs.push_back({fmt::format("btnMuBiao{}", target)});
    // Tabs count from 0, targets from 1.
    showTabs(tabs, 0, [this](std::size_t tab) { now_->target = static_cast<int>(tab) + 1; });
    onTap("btnLinQu", [this] { claim(); });
}

void MuBiaoWindow::showData() {
    for (int target = 1; target <= targets; ++target) {
        auto* const state = get<Sprite>(fmt::format("imgBtnState{}", target));
        // The mark shows for a target that is complete, claimed or over. Over wins against
        // claimed, and claimed against complete; a target still open gets the last picture too,
        // but hidden.
        state->setVisible(questData.isTargetComplete(target) || questData.isTargetClaimed(target) || !runs(target));
        state->setPicture(!runs(target)                       ? "common_yiGuoQi.png"
                          : questData.isTargetClaimed(target) ? "common_yiLingQu.png"
                                                              : "common_yiWanCheng.png");
    }

    const int target = now_->target;
    const auto index = static_cast<std::size_t>(target - 1);
    // Either table may have fewer than six entries; the details then stay as they were.
    if (index >= getTargetConditionAry().size() || index >= getTargetAward().size()) return;
    const TargetCondition& condition = getTargetConditionAry()[index];
    setText("labActivityDemand", condition.des);
    setText("labRewardNum", awardsLeft(condition));
    showReward(get("imgItemIcon"), getTargetAward()[index]);
    activityTimeCount(layout(), activityOf(target), "%s");
    // Claiming needs all three: complete, not yet claimed, and an activity still running.
    get<MenuItem>("btnLinQu")
        ->setEnabled(questData.isTargetComplete(target) && !questData.isTargetClaimed(target) && runs(target));
}

void MuBiaoWindow::claim() {
    const TargetCondition& condition = getTargetConditionAry()[now_->target - 1];
    // Only a known 0 stops the claim. An unknown count is not equal to 0, so the request goes out
    // and the server decides.
    if (condition.number && questData.getTargetAwardsLeft(condition.id) == 0)
        return alert.show(GameString::MuBiaoWindow_LingQu);
    // The server is told the activity's number, not the target's.
    questData.sendTargetAward(activityOf(now_->target));
}

static const SampleWindow muBiaoSample("muBiaoWindow", [] { openOver(sceneManage.getCurrScene(), muBiaoWindow); });

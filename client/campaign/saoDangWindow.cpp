/*
 * Asks for several runs of a stage at once and lists what each brought. pushWindow only stores the
 * order; the request goes out when the opening timeline ends, and the answer fills the rows if the
 * window is still open. The asked flag keeps the request to one for each opening and lets showData
 * tell an empty result from one not yet requested.
 */
#include "client/campaign/saoDangWindow.h"

#include <fmt/format.h>

#include <utility>

#include "client/campaign/instanceData.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/lib/hyperLabel.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"
#include "engine/digital.h"

SaoDangWindow saoDangWindow;

void SaoDangWindow::pushWindow(const Stage& stage, int difficulty, int runs) {
    if (!open("saodangwinnew")) return;
    *now_ = {&stage, difficulty, runs};
    get<HyperLabel>("btnTapInstanceItemName")->setFontContent(stage.instanceName);
    onTap("btnClose2", [this] { popWindow(); });
}

// The link may have been cut before the answer came.
void SaoDangWindow::showData() {
    get("nothing")->setVisible(now_->asked && !smallLoading.isLoading() &&
                               get<KXDataList>("scroll_Award")->count() == 0);
}

void SaoDangWindow::timelineEnded(const std::string& timeline) {
    // The name is tested first, so another timeline's end doesn't set asked. A later end of the
    // default one finds it set and goes to the base class.
    if (timeline != "Default Timeline" || std::exchange(now_->asked, true)) return Window::timelineEnded(timeline);
    const Difficulty& difficulty = *now_->stage->difficulty(now_->difficulty);
    const auto level = playerInfo.getPlayerLv();  // a level that the runs bring counts for the next ones
    // The count travels in one byte, so runs must not exceed 255; 256 would be sent as 0. The rows
    // use the level and difficulty captured here, not those at the time of the answer.
    instanceData.sendInstanceMopUp(
        {now_->stage->instanceID, difficulty.difficulty, static_cast<std::uint8_t>(now_->runs)},
        whileOpen([this, difficulty, level](const std::vector<InstanceDataModule::Gains>& runs) {
            int number = 0;
            get<KXDataList>("scroll_Award")->showRows(runs, [&](Layout& row, const InstanceDataModule::Gains& gains) {
                row.setText("labLun", fmt::format("第{}轮", ++number));
                row.get<Digital>("digital_exp")->SetNumber(stageExp(level));
                row.get<Digital>("digital_tongQiang")->SetNumber(difficulty.warMoney);
                row.get<Digital>("digital_daoHun")->SetNumber(difficulty.daohun);
                showRewards(row.get("rewards"), gains.rewards);
                row.get("nothing")->setVisible(gains.rewards.empty());
            });
            // It stops where there is no room left: a toast says so.
            if (std::ssize(runs) < now_->runs) hasRoomForGains();
        }));
}

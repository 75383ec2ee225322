/*
 * Shows the current main quest, with one button that claims the award of a finished quest or leads
 * to where an unfinished one is done. Window and quest bar both take the quest from currentTask(),
 * which gives null once the chain has ended. claimOrGo() only sends the claim; the next quest
 * appears when the player's record has changed and showData() runs again.
 */
#include "client/quests/zhuXianWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/lib/commonLib.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/quests/leadTo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/textLabel.h"
#include "model/quests.h"

ZhuXianWindow zhuXianWindow;

namespace {

// Until the server has told, the first one.
const MainTask* currentTask() { return getMainTask(std::max<int>(playerInfo.getCurTaskID(), 1)); }

bool isDone(const MainTask& task) { return playerInfo.getCurTaskValue() == task.number; }

void leadOn(const MainTask& task) {
    using namespace TaskConditionType;
    switch (task.condition) {
        // All three stage conditions take the quest's `value` as the stage's number.
        case TCT_CompleteInstance:
        case TCT_CompleteEliteInstance:
        case TCT_MopUpInstance:
            return leadToStage(task.value);
        case TCT_Challenge:
            return leadTo(WayIn::to(SysytemID::Area).door);
        case TCT_Snatch:
            return leadTo(WayIn::to(SysytemID::DuoBao).door);
        case TCT_XiuXian:
        case TCT_DaJie:
            return leadTo(WayIn::to(SysytemID::XiuXian).door);
        case TCT_ItemStrengthen:
            return leadTo(opens(baGuaLuWindow));
        case TCT_HeChengBaoShi:
            return leadTo(opens(baGuaLuWindow, BaGuaLuWindow::HeCheng));
        case TCT_XianJi:
            return leadTo(WayIn::to(SysytemID::XianJi).door);
        default:
            // Conditions without a place of their own lead nowhere; claimOrGo() has closed the
            // window by then.
            return;
    }
}

}  // namespace

void ZhuXianWindow::pushWindow() {
    // Once the chain has ended, the window does not open at all.
    if (currentTask() && open("zhuxianwin")) onTap("btnLingQu", [this] { claimOrGo(); });
}

void ZhuXianWindow::showData() {
    const MainTask* const task = currentTask();
    if (!task) return close();  // that was the last one
    // The second tap of a double click was meant for the award that has gone, not for the way to the next quest.
    constexpr float doubleClick = 0.6f;
    // `before` is 0 on the first showing, so a fresh window has no pause. A refresh of the same
    // quest starts none either; a change from quest 5 to 6 does.
    const int before = std::exchange(now_->taskID, task->id);
    // The callback is empty because only running() matters: claimOrGo() ignores taps until the
    // time is over.
    if (before && before != task->id) now_->pause = scheduler.after(doubleClick, [] {});
    setText("labDes", task->des);
    setText("labTarget", fmt::format("{} ({}/{})", task->target_des, playerInfo.getCurTaskValue(), task->number));
    auto awards = task->awardAry;
    // The awards are a copy, so the quest's table stays whole. The minimum keeps resize() from
    // adding blank ones: five become three, two stay two.
    awards.resize(std::min<std::size_t>(awards.size(), 3));
    showRewards(get("rewards"), awards);
    setText("btnLingQu", isDone(*task) ? GameString::award_claim : GameString::zhuXianWindow_go);
}

void ZhuXianWindow::claimOrGo() {
    const MainTask* const task = currentTask();
    // The quest is read again at the tap, since it may have changed or ended since the window was
    // drawn.
    if (!task || now_->pause.running()) return;
    if (!isDone(*task)) {
        popWindow();
        return leadOn(*task);
    }
    // Room in the bag matters only for a claim, so a full bag does not stop the player from going
    // to the quest.
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    playerInfoData.sendPlayerZhuXianAward();
}

void showQuestBar(Layout& bar) {
    const MainTask* const task = currentTask();
    bar.setVisible(task != nullptr);
    if (!task) return;
    const bool done = isDone(*task);
    bar.get("imgQuestDone")->setVisible(done);
    bar.setText("labQuestState",
                done ? GameString::zhuXian_done
                     : format(GameString::zhuXian_progress, playerInfo.getCurTaskValue(), task->number));
    auto* const quest = bar.get<TextLabel>("labQuest");
    // The label's own text serves as memory of the last quest shown. State and progress are set
    // above this, so they refresh each time, while `tl_ZhuXian` runs only when the target's text
    // changes.
    if (quest->text() == task->target_des) return;
    quest->setText(task->target_des);
    bar.run("tl_ZhuXian");
}

static const WayIn wayIn({.button = "btnZhuXian", .door = opens(zhuXianWindow)});

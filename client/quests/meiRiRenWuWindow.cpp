/*
 * Lists the day's tasks with their progress, and three chests that open at rising points.
 * pushWindow() asks the server for the tasks, and showData() draws rows and chests from questData
 * and the tables. A chest's button leads through openChest() to the reward frame, from which the
 * claim is sent. A task's button leads to skip(), which checks the place, closes this window and
 * sends the player there.
 */
#include "client/quests/meiRiRenWuWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/altar/xianJiScene.h"
#include "client/campaign/instanceScene.h"
#include "client/common/alert.h"
#include "client/common/rewardFrame.h"
#include "client/common/sceneManage.h"
#include "client/furnace/baGuaLuWindow.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/quests/leadTo.h"
#include "client/quests/questData.h"
#include "client/text/gameString.h"
#include "client/trials/shiLianWindow.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"
#include "engine/script.h"
#include "model/quests.h"

MeiRiRenWuWindow meiRiRenWuWindow;

namespace {

// Where a task is done: the column `tiaozhuan` of the tasks' table.
enum Place {
    // These values are compared with `skip` from the table, so their order is fixed: counting from
    // 1, shilian is 10.
    fuben = 1,
    bagualu,
    jitanjinjie,
    jitanxianji,
    chouka,
    xiuxian,
    fengshenbang,
    chanyuan,
    jinjichan,
    shilian
};
// Also the upper bound for a valid place in skip().
constexpr int guankahuodong = 11;

// The daily trials begin with the tree; the others come at this level.
constexpr int trialsLevel = 30;

int systemAt(int place) {
    switch (place) {
        case bagualu:
            return SysytemID::BaGuaLu;
        case jitanjinjie:
        case jitanxianji:
            return SysytemID::XianJi;
        case chouka:
            return SysytemID::XianGuan;
        case xiuxian:
            return SysytemID::XiuXian;
        case fengshenbang:
            return SysytemID::FengShenBang;
        case chanyuan:
            return SysytemID::ChanYuan;
        case jinjichan:
            return SysytemID::Area;
        case shilian:
            return SysytemID::ShiLian;
        default:
            // Reached by fuben and guankahuodong, which skip() leads to without asking doorTo().
            return 0;
    }
}

// Altar and inn let everybody in who comes from here.
bool letsIn(int place) {
    // These return before mayOpen() is asked, though systemAt() knows a system for them.
    if (place == jitanjinjie || place == jitanxianji || place == chouka) return true;
    if (place != guankahuodong) return mayOpen(systemAt(place));
    if (playerInfo.getPlayerLv() >= trialsLevel) return true;
    alert.show(GameString::errorTip_lvIsFull);
    return false;
}

Door doorTo(int place) {
    if (place == bagualu) return opens(baGuaLuWindow);  // in the hub this system is another furnace
    if (place == shilian) return opens(shiLianWindow);  // in the hub, the tower
    const Door door = WayIn::to(systemAt(place)).door;
    if (place != jitanjinjie) return door;
    // Opens the altar through its usual door first, and switches to the other part only if that
    // succeeded; a refused visit must not touch the scene.
    return [door](const Visit& visit) {
        if (!door(visit)) return false;
        xianJiScene.onJinJie();
        return true;
    };
}

// How full the bars between the chests are: each later one counts from 0.
float barOf(std::size_t chest, std::uint32_t points) {
    const auto& chests = getMeiRiRenWuJiangLiAry();
    // With chests at 30 and 60, 20 points leave the second bar empty, since the first chest is not
    // reached.
    if (chest > 0 && points < chests[chest - 1].huoyue) return 0;
    // With chests at 30 and 60, 45 points give 150 for the first bar, cut to 100, and 75 for the
    // second.
    return std::min(100.f, 100.f * static_cast<float>(points) / static_cast<float>(chests[chest].huoyue));
}

}  // namespace

void MeiRiRenWuWindow::pushWindow() {
    if (!open("meirirenwuwin")) return;
    // Chests count from 1 here, as in the buttons' names and the claim. Both looks of a chest,
    // closed and open, lead to the same preview.
    for (int chest = 1; chest <= 3; ++chest)
        for (const char* const button : {"btnClose", "btnOpen"})
            onTap(fmt::format("{}{}", button, chest), [this, chest] { openChest(chest); });
    // What a task brings changes a point, too.
    listen(RWPType::PlayerPoint, [] { questData.sendMeiRiRenWuAry(); });
    askFor(layout(), [] { questData.sendMeiRiRenWuAry(); });
}

void MeiRiRenWuWindow::showData() {
    get<KXDataList>("taskList")->showRows(getMeiRiRenWuAry(), [this](Layout& row, const auto& entry) {
        const DailyTask& task = entry.second;
        const int progress = questData.getProgress(task.id);
        // Progress may pass the target, so anything from the target upwards counts as done.
        const bool done = progress >= task.target_mum;
        row.setText("labDes", task.explain);
        // The points are per step, so the label shows the whole task's worth: 5 points and 3 steps
        // make +15.
        row.setText("labHuoYueZhi", fmt::format("+{}", task.huoyue * task.target_mum));
        row.setText("labNum", done ? "" : fmt::format("{}/{}", progress, task.target_mum));
        row.get<Sprite>("imgTask")->setPicture(fmt::format("task_{}.png", task.skip));
        row.get("imgWangCheng")->setVisible(done);
        // The place is copied, because the tap comes long after this row has been filled.
        onTap(row.get<MenuItem>("btnSkip"), [this, place = task.skip] { skip(place); });
    });
    showChests();
}

void MeiRiRenWuWindow::showChests() {
    const std::uint32_t points = questData.getHuoYue();
    setText("labHuoYueZhi", std::to_string(points));
    const auto& chests = getMeiRiRenWuJiangLiAry();
    for (std::size_t chest = 0; chest < chests.size(); ++chest) {
        // The table counts from 0, but the layout's names and the claimed bits count from 1.
        const std::size_t number = chest + 1;
        const bool claimed = questData.isChestClaimed(static_cast<int>(number));
        get<Digital>(fmt::format("digital_num{}", number))->SetNumber(chests[chest].huoyue);
        get<ProgressTimer>(fmt::format("progress_starLine{}", number))->setPercentage(barOf(chest, points));
        get(fmt::format("btnOpen{}", number))->setVisible(claimed);
        get(fmt::format("btnClose{}", number))->setVisible(!claimed);
    }
}

void MeiRiRenWuWindow::openChest(int chest) {
    // Back from the chest's number to the table's index: chest 1 is entry 0.
    const DailyChest& held = getMeiRiRenWuJiangLiAry()[chest - 1];
    const std::vector<Reward> rewards{{GetGameItemType::Point, PlayerPoint::PT_DaoHun, held.daohun}};
    // The claim belongs to the frame's end function; opening the preview alone sends nothing.
    rewardFrame.setEndFun([chest] { questData.sendMeiRiRenWuLingQu(chest); });
    openOver(getWindow(), rewardFrame, rewards);
    // The first argument is true only if the points suffice and the chest is unclaimed. It is
    // worked out once, when the frame opens.
    rewardFrame.setBtnStatus(questData.getHuoYue() >= held.huoyue && !questData.isChestClaimed(chest), true);
}

void MeiRiRenWuWindow::skip(int place) {
    // The range is tested before letsIn(), so unknown places from the table do nothing. A refusal
    // returns before popWindow() and leaves the task list open.
    if (place < fuben || place > guankahuodong || !letsIn(place)) return;
    popWindow();
    if (place == fuben) return leadToStage(playerInfo.getCompleteInstanceID());
    // The activities open over the map, so their door waits in the callback until the map is
    // there.
    if (place == guankahuodong) return gotoMap([] { leadTo(WayIn::to(SysytemID::ActivityInstance).door); });
    leadHomeTo(doorTo(place));
}

static const SampleWindow sample("meiRiRenWuWindow", [] { openOver(sceneManage.getCurrScene(), meiRiRenWuWindow); });

/*
 * Shows the player's standing as a guest of honour beside a book of pages, one for each row of the
 * level table. Opening builds the pages and turns to the player's own level; the arrows then move
 * now_->page through showPage. showData draws only the player's own progress, so drawing again
 * leaves the page he is reading alone.
 */
#include "client/shops/vipWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/progressTimer.h"

VipWindow vipWindow;

namespace {

struct Line {
    std::string name, content;
};

// What a level has that the one before hasn't.
std::vector<Line> privilegesOf(int level) {
    std::vector<Line> lines;
    if (level > 1) lines.push_back({"尊贵特权", fmt::format("包含VIP{}的所有特权", level - 1)});
    for (const auto& [name, content, from, times] : GameString::VipWindow_vipAry) {
        if (from == level) lines.push_back({name, content});
        // A bonus is listed where it changes. With 2 extra times at levels 3 and 4 and none below,
        // level 3 lists it and level 4 skips it; with a rule of 5 times, level 3 reads 7.
        const int more = times ? timesCDConfigData.getVipExtraTimes(times, level) : 0;
        if (!more || more == timesCDConfigData.getVipExtraTimes(times, level - 1)) continue;
        // Each stage has a number of its own, to which these are added.
        const auto* const rule =
            times == TimesCDType::TCDT_Instance ? nullptr : timesCDConfigData.getTimeCDTemplateInfo(times);
        lines.push_back({name, format(content, more + (rule ? rule->times : 0))});
    }
    return lines;
}

}  // namespace

void VipWindow::pushWindow() {
    if (!open("VIP")) return;
    get<KXDataList>("scrollviewVip")->showRows(*shopData.vipExpAry, [](Layout& page, const VipExpRow& level) {
        page.get<KXDataList>("list")->showRows(privilegesOf(level.lv), [](Layout& row, const Line& line) {
            row.setText("labName", line.name);
            row.setText("labContent", line.content);
        });
    });
    get<Digital>("digital2")->SetNumber(shopData.vipExpAry->size());
    showPage(playerInfo.getVipLevel());
    for (const auto& [button, way] : {std::pair{"btnLeft", -1}, {"btnRight", 1}})
        onTap(button, [this, way = way] { showPage(now_->page + way); });
}

void VipWindow::showPage(int level) {
    // A player of level 0 lands on page 1, and a step past either end stays where it was. The
    // table needs at least one row, since std::clamp wants its lower bound no higher than its
    // upper.
    now_->page = std::clamp(level, 1, static_cast<int>(shopData.vipExpAry->size()));
    get<KXDataList>("scrollviewVip")->turnToPage(static_cast<std::size_t>(now_->page));
    get<Digital>("digital1")->SetNumber(now_->page);
    get<Digital>("digitalLv")->SetNumber(now_->page);
    get("btnLeft")->setVisible(now_->page > 1);
    get("btnRight")->setVisible(now_->page < static_cast<int>(shopData.vipExpAry->size()));
}

void VipWindow::showData() {
    const int level = playerInfo.getVipLevel();
    const std::uint32_t exp = playerInfo.getVipExp();
    const VipExpRow* const next = shopData.getVipExpInfo(level + 1);
    // Who has reached the highest level sees how far he has come beyond it.
    const VipExpRow* const measure = next ? next : shopData.getVipExpInfo(level);
    // With 300 points of 1000, 700 are still wanted and the bar stands at 30. With 1200 of 1000,
    // the min below keeps the unsigned difference at 0. A full of 0 fills the bar instead of
    // dividing by it.
    const std::uint32_t full = measure ? measure->exp : 0;
    get<Digital>("currDigitalLv")->SetNumber(level);
    get("nodeNext")->setVisible(next != nullptr);
    setText("labVip", "VIP" + std::to_string(level + 1));
    setText("labYuanBao",
            std::to_string(full - std::min(exp, full)) + GameString::PlayerPoint[PlayerPoint::PT_YuanBao]);
    get<ProgressTimer>("progress_expBar")
        ->setPercentage(full ? 100.f * static_cast<float>(exp) / static_cast<float>(full) : 100);
    get<Digital>("renaodu_digital1")->SetNumber(exp);
    get<Digital>("renaodu_digital2")->SetNumber(full);
}

static const WayIn vipWayIn({.button = "btnLeftMenuVip", .door = opens(vipWindow)});

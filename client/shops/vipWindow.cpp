#include "client/shops/vipWindow.h"

#include <algorithm>
#include <span>

#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"

// Entry 0 stands for no level.
static auto pages() { return std::span(GameString::VipWindow_vipAry.begin() + 1, GameString::VipWindow_vipAry.end()); }

void VipWindow::pushWindow() {
    if (!open("VIP")) return;
    get<KXDataList>("scrollviewVip")->showRows(pages(), [](Layout& page, const auto& privileges) {
        page.get<KXDataList>("list")->showRows(privileges, [](Layout& row, const GameString::Privilege& privilege) {
            row.setText("labName", privilege.name);
            row.setText("labContent", privilege.content);
        });
    });
    get<Digital>("digital2")->SetNumber(pages().size());
    showPage(playerInfo.getVipLevel());
    for (const auto& [button, way] : {std::pair{"btnLeft", -1}, {"btnRight", 1}})
        onTap(button, [this, way = way] { showPage(now_->page + way); });
}

void VipWindow::showPage(int level) {
    now_->page = std::clamp(level, 1, static_cast<int>(pages().size()));
    get<KXDataList>("scrollviewVip")->turnToPage(static_cast<std::size_t>(now_->page));
    get<Digital>("digital1")->SetNumber(now_->page);
    get<Digital>("digitalLv")->SetNumber(now_->page);
}

void VipWindow::showData() {
    const int level = playerInfo.getVipLevel();
    const std::uint32_t exp = playerInfo.getVipExp();
    const VipExpRow* const next = shopData.getVipExpInfo(level + 1);
    // Who has reached the highest level sees how far he has come beyond it.
    const VipExpRow* const measure = next ? next : shopData.getVipExpInfo(level);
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

/*
 * Shows the applicants to the guild in pages that scroll sideways, and lets one be accepted or
 * refused, or all refused. A tap on a portrait opens the panel, whose buttons hand back the
 * applicant's id. Opening asks for the list again, showData redraws it from xianMengData, and
 * showPage keeps the page numbers right after a redraw as well as while scrolling.
 */
#include "client/guild/xianMengRequestWindow.h"

#include <fmt/format.h>

#include <cmath>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/guild/xianMengData.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/lookUp.h"
#include "engine/sprite.h"

XianMengRequestWindow xianMengRequestWindow;

using Applicant = packet::Applications::Applicant;

constexpr int perPage = 4;

void XianMengRequestWindow::pushWindow() {
    if (!open("xianMengRequest")) return;
    panel_->onTap(layout(), "btnAgree", [this](std::uint64_t playerID) { accept(playerID); });
    panel_->onTap(layout(), "btnReject", [](std::uint64_t playerID) { xianMengData.sendRefuseApplication(playerID); });
    onTap("btnAllReject", [] { xianMengData.sendRefuseAllApp(); });
    get<KXDataList>("partnerList_scrollview")->onScroll([this] { showPage(); });
    // Others may have come since the list was told.
    askFor(layout(), [] { xianMengData.sendApplicationList(); });
}

void XianMengRequestWindow::showData() {
    // A list that hasn't been told yet is treated like an empty one.
    const auto applicants = xianMengData.applicationAry().value_or(std::vector<Applicant>{});
    // Once the chosen applicant is off the list, the panel has nobody left to decide on.
    if (panel_->playerID() && !lookUp(applicants, panel_->playerID(), &Applicant::playerID)) panel_->close(layout());
    get<MenuItem>("btnAllReject")->setEnabled(!applicants.empty());
    get<KXDataList>("partnerList_scrollview")->showRows(applicants, [this](Layout& row, const Applicant& applicant) {
        row.setText("labLv", fmt::format("Lv.{}", applicant.playerLV));
        row.setText("labName", applicant.playerName);
        const PartnerItemInfo* const head = partnerInfoData.getPartnerItemInfo(applicant.playerHead);
        row.get<Sprite>("imgPartner")->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
        showPost(row, applicant.post);
        onTap(row.get<MenuItem>("btnPartner"),
              [this, playerID = applicant.playerID, &row] { panel_->open(layout(), playerID, row); });
    });
    showPage();
}

void XianMengRequestWindow::showPage() {
    auto* const list = get<KXDataList>("partnerList_scrollview");
    // Rounds up: 8 applicants fill 2 pages, 9 need (9 + 3) / 4 = 3, and none give 0.
    const int pages = (static_cast<int>(list->count()) + perPage - 1) / perPage;
    // The offset turns negative as the list moves on. At a width of 400 an offset of -790 rounds
    // to 2 pages passed, so page 3 is shown.
    const int passed = static_cast<int>(std::lround(-list->getContentOffset().x / list->size().width));
    get("nodePage")->setVisible(pages > 0);
    // Keeps the number within range when the list is pulled beyond either end. Without pages clamp
    // must not be called, as its upper bound would lie below its lower one.
    get<Digital>("digital1")->SetNumber(pages ? std::clamp(passed + 1, 1, pages) : 0);
    get<Digital>("digital2")->SetNumber(pages);
}

// In a full guild he would vanish from the list as if he had been let in.
void XianMengRequestWindow::accept(std::uint64_t playerID) {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    // The room follows from the level that the guild's exp gives. If there is no row for that
    // level, the request goes out without this test.
    const GuildLevelRow* const level = xianMengData.getGuildLvInfo(xianMengData.expGetGuildLv(guild->exp));
    if (level && guild->memberInfoAry.size() >= level->mem)
        return alert.show(GameString::XianMengListWindow_btnRequestHandler);
    xianMengData.sendCheckPass(playerID);
}

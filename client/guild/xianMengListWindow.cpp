/*
 * Lets a player page through the guilds, search for one by name and apply to it. pushWindow asks
 * for page 1, and scrolling leads to askForMore for the later ones. A search keeps only the id it
 * found, in now_->found, where 0 means none. showData draws the list and the result through the
 * same showGuild, which reads the guild from xianMengData.
 */
#include "client/guild/xianMengListWindow.h"

#include <fmt/format.h>

#include "client/common/smallLoading.h"
#include "client/guild/xianMengCreateWindow.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengInfoWindow.h"
#include "client/lib/askFor.h"
#include "client/lib/colorLib.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/textField.h"

XianMengListWindow xianMengListWindow;

void XianMengListWindow::pushWindow() {
    if (!open("xianMengList", Mask::none)) return;
    onTap("btnCreate", [this] { openOver(getWindow(), xianMengCreateWindow); });
    get<TextField>("txtSearch")->onEnter([this] { search(); });
    onTap("btnSearch", [this] { search(); });
    get<KXDataList>("partnerList_scrollview")->onScroll([this] { askForMore(); });
    // A search begins anew with each visit to its page; what was typed stays.
    showTabs({{"btnListContainer", "listContainer"}, {"btnSearchContainer", "searchContainer"}}, 0,
             [this](std::size_t) { now_->found = 0; });
    askFor(layout(), [] { xianMengData.sendQueryGuildList(1); });
}

void XianMengListWindow::showData() {
    get<KXDataList>("partnerList_scrollview")
        ->showRows(xianMengData.guildInfoAry(),
                   [this](Layout& row, const GuildListItem* guild) { showGuild(row, guild->guildID); });
    get("result")->setVisible(now_->found > 0);
    if (now_->found) showGuild(*get<Layout>("result"), now_->found);
}

void XianMengListWindow::showGuild(Layout& row, std::uint32_t guildID) {
    // The id must be one that xianMengData knows. Those of the list come from its own
    // guildInfoAry, the other from the answer to a search.
    const GuildListItem& guild = *xianMengData.getGuildeInfo(guildID);
    constexpr std::uint32_t medals = 3;
    // Rank 2 shows img_paiMing2 and rankBg_2 and hides those of 1 and 3. Rank 7 matches none of
    // them, and like rank 0 it gets rankBg_4 and the number instead.
    for (std::uint32_t rank = 1; rank <= medals; ++rank) {
        row.get(fmt::format("img_paiMing{}", rank))->setVisible(guild.rank == rank);
        row.get(fmt::format("rankBg_{}", rank))->setVisible(guild.rank == rank);
    }
    const bool plain = guild.rank == 0 || guild.rank > medals;
    row.get("rankBg_4")->setVisible(plain);
    row.get("Digital_paiMing")->setVisible(plain);
    row.get<Digital>("Digital_paiMing")->SetNumber(guild.rank);
    row.setText("labGuildName", guild.guildName);
    row.setText("labOwnerName", guild.ownerName);
    row.setText("labLv", fmt::format("Lv.{}", guild.lv));
    const int capacity = xianMengData.capacityOf(guild);
    row.setText("labMemberNum", fmt::format("{}/{}", guild.memberNum, capacity));
    const bool full = guild.memberNum >= capacity;
    row.get("labMemberNum")->setColor(full ? colorLib::BadInk : getInkByQuality(1));
    // full is copied, so the refusal agrees with the ink until the row is drawn again.
    refuseWhile(row.get<MenuItem>("btnRequest"),
                [full] { return full ? GameString::XianMengListWindow_btnRequestHandler : ""; });
    row.get("apply")->setVisible(guild.isRequest != 1);
    row.get("requested")->setVisible(guild.isRequest == 1);
    onTap(row.get<MenuItem>("btnRequest"), [guildID] { xianMengData.sendApplyJoin(guildID); });
    onTap(row.get<MenuItem>("btnCeXiao"), [guildID] { xianMengData.sendCancelJoinRequest(guildID); });
    onTap(row.get<MenuItem>("btnChaKan"), [this, guildID] { openOver(getWindow(), xianMengInfoWindow, guildID); });
}

// The next page comes before the player has seen the end of this one.
void XianMengListWindow::askForMore() {
    constexpr float soon = 100;
    const int next = xianMengData.nextPage();
    // Page 0 means that there is nothing more to ask for. Scrolling calls this over and over, and
    // the loading test keeps it from asking again while an answer is awaited.
    if (!next || smallLoading.isLoading()) return;
    // With the limit at -100, an offset of -250 asks for nothing yet and one of -80 asks for the
    // next page.
    if (get<KXDataList>("partnerList_scrollview")->getContentOffset().y > -soon) xianMengData.sendQueryGuildList(next);
}

void XianMengListWindow::search() {
    const std::string name = get<TextField>("txtSearch")->text();
    if (name.empty()) return;
    // The answer comes later and writes to now_, which belongs to a single opening of the window,
    // hence whileOpen.
    xianMengData.sendSearchGuild(name, whileOpen([this](std::uint32_t guildID) { now_->found = guildID; }));
}

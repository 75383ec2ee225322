/*
 * Shows one guild in detail: pushWindow keeps the id and sends for the details, and showData fills
 * the labels from the record that xianMengData holds under that id.
 */
#include "client/guild/xianMengInfoWindow.h"

#include <fmt/format.h>

#include "client/guild/xianMengData.h"
#include "client/lib/askFor.h"

XianMengInfoWindow xianMengInfoWindow;

void XianMengInfoWindow::pushWindow(std::uint32_t guildID) {
    if (!open("xianMengInfo")) return;
    *guildID_ = guildID;
    askFor(layout(), [guildID] { xianMengData.sendGuildDetailInfo(guildID); });
}

void XianMengInfoWindow::showData() {
    const GuildListItem* const guild = xianMengData.getGuildeInfo(*guildID_);
    // Without a record the labels are left as they are.
    if (!guild) return;
    setText("labName", guild->guildName);
    setText("labLv", fmt::to_string(guild->lv));
    setText("labRank", fmt::to_string(guild->rank));
    setText("labLeader", guild->ownerName);
    setText("labMemberNum", fmt::format("{}/{}", guild->memberNum, xianMengData.capacityOf(*guild)));
    setText("labDes", guild->des);
}

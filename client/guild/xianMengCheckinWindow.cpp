/*
 * Shows how many guild members have checked in, lets the player do so himself, and opens a window
 * for each chest. What comes from the table is set once at opening; what the server changes is set
 * in showData.
 */
#include "client/guild/xianMengCheckinWindow.h"

#include <fmt/format.h>

#include "client/common/timesCDConfigData.h"
#include "client/guild/xianMengCheckinAwardWindow.h"
#include "client/guild/xianMengData.h"

XianMengCheckinWindow xianMengCheckinWindow;

constexpr int chests = 4;

void XianMengCheckinWindow::pushWindow() {
    if (!open("xianMengQianDao")) return;
    onTap("btnQianDao", [] { xianMengData.sendGuildCheckin(); });
    for (int chest = 1; chest <= chests; ++chest) {
        onTap(fmt::format("btn{}", chest), [this, chest] { openOver(getWindow(), xianMengCheckinAwardWindow, chest); });
        // The first row of the chest is enough for the label. A chest without rows keeps the text
        // of the layout.
        if (const SignAwardRow* const row = lookUp(*xianMengData.guildCheckinAward, chest, &SignAwardRow::chest_type))
            setText(fmt::format("need{}", chest), fmt::format("满{}人", row->sign_num));
    }
}

void XianMengCheckinWindow::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    setText("yiQianDaoCount", fmt::to_string(guild ? guild->checkinTimes : 0));
    get<MenuItem>("btnQianDao")->setEnabled(timesCDConfigData.canUse(TimesCDType::TCDT_XianMengCheckin));
    for (int chest = 1; chest <= chests; ++chest) {
        // Chest 1 is the lowest bit. A record of 5, binary 101, marks chests 1 and 3 as claimed.
        const bool claimed = xianMengData.checkinRecord() >> (chest - 1) & 1;
        get<MenuItem>(fmt::format("btn{}", chest))->setEnabled(!claimed);
        get(fmt::format("imgYiLingQu{}", chest))->setVisible(claimed);
    }
}

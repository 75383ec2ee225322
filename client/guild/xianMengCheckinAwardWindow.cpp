/*
 * Shows the rewards of one chest and lets the player claim them once enough guild members have
 * checked in.
 */
#include "client/guild/xianMengCheckinAwardWindow.h"

#include <fmt/format.h>

#include "client/common/rewardSlot.h"
#include "client/guild/xianMengData.h"

XianMengCheckinAwardWindow xianMengCheckinAwardWindow;

void XianMengCheckinAwardWindow::pushWindow(int chest) {
    if (!open("xianMengQianDaoAward")) return;
    std::vector<Reward> awards;
    for (const SignAwardRow& row : *xianMengData.guildCheckinAward) {
        if (row.chest_type != chest) continue;
        // The first row of a chest gives the number of members; later rows add only rewards.
        if (awards.empty()) need_ = row.sign_num;
        awards.push_back({row.item_type, row.item_id, row.num});
    }
    showRewards(get("awards"), awards);
    setText("labStarNum", fmt::to_string(need_));
    onTap("btnLingQu", [this, chest] {
        xianMengData.sendReceiveGuildCheckinAward(chest);
        close();
    });
}

// Midnight begins the count anew.
void XianMengCheckinAwardWindow::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    // With 20 needed, 19 leave the button off and 20 turn it on.
    get<MenuItem>("btnLingQu")->setEnabled(guild && guild->checkinTimes >= need_);
}

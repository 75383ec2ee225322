#include "client/guild/xianMengCheckinAwardWindow.h"

#include <fmt/format.h>

#include "client/common/rewardSlot.h"
#include "client/guild/xianMengData.h"

XianMengCheckinAwardWindow xianMengCheckinAwardWindow;

void XianMengCheckinAwardWindow::pushWindow(int chest) {
    if (!open("xianMengQianDaoAward")) return;
    std::vector<Reward> awards;
    int need = 0;
    for (const SignAwardRow& row : *xianMengData.guildCheckinAward) {
        if (row.chest_type != chest) continue;
        if (awards.empty()) need = row.sign_num;
        awards.push_back({row.item_type, row.item_id, row.num});
    }
    showRewards(get("awards"), awards);
    setText("labStarNum", fmt::to_string(need));
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    get<MenuItem>("btnLingQu")->setEnabled(guild && guild->checkinTimes >= need);
    onTap("btnLingQu", [this, chest] {
        xianMengData.sendReceiveGuildCheckinAward(chest);
        close();
    });
}

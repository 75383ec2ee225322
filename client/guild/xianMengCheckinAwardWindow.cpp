#include "client/guild/xianMengCheckinAwardWindow.h"

#include <fmt/format.h>

#include "client/common/rewardSlot.h"
#include "client/guild/xianMengData.h"

void XianMengCheckinAwardWindow::pushWindow(int chest) {
    if (!open("xianMengQianDaoAward")) return;
    constexpr int slots = 4;
    int slot = 0, need = 0;
    for (const SignAwardRow& row : *xianMengData.guildCheckinAward) {
        if (row.chest_type != chest || slot == slots) continue;
        if (!need) need = row.sign_num;
        showReward(get(fmt::format("puTongAward{}", ++slot)), {row.item_type, row.item_id, row.num});
    }
    while (slot < slots) get(fmt::format("puTongAward{}", ++slot))->setVisible(false);
    setText("labStarNum", fmt::to_string(need));
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    get<MenuItem>("btnLingQu")->setEnabled(guild && guild->checkinTimes >= need);
    onTap("btnLingQu", [this, chest] {
        xianMengData.sendReceiveGuildCheckinAward(chest);
        close();
    });
}

/*
 * Draws the banners from a table and sends for the one whose button is tapped. Kinds count from 1,
 * as the widget names do, and the table from 0, hence kind - 1 wherever it is read. carry tests
 * attempts, VIP level and money before anything is sent.
 */
#include "client/guild/xianMengKangDaQiWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/xianMengData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/textLabel.h"

XianMengKangDaQiWindow xianMengKangDaQiWindow;

static void carry(int kind) {
    const Banner& banner = banners[kind - 1];
    // The order decides which refusal is seen: a player without attempts hears of that first, even
    // if his VIP level is too low as well.
    if (timesCDConfigData.getRemainTimes(TimesCDType::TCDT_KangDaQi) == 0)
        return alert.show(GameString::XianMengKangDaQiWindow_btnQiHandler);
    if (playerInfo.getVipLevel() < banner.vipLevel)
        return alert.show(format(GameString::Activity_vipGiftBagLevel, banner.vipLevel));
    if (playerInfo.isPointEnough(banner.pointType, banner.price, true)) xianMengData.sendKangDaQi(kind);
}

void XianMengKangDaQiWindow::pushWindow() {
    if (!open("xianMengKangDaQi")) return;
    for (int kind = 1; kind <= static_cast<int>(std::size(banners)); ++kind) {
        const Banner& banner = banners[kind - 1];
        onTap(fmt::format("btnQi{}", kind), [kind] { carry(kind); });
        get<Digital>(fmt::format("digital_yuPai{}", kind))->SetNumber(banner.yuPai);
    }
}

void XianMengKangDaQiWindow::showData() {
    get<Digital>("playerTongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    constexpr Color green{35, 128, 92}, red{190, 50, 38};
    for (int kind = 1; kind <= static_cast<int>(std::size(banners)); ++kind) {
        const Banner& banner = banners[kind - 1];
        // The name depends on the currency: kind 2 writes to digital_tongQian2 if paid in game
        // tokens, else to digital_yuanbao2.
        const char* const price =
            banner.pointType == PlayerPoint::PT_GameToken ? "digital_tongQian" : "digital_yuanbao";
        showPrice(get<Digital>(fmt::format("{}{}", price, kind)), banner.pointType, banner.price);
        // Same bound as in carry: a level equal to vipLevel is enough.
        const bool open = playerInfo.getVipLevel() >= banner.vipLevel;
        get<MenuItem>(fmt::format("btnQi{}", kind))->setEnabled(open);
        get<TextLabel>(fmt::format("Label_Vip_{}", kind))->setColor(open ? green : red);
    }
}

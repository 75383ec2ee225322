/*
 * Offers three guild activities, each behind a button that opens its own window over this one. The
 * second button checks the remaining turns at the tap, while the third is enabled or disabled in
 * showData by the guild's level.
 */
#include "client/guild/xianMengActivityWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/xianMengCheckinWindow.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengKangDaQiWindow.h"
#include "client/shops/chouQianWindow.h"
#include "client/text/gameString.h"
#include "engine/script.h"

XianMengActivityWindow xianMengActivityWindow;

void XianMengActivityWindow::pushWindow() {
    if (!open("xianMengActivity")) return;
    onTap("btnCanYu1", [this] { openOver(getWindow(), xianMengCheckinWindow); });
    onTap("btnCanYu2", [this] {
        // Asked at each tap, because turns may have been used up since the window opened.
        if (timesCDConfigData.getRemainTimes(TimesCDType::TCDT_KangDaQi) == 0)
            return alert.show(GameString::errorTip_noTimes);
        openOver(getWindow(), xianMengKangDaQiWindow);
    });
    onTap("btnCanYu3", [this] { openOver(getWindow(), chouQianWindow); });
}

void XianMengActivityWindow::showData() {
    constexpr int lotsFrom = 2;  // guild level
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    // Level 1 leaves the button off, level 2 turns it on. Without guild data it stays off too, and
    // the order of the test keeps exp from being read through null.
    get<MenuItem>("btnCanYu3")->setEnabled(guild && xianMengData.expGetGuildLv(guild->exp) >= lotsFrom);
}

static const SampleWindow sample("xianMengActivityWindow",
                                 [] { openOver(sceneManage.getCurrScene(), xianMengActivityWindow); });

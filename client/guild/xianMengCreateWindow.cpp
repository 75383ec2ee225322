/*
 * Takes name and description for a new guild, checks them together with the founding price, and
 * sends the request. Closing is left to the callback handed over with it.
 */
#include "client/guild/xianMengCreateWindow.h"

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/guild/xianMengData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/textField.h"

XianMengCreateWindow xianMengCreateWindow;

void XianMengCreateWindow::pushWindow() {
    if (!open("xianMengCreate")) return;
    onTap("btnCreate", [this] { create(); });
}

void XianMengCreateWindow::showData() {
    showPurse(get("purse"), PlayerPoint::PT_GameToken);
    showPrice(get("price"), PlayerPoint::PT_GameToken, foundingPrice);
}

void XianMengCreateWindow::create() {
    const std::string name = get<TextField>("txtName")->text(), des = get<TextField>("txtDes")->text();
    // The first check that fails ends the attempt, so nothing is sent until all have passed. An
    // empty description is allowed, an empty name isn't.
    if (name.empty()) return alert.show(GameString::XianMengCreateWindow_txtName);
    // Counts bytes, not characters. A name of exactly longestGuildName bytes still passes.
    if (name.size() > longestGuildName) return alert.show(GameString::XianMengCreateWindow_btnCreateHandler);
    if (des.size() > longestGuildDes) return alert.show(GameString::XianMengCreateWindow_btnCreateHandler1);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_GameToken, foundingPrice, true)) return;
    if (sceneManage.CheckHaveStopwords(name) || sceneManage.CheckHaveStopwords(des)) return;
    xianMengData.sendCreateGuild(name, des, whileOpen([this] { popWindow(); }));
}

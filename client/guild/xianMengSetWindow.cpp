/*
 * Lets two guild texts be edited: fills the fields with the present ones and, on confirming, sends
 * both together. A text that is empty or too long brings an alert instead, and the window stays
 * open with what was typed.
 */
#include "client/guild/xianMengSetWindow.h"

#include "client/common/alert.h"
#include "client/guild/xianMengData.h"
#include "client/text/gameString.h"
#include "engine/textField.h"

XianMengSetWindow xianMengSetWindow;

void XianMengSetWindow::pushWindow() {
    if (!open("xianMengSet")) return;
    if (const MyGuildInfo* const guild = xianMengData.getMyGuildInfo()) {
        get<TextField>("txtGongGao")->setText(guild->announcement);
        get<TextField>("txtDes")->setText(guild->des);
    }
    onTap("btnConfirm", [this] { confirm(); });
}

void XianMengSetWindow::confirm() {
    const std::string des = get<TextField>("txtDes")->text(), announcement = get<TextField>("txtGongGao")->text();
    if (des.empty() || announcement.empty()) return alert.show(GameString::XianMengSetWindow_empty);
    // size() counts bytes, so characters beyond ASCII use up the limit faster.
    if (des.size() > longestGuildDes) return alert.show(GameString::XianMengSetWindow_txtDes);
    if (announcement.size() > longestAnnouncement) return alert.show(GameString::XianMengSetWindow_txtGongGao);
    xianMengData.sendUpdateGuildInfo(des, announcement);
    popWindow();
}

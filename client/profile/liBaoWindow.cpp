/*
 * Sends a typed gift code and closes at once, without waiting for the result. Button and enter key
 * share the same steps, and an empty code does nothing. The answer comes separately to
 * receiveDuiHuanLiBao(), which needs nothing from the layout and so works after the window has
 * closed.
 */
#include "client/profile/liBaoWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/net/netEventListeners.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/editBox.h"

LiBaoWindow liBaoWindow;

void LiBaoWindow::pushWindow() {
    if (!open("headsetwin1")) return;
    get<EditBox>("txtCode")->setPlaceholder(GameString::LiBaoWindow_imgTextBg);
    const auto redeem = [this] {
        const std::string& code = get<EditBox>("txtCode")->text();
        if (code.empty()) return;
        clientNet.send(packet::RedeemGiftCode{code});
        close();
    };
    get<EditBox>("txtCode")->onEnter(redeem);
    onTap("btnQueDing", redeem);
}

const Receives<&LiBaoWindow::receiveDuiHuanLiBao> receivesDuiHuanLiBao{liBaoWindow};
void LiBaoWindow::receiveDuiHuanLiBao(const packet::GiftCodeRedeemed& answer) {
    using namespace GameString;
    // By GiftCodeResult
    constexpr const char* texts[] = {LiBaoWindow_DuiHuanLiBao0, LiBaoWindow_DuiHuanLiBao1, LiBaoWindow_DuiHuanLiBao2,
                                     LiBaoWindow_DuiHuanLiBao3, LiBaoWindow_DuiHuanLiBao4};
    // Results 0 to 4 pick their own text; a larger one, such as 5, would read past the table and
    // gets text 1.
    alert.show(answer.result < std::size(texts) ? texts[answer.result] : LiBaoWindow_DuiHuanLiBao1);
}

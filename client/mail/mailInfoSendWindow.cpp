/*
 * Lets the player write a letter to one friend. The tap handler set up in pushWindow carries the
 * receiver's id into send, which checks the two fields and only then hands the letter to mailData.
 * A check that fails returns before popWindow, so the window stays open for another try.
 */
#include "client/mail/mailInfoSendWindow.h"

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/mail/mailData.h"
#include "client/social/friendData.h"
#include "client/text/gameString.h"
#include "engine/lookUp.h"
#include "engine/textField.h"

MailInfoSendWindow mailInfoSendWindow;

void MailInfoSendWindow::pushWindow(std::uint64_t playerID, const std::string& playerName) {
    if (!open("mailinfosendwin")) return;
    setText("labelMailReceiver", playerName);
    get<TextField>("labelMailTitle")->setPlaceholder(GameString::MailInfoSendWindow_title);
    get<TextField>("labelMailBody")->setPlaceholder(GameString::MailInfoSendWindow_body);
    onTap("btnSend", [this, playerID] { send(playerID); });
}

void MailInfoSendWindow::send(std::uint64_t playerID) {
    // Both fields are read once, so the text that is checked is the very text that is sent.
    const std::string title = get<TextField>("labelMailTitle")->text(), text = get<TextField>("labelMailBody")->text();
    if (title.empty() || text.empty()) return alert.show(GameString::MailInfoSendWindow_btnSend);
    // The server counts bytes: three for each Chinese character.
    if (title.size() > 15) return alert.show(GameString::MailInfoSendWindow_title);
    // Room for 25 Chinese characters, 25 * 3 = 75 bytes, where the title's 15 bytes hold five.
    if (text.size() > 75) return alert.show(GameString::MailInfoSendWindow_body);
    if (sceneManage.CheckHaveStopwords(text) || sceneManage.CheckHaveStopwords(title)) return;
    // Meanwhile he may have ended the friendship; the server drops the letter without a word.
    if (!lookUp(friendData.friendAry(), playerID, playerIDOf)) return alert.show("对方已经不是您的好友，收不到信了");
    mailData.sendMailFriendSend(playerID, title, text);
    popWindow();
    alert.show(GameString::MailInfoSendWindow_btnSendSuccess);
}

/*
 * Lists the player's mails, opens one on a tap and deletes them in bulk. pushWindow binds the two
 * delete buttons, while showData fills the rows and decides which buttons are enabled. A tap on a
 * row leads to read, which fetches the content if need be and passes the mail on to
 * mailInfoWindow.
 */
#include "client/mail/mailWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/alert.h"
#include "client/mail/mailData.h"
#include "client/mail/mailInfoWindow.h"
#include "client/menu/wayIn.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

MailWindow mailWindow;

void MailWindow::pushWindow() {
    if (!open("mailwin")) return;
    onTap("btnDeleteRead", [] { mailData.requestDeleteMail(mailData.getHasReadMailIDs()); });
    onTap("btnDeleteAll", [] {
        // The ids are collected at the tap, so a mail that comes in while the question is shown is
        // not deleted with the others.
        const auto deleteAll = [ids = mailData.getMailIDs()] { mailData.requestDeleteMail(ids); };
        const bool gifts = std::ranges::any_of(mailData.getPlayerMails(), &MailData::hasGift);
        // Without gifts or unread mails there is nothing to warn about. Gifts go first: with one
        // gift and three unread mails the question is about the gift.
        if (!gifts && mailData.getUnreadMailsCount() == 0) return deleteAll();
        alert.show(gifts ? GameString::mailWindow_deleteGifts : GameString::mailWindow_deleteAll, Alert::OK_And_CANCEL,
                   deleteAll);
    });
}

void MailWindow::showData() {
    const auto& mails = mailData.getPlayerMails();
    get<MenuItem>("btnDeleteRead")->setEnabled(std::ranges::any_of(mails, &MailData::isDone));
    get<MenuItem>("btnDeleteAll")->setEnabled(!mails.empty());
    get<KXDataList>("mailList")->showRows(mails, [this](Layout& row, const MailData& mail) {
        row.get<MenuItem>("btnXingFeng")->setEnabled(mail.mailState == 0);
        row.get("imgHuiXingZhen")->setVisible(mail.hasGift());
        row.setText("labMailName", GameString::MailTypeStr[mail.mailType]);
        row.setText("labMailTime", clock::localText(mail.mailTime, "%-m月%-d日 %H:%M"));
        row.get<Sprite>("stamp")->setFrame(pictures.frame(fmt::format("mail_stamp{}.png", mail.mailType)));
        for (const char* const button : {"btnRow", "btnChaKan"})
            onTap(row.get<MenuItem>(button), [this, id = mail.id] { read(id); });
    });
}

// Runs twice for a mail whose content is not here yet: the first pass requests it, and the
// callback calls again with the id. The mail is looked up anew each time, because it may have been
// deleted meanwhile.
void MailWindow::read(std::uint32_t mailID) {
    const MailData* const mail = mailData.getMailById(mailID);
    if (!mail) return;
    if (mail->content) return openOver(getWindow(), mailInfoWindow, *mail);
    mailData.requestMailContent(mailID, whileOpen([this, mailID] { read(mailID); }));
}

// Constructing this object enters the mailbox in WayIn's list, where the ring finds it by its
// system.
static const WayIn wayIn({.system = SysytemID::YouJian, .door = opens(mailWindow), .waits = [] {
                              return mailData.getUnreadMailsCount() > 0;
                          }});

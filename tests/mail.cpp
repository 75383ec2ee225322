/*
 * Puts the client's mail list and its three mail windows through their rules, in two ways. Some
 * tests hand packets straight to mailData and read the list back with mails(); others tap the
 * windows and call serve() so that requests and answers travel between client and server. The last
 * test runs the whole client from a script and breaks the link at chosen moments. The state they
 * share is mailData, friendData and the open windows, so a window has to be opened before its
 * buttons are tapped.
 */
#include "server/mail.h"

#include "client/common/alert.h"
#include "client/mail/mailData.h"
#include "client/mail/mailInfoSendWindow.h"
#include "client/mail/mailInfoWindow.h"
#include "client/mail/mailWindow.h"
#include "client/social/friendData.h"
#include "client/text/gameString.h"
#include "engine/director.h"
#include "engine/textField.h"
#include "engine/textLabel.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

namespace {

struct Mail : Playing {
    // The list as it stands, by the mails' ids; those that were read are in brackets.
    static std::string mails() {
        std::string text;
        for (const MailData& mail : mailData.getPlayerMails())
            text += mail.mailState ? "(" + std::to_string(mail.id) + ")" : std::to_string(mail.id);
        return text;
    }
    static void tap(const Window& window, const char* button) { window.layout().get<MenuItem>(button)->activate(); }
    // Replaces both fields and taps send; mailInfoSendWindow has to be open already. Whether the
    // letter went is for the caller to check.
    static void write(const char* title, const char* text) {
        mailInfoSendWindow.layout().get<TextField>("labelMailTitle")->setText(title);
        mailInfoSendWindow.layout().get<TextField>("labelMailBody")->setText(text);
        tap(mailInfoSendWindow, "btnSend");
    }
};

class BrokenLinkAtMail : public WholeClient {};

}  // namespace

TEST_F(Mail, WhatWaitsToBeReadStandsFirstAndTheNewestOnTop) {
    mailData.receiveMailList({{{.id = 3, .mailState = 1, .mailTime = 3},
                               {.id = 5, .mailState = 1, .mailTime = 5},
                               {.id = 9, .mailTime = 9},
                               {.id = 7, .mailTime = 7}}});
    // Unread 9 and 7 come first, newest on top, then the read ones, 5 before 3.
    EXPECT_EQ(mails(), "97(5)(3)");
    // Content that arrives marks its mail as read: 9 sinks below the unread 7 but stays above 5,
    // being newer.
    mailData.receiveMailContent({.mailID = 9});
    EXPECT_EQ(mails(), "7(9)(5)(3)");
    mailData.receiveNewMail({.id = 4, .mailTime = 4});
    EXPECT_EQ(mails(), "47(9)(5)(3)");
    // Content for a mail that is not in the list, and a list answer with nothing in it, must both
    // leave the list as it was.
    mailData.receiveMailContent({.mailID = 8});
    mailData.receiveMailList({});
    EXPECT_EQ(mails(), "47(9)(5)(3)");
}

TEST_F(Mail, ADeletionIsAnsweredInItsTurn) {
    mailData.receiveMailList({{{.id = 1, .mailState = 1, .isAccessory = 1}, {.id = 2}, {.id = 3}}});
    // Two requests are under way at once, for the read mail 1 and then for all three. Mail 4
    // arrives after both, so neither may touch it.
    mailData.requestDeleteMail(mailData.getHasReadMailIDs());
    mailData.requestDeleteMail(mailData.getMailIDs());
    mailData.receiveNewMail({.id = 4});
    // The first answer belongs to the first request and takes away mail 1 only. The second is a
    // refusal, so 2 and 3 stay although they were asked for.
    mailData.receiveDeleteMail({1});
    EXPECT_EQ(mails(), "423");
    mailData.receiveDeleteMail({0});
    EXPECT_EQ(mails(), "423");
}

TEST_F(Mail, AGiftIsNotThrownAwayUnasked) {
    // Both mails are read and differ in isAccessory: 1 lets a read mail go without a question, 0
    // holds it back.
    mailData.receiveMailList({{{.id = 1, .mailState = 1, .mailTime = 1, .isAccessory = 1},
                               {.id = 2, .mailState = 1, .mailTime = 2, .isAccessory = 0}}});
    openOver(director.runningScene(), mailWindow);
    tap(mailWindow, "btnDeleteRead");
    serve();
    EXPECT_EQ(mails(), "(2)");
    // Mail 2 is read but still holds its gift, so there is nothing left that this button could
    // delete.
    EXPECT_FALSE(mailWindow.layout().get<MenuItem>("btnDeleteRead")->enabled());
    tap(mailWindow, "btnDeleteAll");
    serve();
    EXPECT_EQ(mails(), "(2)");
    EXPECT_EQ(toast(), GameString::mailWindow_deleteGifts);
    // Mail 3 arrives while the question is open. Confirming deletes what the question was about,
    // mail 2, and not the whole list as it stands by then.
    mailData.receiveNewMail({.id = 3, .mailTime = 3});
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(mails(), "3") << "it came after the question";
}

TEST_F(Mail, AFriendsStaminaIsTakenAtOnceAndItsLetterStaysToBeRead) {
    // Taken as a starting point, since only the differences count: 10 more points and one more
    // unread mail.
    const std::size_t unread = mailData.getUnreadMailsCount();
    const std::uint32_t before = playerInfo.getPlayerPointByPointType(PlayerPoint::PT_TiLi);
    deliverMail(account, MailType::sendtili, {.playerPointType = PlayerPoint::PT_TiLi, .playerPointValue = 10});
    serve();
    EXPECT_EQ(playerInfo.getPlayerPointByPointType(PlayerPoint::PT_TiLi), before + 10);
    EXPECT_EQ(mailData.getUnreadMailsCount(), unread + 1);
    EXPECT_FALSE(mailData.getPlayerMails().front().hasGift());
}

TEST_F(Mail, FriendsWriteToEachOther) {
    Other& other = comeIn("阿紫");
    // The friendship comes first, because a letter to somebody who is no friend is refused.
    other.link.send(packet::AskForFriendship{account.playerID});
    serve();
    friendData.sendFriendAgree(other.account->playerID);
    serve();
    openOver(director.runningScene(), mailInfoSendWindow, other.account->playerID, other.account->playerName);
    write("早", "今晚去蟠桃园吗？");
    // The window closes on sending, before the server has had its turn.
    EXPECT_FALSE(mailInfoSendWindow.isOpen());
    serve();
    const auto arrived = other.last<packet::NewMail>();
    EXPECT_EQ(arrived.mailType, MailType::sendtili);
    EXPECT_EQ(arrived.senderID, account.playerID);
    // The body is fetched separately: reading by id brings the MailContent packet.
    other.link.send(packet::ReadMail{arrived.id});
    serve();
    EXPECT_EQ(other.last<packet::MailContent>().mailContent, "今晚去蟠桃园吗？");

    openOver(director.runningScene(), mailWindow);
    other.link.send(packet::WriteMail{account.playerID, "好", "<u>不见不散</u>"});
    serve();
    tap(mailWindow, "btnChaKan");
    serve();
    const Layout& letter = mailInfoWindow.layout();
    EXPECT_EQ(letter.get<TextLabel>("labelMailSender")->text(), "阿紫");
    // The tags have to appear as they were typed, not work as markup.
    EXPECT_EQ(letter.get<TextLabel>("labelMailBody")->text(), "<u>不见不散</u>");
    EXPECT_FALSE(letter.get("attachment")->visible());
}

TEST_F(Mail, WhatCannotBeSentStaysOnThePage) {
    openOver(director.runningScene(), mailInfoSendWindow, account.playerID, "阿宝");
    const struct {
        const char *title, *text, *toast;
    } cases[] = {
        {"", "在吗", GameString::MailInfoSendWindow_btnSend},
        {"在吗", "", GameString::MailInfoSendWindow_btnSend},
        {"一二三四五。", "在吗", GameString::MailInfoSendWindow_title},
        {"在吗", "一二三四五六七八九十一二三四五六七八九十一二三四五。", GameString::MailInfoSendWindow_body},
        {"在吗", "我卖元宝", GameString::CheckHaveStopwords_str},
    };
    for (const auto& [title, text, reason] : cases) {
        write(title, text);
        EXPECT_EQ(toast(), reason);
        EXPECT_TRUE(mailInfoSendWindow.isOpen());
        // Closes this message before the next case brings its own.
        alert.closeHandler();
    }
    // Exactly five and 25 characters, the most that is allowed. It is refused at first for want of
    // friendship alone, and the same letter goes out once the friend is added.
    const auto longest = [] { write("一二三四五", "一二三四五六七八九十一二三四五六七八九十一二三四五"); };
    longest();
    EXPECT_TRUE(mailInfoSendWindow.isOpen()) << "he is no friend any more";
    alert.closeHandler();
    friendData.receiveFriendAdd({{.who = {.playerID = account.playerID}}});
    longest();
    EXPECT_EQ(toast(), GameString::MailInfoSendWindow_btnSendSuccess);
}

TEST_F(BrokenLinkAtMail, AnAnswerThatGotLostIsNotTakenForTheNextOne) {
    start();
    comeIn("lanhe", "青山客");
    // The cut is set up before the deletion is requested, so that it can hit that request. The
    // result tells whether the mail is gone in the end.
    const auto deleteAfterReading = [&](std::uint32_t mailID, const std::string& cut) {
        mailData.requestMailContent(mailID, nullptr);
        play("wait 0.5" + cut);
        mailData.requestDeleteMail(mailData.getHasReadMailIDs());
        play("wait 3");
        return mailData.getMailById(mailID) == nullptr;
    };
    // The first deletion loses its answer with the link, the second runs undisturbed. Were the
    // lost answer still waited for, the second one's would be counted for mail 2 and mail 6 would
    // stay.
    EXPECT_TRUE(deleteAfterReading(2, "\nserver cut 803 served"));
    EXPECT_TRUE(deleteAfterReading(6, ""));

    play("server befriend ask\nserver befriend ask\nwait 0.5");
    // The same for friend requests: one is accepted with a cut, one without, and each time exactly
    // one must leave the list.
    for (const char* const cut : {"server cut 1702 served", ""}) {
        const std::size_t before = friendData.friendRequestAry().size();
        play(cut);
        friendData.sendFriendAgree(friendData.friendRequestAry().front().who.playerID);
        play("wait 3");
        EXPECT_EQ(friendData.friendRequestAry().size(), before - 1) << cut;
    }

    // A gift that was looked at before the link broke.
    mailData.requestMailContent(1, nullptr);
    play("wait 0.5\nserver cut\nwait 3");
    // Taking the gift must still work over the new link, without the mail being opened again.
    mailData.sendMailReceivePlayerPoint(1);
    EXPECT_FALSE(mailData.getMailById(1)->hasGift());
}

#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/mail.h"

struct MailData : packet::MailList::Mail {
    std::optional<packet::MailContent> content;  // comes when the player first opens the mail

    bool hasGift() const { return isAccessory != 1; }  // that he hasn't claimed yet
    bool isDone() const { return mailState != 0 && !hasGift(); }
};

// The player's mailbox.
struct MailDataModule {
    // Those that nobody has read yet stand first; the newest on top.
    const std::vector<MailData>& getPlayerMails() const { return player_->mails; }
    MailData* getMailById(std::uint32_t mailID) const;
    std::size_t getUnreadMailsCount() const;
    std::vector<std::uint32_t> getMailIDs() const;
    std::vector<std::uint32_t> getHasReadMailIDs() const;  // that have nothing left to claim

    void requestMailContent(std::uint32_t mailID, std::function<void()> answered);
    void requestDeleteMail(const std::vector<std::uint32_t>& mailIDs);
    void sendMailReceivePlayerPoint(std::uint32_t mailID);
    void sendMailFriendSend(std::uint64_t playerID, const std::string& title, const std::string& text);
    // The answers have gone with the last link.
    void forgetUnanswered() { player_->deletions.clear(); }

    void receiveMailList(const packet::MailList& list);
    void receiveMailContent(const packet::MailContent& content);
    void receiveDeleteMail(const packet::MailsDeleted& answer);
    void receiveNewMail(const packet::NewMail& mail);

private:
    void sortMails();

    struct OfPlayer {
        std::vector<MailData> mails;
        OnAnswer<> opened;
        std::deque<std::vector<std::uint32_t>> deletions;  // not answered yet
    };
    PerLogin<OfPlayer> player_;
};
extern MailDataModule mailData;

#include "client/mail/mailData.h"

#include <algorithm>

#include "client/common/sceneManage.h"
#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

MailDataModule mailData;

MailData* MailDataModule::getMailById(std::uint32_t mailID) const {
    return lookUp(player_->mails, mailID, &MailData::id);
}

std::size_t MailDataModule::getUnreadMailsCount() const {
    return std::ranges::count(player_->mails, 0, &MailData::mailState);
}

std::vector<std::uint32_t> MailDataModule::getMailIDs() const {
    std::vector<std::uint32_t> ids;
    for (const MailData& mail : player_->mails) ids.push_back(mail.id);
    return ids;
}

std::vector<std::uint32_t> MailDataModule::getHasReadMailIDs() const {
    std::vector<std::uint32_t> ids;
    for (const MailData& mail : player_->mails)
        if (mail.isDone()) ids.push_back(mail.id);
    return ids;
}

void MailDataModule::sortMails() {
    std::ranges::stable_sort(player_->mails, std::greater{},
                             [](const MailData& mail) { return std::pair(mail.mailState == 0, mail.mailTime); });
}

// ---- Requests

void MailDataModule::requestMailContent(std::uint32_t mailID, std::function<void()> answered) {
    player_->opened = std::move(answered);
    clientNet.send(packet::ReadMail{mailID});
}

void MailDataModule::requestDeleteMail(const std::vector<std::uint32_t>& mailIDs) {
    if (mailIDs.empty()) return;
    clientNet.send(packet::DeleteMails{{mailIDs.begin(), mailIDs.end()}});
    player_->deletions.push_back(mailIDs);
}

void MailDataModule::sendMailReceivePlayerPoint(std::uint32_t mailID) {
    clientNet.send(packet::ClaimMail{mailID});
    MailData* const mail = getMailById(mailID);
    if (!mail) return;
    if (mail->content) mail->content->isReceive = 1;  // a new link brings a new list, without it
    mail->isAccessory = 1;
}

void MailDataModule::sendMailFriendSend(std::uint64_t playerID, const std::string& title, const std::string& text) {
    clientNet.send(packet::WriteMail{playerID, title, text});
}

// ---- What the server says

const Receives<&MailDataModule::receiveMailList> receivesMailList{mailData};
void MailDataModule::receiveMailList(const packet::MailList& list) {
    if (list.mails.empty()) return;  // no news
    player_->mails.clear();
    for (const auto& mail : list.mails) player_->mails.push_back({mail});
    sortMails();
}

const Receives<&MailDataModule::receiveMailContent> receivesMailContent{mailData};
void MailDataModule::receiveMailContent(const packet::MailContent& content) {
    MailData* const mail = getMailById(content.mailID);
    if (!mail) return;  // deleted meanwhile
    mail->content = content;
    mail->mailState = 1;
    sortMails();
    player_->opened();
}

const Receives<&MailDataModule::receiveDeleteMail> receivesDeleteMail{mailData};
void MailDataModule::receiveDeleteMail(const packet::MailsDeleted& answer) {
    if (player_->deletions.empty()) return;
    // Answers come in the order of the requests.
    const std::vector<std::uint32_t> mailIDs = std::move(player_->deletions.front());
    player_->deletions.pop_front();
    if (answer.result != 1) return;
    std::erase_if(player_->mails, [&](const MailData& mail) { return std::ranges::count(mailIDs, mail.id) > 0; });
}

const Receives<&MailDataModule::receiveNewMail> receivesNewMail{mailData};
void MailDataModule::receiveNewMail(const packet::NewMail& mail) {
    player_->mails.insert(player_->mails.begin(), {{mail.id, mail.mailType, 0, mail.mailTime, mail.isAccessory}});
    // What a friend sends is claimed at once.
    if (mail.mailType == MailType::sendtili) sendMailReceivePlayerPoint(mail.id);
    sceneManage.playEmail();
}

/*
 * Keeps a mailbox for each account and serves the client's requests to read, delete and claim.
 * addMail is the one way in: it numbers a mail, dates it and stores it as a list row and a
 * content. The rows go out at login, the content only when the mail is read. Points in a mail are
 * given once, on a claim, and the mark for that is kept in both halves.
 */
#include "server/mail.h"

#include <map>

#include "engine/clock.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/playerWord.h"

using namespace packet;

namespace {

struct Mail {
    MailList::Mail row;
    MailContent content;
};
struct Mailbox {
    std::map<std::uint32_t, Mail> mails;  // by id
    // It only counts up, so a deleted mail's id isn't used again, and 0 means that no mail has
    // ever been put in.
    std::uint32_t lastID = 0;
};

// One of each kind lies in every new mailbox.
const struct {
    MailType::Value type;
    MailContent content;
} firstMails[] = {
    {MailType::area,
     {.mailContent = "竞技场正在招募好手，十二级便可登台。先送上几枚玉牌，祝您旗开得胜。",
      .title = "擂台之约",
      .playerPointType = PlayerPoint::PT_YuPai,
      .playerPointValue = 50}},
    {MailType::duobao,
     {.mailContent = "昨夜有人潜入宝库，夺走了一块灵件。等您到了十级，请来帮忙夺回！", .title = "宝物失窃"}},
    {MailType::xiuxian,
     {.mailContent = "云台上灵气汇聚，正等着有缘人前来静坐。这些灵气先赠予您。",
      .title = "修行之邀",
      .playerPointType = PlayerPoint::PT_LingQi,
      .playerPointValue = 120}},
    {MailType::chanyuan,
     {.mailContent = "禅院的钟声已经响起，山中的道魂愿与您结缘。",
      .title = "禅院来信",
      .playerPointType = PlayerPoint::PT_DaoHun,
      .playerPointValue = 30}},
    {MailType::sendtili,
     {.mailContent = "听说你要下山，送你几分体力，路上慢慢走。",
      .senderName = "青山散人",
      .title = "一路平安",
      .playerPointType = PlayerPoint::PT_TiLi,
      .playerPointValue = 10}},
    {MailType::guild, {.mailContent = "三界的仙盟正在广招贤才，志同道合的仙友等着与您并肩作战。", .title = "仙盟来信"}},
};

// The reference stays valid until the mail is erased, since a map doesn't move its entries.
const Mail& addMail(Account& account, MailType::Value type, MailContent content) {
    Mailbox& mailbox = account.of<Mailbox>();
    content.mailID = ++mailbox.lastID;
    // A mail without points counts as received from the start, so claimMail passes it over.
    content.isReceive = content.playerPointValue == 0;
    const auto now = static_cast<std::uint32_t>(engine::clock::now());
    return mailbox.mails[content.mailID] = {{content.mailID, type, 0, now, content.isReceive}, content};
}

void sendMails(Account& account) {
    const Mailbox& mailbox = account.of<Mailbox>();
    // An empty map wouldn't do as the test: whoever deletes all his mails would get the first ones
    // again.
    if (mailbox.lastID == 0)
        for (const auto& [type, content] : firstMails) addMail(account, type, content);
    MailList list;
    for (const auto& [id, mail] : mailbox.mails) list.mails.push_back(mail.row);
    account.send(list);
}
const AtLogin sendsMails{sendMails};

void readMail(Account& account, const ReadMail& request) {
    Mail* const mail = engine::lookUp(account.of<Mailbox>().mails, request.mailID);
    if (!mail) return;
    mail->row.mailState = 1;
    account.send(mail->content);
}
const Serves<readMail> servesReading;

void deleteMails(Account& account, const DeleteMails& request) {
    // Ids that aren't there are passed over. Points not yet claimed are lost with their mail.
    for (const std::uint32_t id : request.mailIDs) account.of<Mailbox>().mails.erase(id);
    account.send(MailsDeleted{1});
}
const Serves<deleteMails> servesDeleting;

void claimMail(Account& account, const ClaimMail& request) {
    Mail* const mail = engine::lookUp(account.of<Mailbox>().mails, request.mailID);
    if (!mail || mail->content.isReceive) return;
    // Both marks change together: the content stops a second claim, and the row goes into the next
    // list.
    mail->row.isAccessory = mail->content.isReceive = 1;
    givePoint(account, mail->content.playerPointType, mail->content.playerPointValue);
}
const Serves<claimMail> servesClaiming;

// `server mail 3` sends another mail of a kind to everybody who plays.
const PlayerWord mailWord("mail", [](Account& account, const auto& words) {
    // The word counts from 1, so 3 takes firstMails[2], the xiuxian mail with its 120 points.
    const auto& [type, content] = firstMails[std::stoul(words.at(0)) - 1];
    deliverMail(account, type, content);
});

}  // namespace

void deliverMail(Account& to, MailType::Value type, const MailContent& content, std::uint64_t senderID) {
    const MailList::Mail& mail = addMail(to, type, content).row;
    // Only the heading goes out here; text and points follow when the client asks with ReadMail.
    to.send(NewMail{mail.id, mail.mailType, mail.mailTime, mail.isAccessory, content.senderName, senderID});
}

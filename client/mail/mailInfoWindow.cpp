/*
 * Shows one mail and lets the player take the points attached to it. The mail's content must have
 * arrived before the call, as pushWindow dereferences it at once; MailWindow::read fetches it
 * first.
 */
#include "client/mail/mailInfoWindow.h"

#include "client/common/rewardSlot.h"
#include "client/mail/mailData.h"
#include "client/text/gameString.h"
#include "model/enumerations.h"

MailInfoWindow mailInfoWindow;

void MailInfoWindow::pushWindow(const MailData& mail) {
    if (!open("mailinfowin")) return;
    const packet::MailContent& content = *mail.content;
    const bool fromFriend = mail.mailType == MailType::sendtili;
    setText("labelMailSender", fromFriend ? content.senderName : GameString::mailSystemSender);
    setText("labelMailTitle", content.title);
    setText("labelMailBody", content.mailContent);

    Node* const attachment = get<Node>("attachment");
    // Once isReceive is 1 the attachment stays hidden, and the reward and its button are not set
    // up.
    attachment->setVisible(content.isReceive != 1);
    if (!attachment->visible()) return;
    const Reward points{GetGameItemType::Point, content.playerPointType, content.playerPointValue};
    showReward(get<Node>("puTongAward1"), points);
    setText("imgItemName", rewardName(points) + "*" + std::to_string(points.number));
    // The handler keeps the id and not the mail, whose reference need not outlive this call.
    onTap("btnLingQu", [id = mail.id, attachment] {
        mailData.sendMailReceivePlayerPoint(id);
        attachment->setVisible(false);
    });
}

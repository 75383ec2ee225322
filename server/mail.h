#pragma once
#include "model/packets/mail.h"
#include "server/account.h"

// Puts a mail into a player's mailbox, and tells him if he is there:
//     deliverMail(account, MailType::area, {.mailContent = "...", .title = "...", .playerPointType = PT_YuPai,
//                                           .playerPointValue = 50});
void deliverMail(Account& to, MailType::Value type, const packet::MailContent& content, std::uint64_t senderID = 0);

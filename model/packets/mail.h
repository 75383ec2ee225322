#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// What the kinds of mails are about. Only friends write themselves; the rest comes from the game.
namespace MailType {
enum Value : std::uint8_t { area = 1, duobao = 2, xiuxian = 3, chanyuan = 4, sendtili = 5, guild = 6 };
}

namespace packet {

// After login.
struct MailList {
    static constexpr auto packetID = netPacketID::MailListPacketID;
    struct Mail {
        std::uint32_t id = 0;
        std::uint8_t mailType = 0;   // MailType
        std::uint8_t mailState = 0;  // 0 until it has been read
        std::uint32_t mailTime = 0;
        std::uint8_t isAccessory = 0;  // 1: nothing is attached
    };
    engine::List<std::uint32_t, Mail> mails;
};

struct NewMail {
    static constexpr auto packetID = netPacketID::MailAddNewPacketID;
    std::uint32_t id = 0;
    std::uint8_t mailType = 0;
    std::uint32_t mailTime = 0;
    std::uint8_t isAccessory = 0;
    std::string senderName;
    std::uint64_t senderID = 0;
};

struct ReadMail {
    static constexpr auto packetID = netPacketID::MailContentPacketID;
    std::uint32_t mailID = 0;
};
struct MailContent {
    static constexpr auto packetID = netPacketID::MailContentPacketID;
    std::uint32_t mailID = 0;
    std::uint8_t unused = 0;
    std::string mailContent, senderName, title;
    std::uint8_t isReceive = 0;  // 1: there is nothing to claim
    std::uint8_t playerPointType = 0;
    std::uint32_t playerPointValue = 0;
};

struct DeleteMails {
    static constexpr auto packetID = netPacketID::MailDeletePacketID;
    engine::List<std::uint32_t, std::uint32_t> mailIDs;
};
struct MailsDeleted {
    static constexpr auto packetID = netPacketID::MailDeletePacketID;
    std::uint8_t result = 0;  // 1 if they are gone
};

struct ClaimMail {
    static constexpr auto packetID = netPacketID::MailReceivePlayerPointPacketID;
    std::uint32_t mailID = 0;
};

struct WriteMail {
    static constexpr auto packetID = netPacketID::MailFriendSendPacketID;
    std::uint64_t playerID = 0;
    std::string title, mailContent;
};

}  // namespace packet

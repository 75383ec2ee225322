#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

namespace packet {

// A new player's, who has no role yet. The answer is a LoginResult.
struct CreateRole {
    static constexpr auto packetID = netPacketID::CreateRolePacketID;
    std::uint16_t serverID = 0;
    std::string accountName, roleName;
    std::uint8_t profession = 0;  // ZhiYe
    std::string channelMark, macAddress, advertisingID;
    std::string platform;  // the device's code, as decimal text
};
struct RoleCreated {
    static constexpr auto packetID = netPacketID::CreateRolePacketID;
    std::uint8_t result = 0;
};

// A gift code, as the player typed it.
struct RedeemGiftCode {
    static constexpr auto packetID = netPacketID::DuiHuanLiBaoPacketID;
    std::string code;
};
namespace GiftCodeResult {
enum Value : std::uint8_t { given = 0, failed = 1, unknownCode = 2, used = 3, sameKindUsed = 4 };
}
struct GiftCodeRedeemed {
    static constexpr auto packetID = netPacketID::DuiHuanLiBaoPacketID;
    std::uint8_t result = 0;
};

}  // namespace packet

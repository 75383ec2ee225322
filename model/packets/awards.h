#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// Awards for coming, staying and growing. What the player may claim, his times records tell; what they don't stands
// here.
namespace packet {

struct ClaimLoginAward {
    static constexpr auto packetID = netPacketID::ReceiveLoginAwardPacketID;
    std::uint8_t day = 0;  // 1 to 7
};
struct LoginAwardClaimed {
    static constexpr auto packetID = netPacketID::ReceiveLoginAwardPacketID;
    std::uint8_t unused = 0;
};

// For the time online. Nobody answers but the times record.
struct ClaimOnlineAward {
    static constexpr auto packetID = netPacketID::ZaiXianActivityPacketID;
    std::uint8_t unused = 0;
};

struct ClaimLevelAward {
    static constexpr auto packetID = netPacketID::LevelAwardPacketID;
    std::uint16_t level = 0;
};
struct LevelAwardsClaimed {
    static constexpr auto packetID = netPacketID::LevelAwardPacketID;
    std::string levels;  // "4,6,8"
};

// The check-in with an award for each day.
struct CheckInForAward {
    static constexpr auto packetID = netPacketID::KaiFuQianDaoPacketID;
    std::uint8_t day = 0;  // 1 to 30
};
struct CheckedInForAward {
    static constexpr auto packetID = netPacketID::KaiFuQianDaoPacketID;
    std::uint8_t unused = 0;
};

// The check-in of a month, with awards for the number of days. Day d is bit d - 1, award i is bit i - 1.
struct CheckinInfo {
    static constexpr auto packetID = netPacketID::RequireCheckinInfoPacketID;
    std::uint32_t days = 0;
    std::uint8_t awards = 0;
};
struct CheckIn {
    static constexpr auto packetID = netPacketID::CheckinPacketID;
    std::uint8_t unused = 0;
};
struct CheckedIn {
    static constexpr auto packetID = netPacketID::CheckinPacketID;
    std::uint32_t days = 0;
};
struct MakeUpCheckin {
    static constexpr auto packetID = netPacketID::MakeUpCheckinPacketID;
    std::uint8_t unused = 0;
};
struct CheckinMadeUp {
    static constexpr auto packetID = netPacketID::MakeUpCheckinPacketID;
    std::uint32_t days = 0;
};
struct ClaimCheckinAward {
    static constexpr auto packetID = netPacketID::ReceiveCheckinAwardPacketID;
    std::uint8_t award = 0;  // 1 to 5
};
struct CheckinAwardClaimed {
    static constexpr auto packetID = netPacketID::ReceiveCheckinAwardPacketID;
    std::uint8_t awards = 0;
};

}  // namespace packet

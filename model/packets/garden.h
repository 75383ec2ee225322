#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The garden where partners meditate. Four halls, 1 to 4, have four places each; in hall 0 everybody is alone.
namespace packet {

struct QueryChanYuan {
    static constexpr auto packetID = netPacketID::QueryChanYuanInfoPakcetID;
    std::uint8_t unused = 0;
};
struct ChanYuanPlaces {
    static constexpr auto packetID = netPacketID::QueryChanYuanInfoPakcetID;
    struct Place {
        std::uint8_t RoomID = 0, PlaceID = 0;
        std::uint64_t PlayerID = 0;  // who holds it
        std::string PlayerName;
        std::uint16_t PartnerTemplate = 0;
        std::string headList;  // templates of his line-up, with commas between them
        std::uint32_t StartTime = 0, EndTime = 0, ProtectTime = 0;
    };
    engine::List<std::uint8_t, Place> places;  // that are taken
};

struct SelfChanYuan {
    static constexpr auto packetID = netPacketID::SelfChanYuanInfoPlayersPakcetID;
    std::uint32_t partnerID1 = 0, partnerID2 = 0;
    std::uint32_t StartTime = 0, EndTime = 0;  // of the last meditation
};

// Both ways.
struct SetZuoChanPartner {
    static constexpr auto packetID = netPacketID::SetZuoChanPartnerPakcetID;
    std::uint8_t slot = 1;  // or 2
    std::uint32_t partnerID = 0;
};

// Sits down on a free place, or fights for one that somebody holds.
struct ZuoChan {
    static constexpr auto packetID = netPacketID::ZuoChanPakcetID;
    enum Mode : std::uint8_t { alone = 1, inHall = 2 };
    std::uint8_t mode = alone, RoomID = 0, PlaceID = 0;
};
struct ZuoChanSat {
    static constexpr auto packetID = netPacketID::ZuoChanPakcetID;
    std::uint8_t RoomID = 0, PlaceID = 0;
    std::uint64_t PlayerID = 0;  // who holds it now
    std::string PlayerName;
    std::uint16_t PartnerTemplate = 0;
    std::uint32_t StartTime = 0, EndTime = 0;
};

struct ProtectZuoChan {
    static constexpr auto packetID = netPacketID::ProtectZuoChanPakcetID;
    std::uint16_t itemID = 0;
};
struct ZuoChanProtected {
    static constexpr auto packetID = netPacketID::ProtectZuoChanPakcetID;
    std::uint8_t RoomID = 0, PlaceID = 0;
    std::uint32_t ProtectTime = 0;
};

struct StopZuoChan {
    static constexpr auto packetID = netPacketID::StopZuoChanPakcetID;
    std::uint8_t unused = 0;
};
struct ZuoChanStopped {
    static constexpr auto packetID = netPacketID::StopZuoChanPakcetID;
    std::uint8_t RoomID = 0, PlaceID = 0;
};

}  // namespace packet

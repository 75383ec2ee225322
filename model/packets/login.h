#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// From the first connection to the player's entry.
namespace packet {

// The client's, after each new connection.
struct VisitLog {
    static constexpr auto packetID = netPacketID::VisitLogPacketID;
    std::string channelMark, macAddress, advertisingID;
    std::string platform;  // "o" for iOS, "a" for Android, else "w"
};

// The client's, once a new player has begun.
struct CreateCallBack {
    static constexpr auto packetID = netPacketID::CreateCallBackPacketID;
    std::string callBackAddress, macAddress, channelMark, advertisingID;
    std::string contentVersion;
    std::string platform;
    std::uint16_t serverID = 0;
};

struct ChooseServer {
    static constexpr auto packetID = netPacketID::SelectServerPacketID;
    std::string platformName;
    std::uint16_t serverID = 0;
    std::string accountName, channelMark, macAddress, advertisingID, deviceName;
};
struct ServerChosen {
    static constexpr auto packetID = netPacketID::SelectServerPacketID;
};

struct RequestServers {
    static constexpr auto packetID = netPacketID::LoginServerPacketID;
    std::uint16_t platformID = 0;
    std::string userID, loginToken;  // the channel's, or what was typed in: account and password
    std::string channelMark, macAddress, advertisingID, platformName, deviceName;
};
struct ServerRow {
    std::uint16_t serverID = 0;
    std::string serverName, serverIP;
    std::uint16_t serverPort = 0;
    std::uint8_t status = 0, isNew = 0, isHot = 0;
    std::uint32_t startTime = 0;  // opens at this Unix second
};
struct Servers {
    static constexpr auto packetID = netPacketID::LoginServerPacketID;
    struct Accepted {
        std::string userID, unused, token;
        engine::List<std::uint16_t, ServerRow> servers;
    };
    std::uint8_t result = 0;  // 1 if the login is accepted
    engine::When<&Servers::result, Accepted, 1> accepted;
};

struct Login {
    static constexpr auto packetID = netPacketID::LoginPacketID;
    std::uint16_t serverID = 0;
    std::string accountName, unused{};
    std::uint8_t contentVersion = 0;
};
namespace LoginResult {
enum Value : std::uint8_t {
    unknownError = 0,
    wrongAccount = 1,
    newPlayer = 2,
    returningPlayer = 3,
    roleCreated = 4,
    nameTaken = 5,
    closing = 7,
    full = 8,
    forbidden = 9,
};
}
struct LoginAnswer {
    static constexpr auto packetID = netPacketID::LoginPacketID;
    std::uint8_t result = 0;  // LoginResult
};

struct Heartbeat {
    static constexpr auto packetID = netPacketID::HeartbeatPacketID;
    std::uint32_t deviceTime = 0;
};
struct HeartbeatAnswer {
    static constexpr auto packetID = netPacketID::HeartbeatPacketID;
    std::uint32_t unused = 0, serverTime = 0;
};

// The client's, after a lost link stands again.
struct Reconnect {
    static constexpr auto packetID = netPacketID::ReconnectPacketID;
    std::uint64_t playerID = 0;  // 0 when nobody plays
};
struct ReconnectAnswer {
    static constexpr auto packetID = netPacketID::ReconnectPacketID;
    std::uint8_t result = 0;  // 0 when the server doesn't know the player any more, or another client plays him
};

// The server's.
struct Announcement {
    static constexpr auto packetID = netPacketID::AnnouncementPacketID;
    std::string events, news;
};

// How far the tutorial has come.
struct GuideStep {
    static constexpr auto packetID = netPacketID::GuideStepPacketID;
    std::uint8_t mainStep = 0, subStep = 0;
};

}  // namespace packet

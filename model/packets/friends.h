#pragma once
#include <string>

#include "engine/packet.h"
#include "model/netPacketID.h"

inline constexpr std::size_t mostFriends = 15, mostFriendRequests = 20;

namespace packet {

struct Person {
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint16_t playerLV = 0;
    std::uint16_t head = 0;  // a partner's template
};
// The post of each is his official rank, a row of official.xml; 0 for none.
struct Friend {
    Person who;
    std::uint32_t tiLiCD = 0;  // until when he can't be sent stamina again, in server time
    std::uint8_t post = 0;
};
struct FriendRequest {
    Person who;
    std::uint8_t post = 0;
};
struct OfferedPlayer {
    enum Flag : std::uint8_t { known = 0, asked = 1, stranger = 2 };
    Person who;
    std::uint8_t post = 0;
    std::uint8_t friendFlag = stranger;
};

// ---- The player's friends, and who wants to be one

struct RequestFriends {
    static constexpr auto packetID = netPacketID::FriendListPakcetID;
    std::uint8_t unused = 1;
};
// Also unasked: after login, and when a friend has gone.
struct FriendList {
    static constexpr auto packetID = netPacketID::FriendListPakcetID;
    engine::List<std::uint8_t, Friend> friends;
    engine::List<std::uint8_t, FriendRequest> requests;
};
struct FriendAdded {
    static constexpr auto packetID = netPacketID::FriendAddPakcetID;
    Friend newFriend;
};
struct FriendRequested {
    static constexpr auto packetID = netPacketID::FriendRequestInfoPakcetID;
    FriendRequest request;
};

struct AcceptFriend {
    static constexpr auto packetID = netPacketID::FriendAgreePakcetID;
    std::uint64_t playerID = 0;
};
struct FriendAccepted {
    static constexpr auto packetID = netPacketID::FriendAgreePakcetID;
    enum Result : std::uint8_t { accepted = 0, full = 1, otherFull = 2 };
    std::uint8_t result = accepted;
};
struct RejectFriends {
    static constexpr auto packetID = netPacketID::FriendRejectPakcetID;
    engine::List<std::uint8_t, std::uint64_t> playerIDs;
};
struct FriendsRejected {
    static constexpr auto packetID = netPacketID::FriendRejectPakcetID;
    std::uint8_t unused = 0;
};
struct DeleteFriend {
    static constexpr auto packetID = netPacketID::FriendDeletePakcetID;
    std::uint64_t playerID = 0;
};
struct FriendDeleted {
    static constexpr auto packetID = netPacketID::FriendDeletePakcetID;
    std::uint8_t unused = 0;
};

struct SendTiLi {
    static constexpr auto packetID = netPacketID::FriendSendTiLiPakcetID;
    std::uint64_t playerID = 0;
};
struct TiLiSent {
    static constexpr auto packetID = netPacketID::FriendSendTiLiPakcetID;
    std::uint64_t playerID = 0;
    std::uint32_t tiLiCD = 0;  // 0 if nothing was sent
};

// ---- Finding new ones

struct AskForFriendship {
    static constexpr auto packetID = netPacketID::FriendRequestPakcetID;
    std::uint64_t playerID = 0;
};
struct FriendshipAsked {
    static constexpr auto packetID = netPacketID::FriendRequestPakcetID;
    enum Result : std::uint8_t {
        asked = 0,
        full = 1,
        otherFull = 2,
        askedBefore = 3,
        isFriend = 4,
        tooManyRequests = 5,
        nobody = 6
    };
    std::uint8_t result = asked;
};

struct RequestOfferedPlayers {
    static constexpr auto packetID = netPacketID::FriendOtherListPakcetID;
    std::uint8_t unused = 1;
};
// Strangers whom the player may like, or the one whom he has searched for.
struct OfferedPlayers {
    static constexpr auto packetID = netPacketID::FriendOtherListPakcetID;
    engine::List<std::uint8_t, OfferedPlayer> players;
};
struct SearchPlayer {
    static constexpr auto packetID = netPacketID::FriendSearchPakcetID;
    std::string playerName;
};
struct PlayerSearched {
    static constexpr auto packetID = netPacketID::FriendSearchPakcetID;
    enum Result : std::uint8_t { found = 0, notFound = 1 };
    std::uint8_t result = found;
};

}  // namespace packet

#pragma once
#include "engine/packet.h"
#include "model/netPacketID.h"

// The guild's dungeon, which two members enter together.
namespace packet {

struct RequestXMFuBen {
    static constexpr auto packetID = netPacketID::xianMengFuBenPacetID;
    std::uint8_t unused = 0;
};
struct XMFuBenList {
    static constexpr auto packetID = netPacketID::xianMengFuBenPacetID;
    enum Pass : std::uint8_t { closed = 0, open = 1, cleared = 2 };
    struct FuBen {
        std::uint16_t id = 0;
        std::uint8_t nPass = closed;   // for this player
        std::uint16_t nTeamCount = 0;  // that wait there
    };
    engine::List<std::uint8_t, FuBen> fuBenList;
};

// ---- Teams. A team is named by its leader's player id.

struct RequestXMFuBenTeams {
    static constexpr auto packetID = netPacketID::xianMengFuBenTeamPacetID;
    std::uint16_t fuBenID = 0;  // 0: the player has turned away
};
struct XMFuBenTeams {
    static constexpr auto packetID = netPacketID::xianMengFuBenTeamPacetID;
    struct Team {
        std::uint64_t teamId = 0;
        std::string name;        // of its leader
        std::uint16_t leve = 0;  // his level
        std::string XMName;
        std::uint32_t XMPower = 0;
        std::uint8_t XMPlayerCount = 0;
        std::uint16_t imgHead = 0;  // a partner's template
    };
    std::uint16_t fuBenID = 0;
    std::uint8_t valid = 1;  // else the list means nothing
    engine::List<std::uint16_t, Team> teams;
};

struct XMTeamMember {
    std::uint64_t playerId = 0;
    std::string name, XMName;
    std::uint32_t XMPower = 0;
    std::uint16_t imgHead = 0;
};
using XMTeamMembers = engine::List<std::uint8_t, XMTeamMember>;

struct CreateXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBCreateTeamPacetID;
    std::uint16_t fuBenID = 0;
    std::uint8_t unused = 0;
};
struct XMFuBenTeamCreated {
    static constexpr auto packetID = netPacketID::xianMengFBCreateTeamPacetID;
    XMTeamMembers members;  // nobody if it was refused
};

struct JoinXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBJionTeamPacetID;
    enum Kind : std::uint8_t { fromList = 1, invited = 2 };
    std::uint64_t teamId = 0;
    std::uint16_t fuBenID = 0;
    std::uint8_t kind = fromList;
};
// To the one who has joined, and to the leader whom he has joined.
struct XMFuBenTeamJoined {
    static constexpr auto packetID = netPacketID::xianMengFBJionTeamPacetID;
    static constexpr std::uint8_t notReady = 3;  // a kind: nobody came, but the team can't begin as it is
    std::uint64_t id = 0;                        // the leader's; 0 if it was refused
    std::uint8_t kind = 0;
    XMTeamMembers members;  // the whole team; nobody if that player can't come
};

struct LeaveXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBLeaveTeamPacetID;
    std::uint8_t unused = 0;
};
struct XMFuBenTeamLeft {
    static constexpr auto packetID = netPacketID::xianMengFBLeaveTeamPacetID;
    XMTeamMembers members;  // who left
};
struct KickOutXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBKickOutTeamPacetID;
    std::uint8_t unused = 0;
};
struct XMFuBenTeamKickedOut {
    static constexpr auto packetID = netPacketID::xianMengFBKickOutTeamPacetID;
    XMTeamMembers members;  // who had to leave
};
struct DissolveXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBDissolveTeamPacetID;
    std::uint8_t unused = 0;
};
struct XMFuBenTeamDissolved {
    static constexpr auto packetID = netPacketID::xianMengFBDissolveTeamPacetID;
    std::uint8_t unused = 0;
};

// ---- Invitations

struct RequestXMFuBenCandidates {
    static constexpr auto packetID = netPacketID::xianMengFBCanJionTeamListPacetID;
    std::uint16_t fuBenID = 0;
};
struct XMFuBenCandidates {
    static constexpr auto packetID = netPacketID::xianMengFBCanJionTeamListPacetID;
    struct Candidate {
        std::uint64_t playerId = 0;
        std::string name, XMName;
        std::uint32_t XMPower = 0;
        std::uint16_t playerLv = 0, imgHead = 0;
    };
    std::uint16_t fuBenID = 0;
    engine::List<std::uint8_t, Candidate> candidates;
};
struct InviteToXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBInviteJionTeamPacetID;
    std::uint64_t playerId = 0;
};
struct InvitedToXMFuBenTeam {
    static constexpr auto packetID = netPacketID::xianMengFBInviteJionTeamPacetID;
    XMTeamMember member;
};

struct RequestXMFuBenInvitations {
    static constexpr auto packetID = netPacketID::xianMengJionTeamListPacetID;
    std::uint8_t unused = 0;
};
struct XMFuBenInvitations {
    static constexpr auto packetID = netPacketID::xianMengJionTeamListPacetID;
    struct Invitation {
        std::uint64_t playerId = 0;  // the leader's
        std::string name, XMName;
        std::uint16_t FuBenId = 0;
        std::uint32_t XMPower = 0;
        std::uint16_t imgHead = 0;
    };
    std::uint8_t kind = 0;  // 0: one has come, and isn't told yet
    engine::When<&XMFuBenInvitations::kind, engine::List<std::uint8_t, Invitation>, 1> invitations;
};

// ---- The fight, which follows as XianMengBattle

struct StartXMBattle {
    static constexpr auto packetID = netPacketID::xianMengStartXMBattlePacetID;
    std::uint8_t unused = 0;
};
struct XMBattleStarted {
    static constexpr auto packetID = netPacketID::xianMengStartXMBattlePacetID;
    struct Drop {
        std::uint8_t itemtype = 0;  // GetGameItemType
        std::uint16_t itemid = 0;
        std::uint32_t item_num = 0;
    };
    engine::List<std::uint8_t, Drop> drops;  // of a victory
};
// Both ways: whether the next fight begins as soon as there are two.
struct AutoStartXMBattle {
    static constexpr auto packetID = netPacketID::xianMengAutoStartXMBattlePacetID;
    std::uint8_t on = 0;
};

}  // namespace packet

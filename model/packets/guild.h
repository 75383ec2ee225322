/*
 * Carries a guild's business over the network: finding, founding and joining one, managing its
 * members, raising its buildings and checking in. A request and its answer share one packetID, so
 * the direction of travel decides which struct is meant. MyGuild gives the full picture with its
 * members; UpdateGuildExp, AddGuildMember, PostInfoChange, RemoveGuildMember and PersonalGuildInfo
 * then change parts of it. Requests such as Promotion or QuitGuild bring no reply of their own,
 * and their effect shows through those updates.
 */
#pragma once
#include "engine/packet.h"
#include "model/enumerations.h"
#include "model/netPacketID.h"

namespace packet {

// One row of the member list, shared by MyGuild, AddGuildMember and PersonalGuildInfo. A field
// added or moved here changes what all three carry, so both ends have to change together.
struct GuildMember {
    std::uint64_t playerID = 0;
    std::string playerName;
    std::uint8_t guildPost = GuildPost::GP_HuiYuan;
    std::uint16_t playerLv = 0;
    std::uint32_t contribution = 0;
    std::uint8_t jianSheType = 0;     // what he has built today, a row of jianshe.xml; 0 for nothing yet
    std::uint16_t noJianSheDays = 0;  // since he last built
    std::uint16_t playerHead = 0;     // a partner's template
    std::uint32_t power = 0;
};

// ---- Looking for a guild

struct GuildInfo {
    std::uint32_t guildID = 0;
    std::string guildName, ownerName;
    // Single bytes, so 255 is the largest value: 300 members would wrap to 44.
    std::uint8_t lv = 0, memberNum = 0;
    std::uint32_t rank = 0;      // 1 is the best
    // ApplyJoin and CancelJoinRequest aren't answered, so a freshly fetched row is where their
    // effect can be read.
    std::uint8_t isRequest = 0;  // 1 while the player waits for its answer
};

// Pages count from 1, as totalPages does: with 3 pages the last request is for page 3, not 2.
struct QueryGuildList {
    static constexpr auto packetID = netPacketID::QueryGuildListPakcetID;
    std::uint8_t page = 1;
};
struct GuildList {
    static constexpr auto packetID = netPacketID::QueryGuildListPakcetID;
    std::uint8_t totalPages = 1;
    engine::List<std::uint8_t, GuildInfo> guilds;
};

struct SearchGuild {
    static constexpr auto packetID = netPacketID::SearchGuildPakcetID;
    std::string guildName;
};
struct GuildFound {
    static constexpr auto packetID = netPacketID::SearchGuildPakcetID;
    std::uint8_t found = 0;
    // Tied to found being 1. The member pointer needs found to be declared above this line, so the
    // two can't change places.
    engine::When<&GuildFound::found, GuildInfo, 1> guild;
};

struct RequestGuildDetail {
    static constexpr auto packetID = netPacketID::GuildDetailInfoPakcetID;
    std::uint32_t guildID = 0;
};
// Doesn't repeat the guildID, so whoever asked has to remember which guild the text belongs to.
struct GuildDetail {
    static constexpr auto packetID = netPacketID::GuildDetailInfoPakcetID;
    std::string des;
};

struct CreateGuild {
    static constexpr auto packetID = netPacketID::CreateGuildPakcetID;
    std::string guildName, des;
};
struct GuildCreated {
    static constexpr auto packetID = netPacketID::CreateGuildPakcetID;
    enum Result : std::uint8_t { refused = 0, nameTaken = 1, created = 2 };
    // A raw byte rather than a Result, so a value outside the enum can be held too. It starts as a
    // refusal, and success has to be set explicitly.
    std::uint8_t result = refused;
};

// Neither is answered.
struct ApplyJoin {
    static constexpr auto packetID = netPacketID::ApplyJoinPakcetID;
    std::uint32_t guildID = 0;
};
struct CancelJoinRequest {
    static constexpr auto packetID = netPacketID::CancelJoinRequestPakcetID;
    std::uint32_t guildID = 0;
};

// ---- The player's own guild

struct RequestMyGuild {
    static constexpr auto packetID = netPacketID::GuildInfoForMySelfPakcetID;
    std::uint8_t unused = 0;
};
// Also unasked, to somebody who has been let in.
struct MyGuild {
    static constexpr auto packetID = netPacketID::GuildInfoForMySelfPakcetID;
    std::uint32_t guildID = 0;
    std::string guildName;
    std::uint32_t exp = 0;  // construction points
    std::uint32_t rank = 0;
    std::string announcement, des;
    // Levels start at 1 here and in UpdateGuildExp, so a field left unset reads as a first-level
    // building.
    std::uint16_t daTingLv = 1, shangDianLv = 1, nvWaDianLv = 1, fuBenLv = 1;
    engine::List<std::uint8_t, GuildMember> memberInfoAry;
};

// Has the fields of MyGuild except the member list, so rank, texts and building levels are renewed
// along with exp while the known members stay. A field added to MyGuild's head probably belongs
// here too.
struct UpdateGuildExp {
    static constexpr auto packetID = netPacketID::UpdateGuildExpPakcetID;
    std::uint32_t guildID = 0;
    std::string guildName;
    std::uint32_t exp = 0, rank = 0;
    std::string announcement, des;
    std::uint16_t daTingLv = 1, shangDianLv = 1, nvWaDianLv = 1, fuBenLv = 1;
};
struct AddGuildMember {
    static constexpr auto packetID = netPacketID::AddGuildMemberPakcetID;
    GuildMember member;
};
// Gives the post that holds now, not a step up or down, so applying it twice does no harm.
struct PostInfoChange {
    static constexpr auto packetID = netPacketID::PostInfoChangePakcetID;
    std::uint64_t playerID = 0;
    std::uint8_t guildPost = 0;
};
struct RemoveGuildMember {
    static constexpr auto packetID = netPacketID::RemoveGuildMemberPakcetID;
    std::uint64_t playerID = 0;
};
struct PersonalGuildInfo {
    static constexpr auto packetID = netPacketID::PersonalGuildInfoPakcetID;
    GuildMember member;
};

// ---- Its members

struct RequestApplications {
    static constexpr auto packetID = netPacketID::ApplicationListPakcetID;
    std::uint8_t unused = 0;
};
// An applicant's post is his ladder rank and must not be mixed up with GuildMember's guildPost.
struct Applications {
    static constexpr auto packetID = netPacketID::ApplicationListPakcetID;
    struct Applicant {
        std::uint64_t playerID = 0;
        std::uint16_t playerLV = 0;
        std::string playerName;
        std::uint16_t playerHead = 0;
        std::uint8_t post = 0;  // his rank on the ladder, a row of official.xml
    };
    engine::List<std::uint8_t, Applicant> applicants;
};
struct CheckPass {
    static constexpr auto packetID = netPacketID::CheckPassPakcetID;
    std::uint64_t playerID = 0;
};
// Names no player, so the result has to be matched with the CheckPass that was sent.
struct PassChecked {
    static constexpr auto packetID = netPacketID::CheckPassPakcetID;
    enum Result : std::uint8_t { refused = 0, accepted = 1, inAnotherGuild = 2 };
    std::uint8_t result = refused;
};

// None of these is answered; what they change is told by the packets above.
struct RefuseApplication {
    static constexpr auto packetID = netPacketID::RefuseApplicationPakcetID;
    std::uint64_t playerID = 0;
};
struct RefuseAllApplications {
    static constexpr auto packetID = netPacketID::RefuseAllAppPakcetID;
    std::uint8_t unused = 0;
};
// Names the member but not the post he is to get; the resulting post is told by PostInfoChange.
struct Promotion {
    static constexpr auto packetID = netPacketID::PromotionPakcetID;
    std::uint64_t playerID = 0;
};
struct Demotion {
    static constexpr auto packetID = netPacketID::DemotionPakcetID;
    std::uint64_t playerID = 0;
};
struct ChangeGuildOwner {
    static constexpr auto packetID = netPacketID::ChangeGuildOwnerPakcetID;
    std::uint64_t playerID = 0;
};
struct FireMember {
    static constexpr auto packetID = netPacketID::FireMemberPakcetID;
    std::uint64_t playerID = 0;
};
// Has no fields: its arrival is the whole message. RemoveGuildMember, under another ID, is the one
// that says which player is gone.
struct MemberFired {
    static constexpr auto packetID = netPacketID::FireMemberPakcetID;
};
struct QuitGuild {
    static constexpr auto packetID = netPacketID::QuitGuildPakcetID;
    std::uint8_t unused = 0;
};
struct DisbandGuild {
    static constexpr auto packetID = netPacketID::DisbandGuildPakcetID;
    std::uint8_t unused = 0;
};
// Both texts travel together, so to change one the sender must fill in the other as well, or it
// goes out empty. Their order is the reverse of MyGuild's, and as both are strings, filling them
// by position in the wrong order still compiles.
struct UpdateGuildInfo {
    static constexpr auto packetID = netPacketID::UpdateGuildInfoPakcetID;
    std::string des, announcement;
};

// ---- Its buildings

struct RaiseBuilding {
    static constexpr auto packetID = netPacketID::XMBuildShengJiPacetID;
    std::uint8_t kind = 0;  // XianMengBuildType
};
// There is no result field, so success is seen by comparing levels: from level 4, a 5 means raised
// and a 4 means refused.
struct BuildingRaised {
    static constexpr auto packetID = netPacketID::XMBuildShengJiPacetID;
    std::uint8_t kind = 0;
    std::uint16_t level = 0;  // the old one if it was refused
};

struct JianShe {
    static constexpr auto packetID = netPacketID::XianMengJianShePakcetID;
    std::uint8_t jianSheType = 0;  // a row of jianshe.xml
};
// Carries the same pair as GuildMember, enough to bring the builder's row up to date without
// sending it whole.
struct JianSheDone {
    static constexpr auto packetID = netPacketID::XianMengJianShePakcetID;
    std::uint8_t jianSheType = 0;  // of today
    std::uint16_t noJianSheDays = 0;
};
struct RequestDaTingJianShe {
    static constexpr auto packetID = netPacketID::xianMengDaTingJianShePacetID;
    std::uint8_t unused = 0;
};
struct DaTingJianShe {
    static constexpr auto packetID = netPacketID::xianMengDaTingJianShePacetID;
    struct Builder {
        std::string name;
        std::uint8_t type = 0;
    };
    engine::List<std::uint8_t, Builder> builders;  // of today
};

// Asking and worshipping share this struct, and NvWaDian answers under the same ID. The default is
// the harmless question, so worship has to be chosen explicitly.
struct RequestNvWaDian {
    static constexpr auto packetID = netPacketID::xianMengNvWaDianPacetID;
    enum Action : std::uint8_t { ask = 0, worship = 1 };
    std::uint8_t action = ask;
};
struct NvWaDian {
    static constexpr auto packetID = netPacketID::xianMengNvWaDianPacetID;
    std::uint16_t timesLeft = 0;
    std::uint32_t startTime = 0;  // of today's worship, in server time
};

// ---- Banner and check-in

struct KangDaQi {
    static constexpr auto packetID = netPacketID::KangDaQiPakcetID;
    std::uint8_t kind = 1;
};
struct GuildCheckin {
    static constexpr auto packetID = netPacketID::GuildCheckinPakcetID;
    std::uint8_t unused = 1;
};
struct GuildCheckins {
    static constexpr auto packetID = netPacketID::GuildCheckinPakcetID;
    std::uint8_t checkinTimes = 0;  // of the whole guild, today
};
struct ClaimGuildCheckinAward {
    static constexpr auto packetID = netPacketID::ReceiveGuildCheckinAwardPakcetID;
    std::uint8_t chest = 0;
};
struct GuildCheckinAwards {
    static constexpr auto packetID = netPacketID::ReceiveGuildCheckinAwardPakcetID;
    // Eight bits leave room for eight chests. A value of 5, binary 101, means that two are
    // claimed.
    std::uint8_t checkinRecord = 0;  // a bit for each claimed chest
};

}  // namespace packet

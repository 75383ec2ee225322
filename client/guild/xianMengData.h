#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/guildRules.h"
#include "model/packets/guild.h"

using GuildMember = packet::GuildMember;

// The player's own guild. It goes when he leaves it.
struct MyGuildInfo : packet::MyGuild {
    const GuildMember* mySelfInfo() const;  // nothing until the player is in the list
    std::uint8_t checkinTimes = 0;          // of all members, today
};

// One of those that the player looks through.
struct GuildListItem : packet::GuildInfo {
    std::string des;  // comes when he asks for more
};

// What the player knows of guilds: his own, those that he might join, and who would join his. The guild's dungeon
// stands in guildDungeonData.h.
struct XianMengDataModule {
    // --- the tables. Whatever isn't there is nullptr.
    const GuildLevelRow* getGuildLvInfo(int level) const;
    int expGetGuildLv(std::uint32_t exp) const;
    int capacityOf(const packet::GuildInfo& guild) const;
    // The level that comes next, or the last one.
    const GuildLevelRow* expGetGuildlevelInfo(std::uint32_t exp) const;
    const BuildLevelRow* getBuildSHengJiData(int building, int level) const;
    const GameTable<&JianSheRow::id> daTingJianSheAry{"xml/jianshe.xml"};
    const GameList<NvWaDianRow> nvWaDianAwards{"xml/nvwadian.xml"};
    const GameList<SignAwardRow> guildCheckinAward{"xml/signaward.xml"};

    // --- the player's guild
    MyGuildInfo* getMyGuildInfo() const { return player_->guild ? &*player_->guild : nullptr; }
    const GuildMember* self() const;  // nothing without a guild
    // Construction points that the building's next level takes; 0 if there is none, or no guild.
    std::uint32_t nextNeed(int building) const;
    ShengJi getBuilIsCanShengJiByType(int building) const;
    const auto& buildersOfToday() const { return player_->today.builders; }
    // Nothing until it has been asked for.
    const std::optional<std::vector<packet::Applications::Applicant>>& applicationAry() const {
        return player_->applications;
    }
    bool applicantsWait() const;                                           // for the player, who leads
    std::uint8_t checkinRecord() const { return player_->checkinRecord; }  // a bit for each claimed chest

    // --- other guilds
    std::vector<const GuildListItem*> guildInfoAry() const;  // the best first, as far as their pages have come
    const GuildListItem* getGuildeInfo(std::uint32_t guildID) const { return lookUp(player_->guilds, guildID); }
    int nextPage() const;  // that hasn't come; 0 after the last one

    // --- requests. What windows wait for runs with the answer.
    void sendQueryGuildList(int page);  // the first one forgets the others
    void sendSearchGuild(const std::string& guildName, std::function<void(std::uint32_t guildID)> found);
    void sendGuildDetailInfo(std::uint32_t guildID);
    void sendCreateGuild(const std::string& guildName, const std::string& des, std::function<void()> created);
    void sendApplyJoin(std::uint32_t guildID);
    void sendCancelJoinRequest(std::uint32_t guildID);
    void sendGuildInfoForMySelf();
    void sendApplicationList();
    void sendCheckPass(std::uint64_t playerID);
    void sendRefuseApplication(std::uint64_t playerID);
    void sendRefuseAllApp();
    void sendPromotion(std::uint64_t playerID);
    void sendDemotion(std::uint64_t playerID);
    void sendChangeGuildOwner(std::uint64_t playerID);
    void sendFireMember(std::uint64_t playerID);
    void sendQuitGuild();
    void sendDisbandGuild();
    void sendUpdateGuildInfo(const std::string& des, const std::string& announcement);
    void sendBuildShengJiInfo(int building, std::function<void()> raised);
    void sendXianMengJianShe(int kind);
    void sendDaTingJianShe();
    void sendNvWaDianInfo(packet::RequestNvWaDian::Action action,
                          std::function<void(const packet::NvWaDian&)> answered);
    void sendKangDaQi(int kind);
    void sendGuildCheckin();
    void sendReceiveGuildCheckinAward(int chest);

    // --- what the server says
    void receiveQueryGuildList(const packet::GuildList& list);
    void receiveSearchGuild(const packet::GuildFound& answer);
    void receiveGuildDetailInfo(const packet::GuildDetail& detail);
    void receiveCreateGuild(const packet::GuildCreated& answer);
    void receiveGuildInfoForMySelf(const packet::MyGuild& guild);
    void receiveUpdateGuildExp(const packet::UpdateGuildExp& update);
    void receiveAddGuildMember(const packet::AddGuildMember& added);
    void receivePostInfoChange(const packet::PostInfoChange& change);
    void receiveRemoveGuildMember(const packet::RemoveGuildMember& removed);
    void receivePersonalGuildInfo(const packet::PersonalGuildInfo& info);
    void receiveApplicationList(const packet::Applications& list);
    void receiveRefusal(const packet::CancelJoinRequest& refused);
    void receiveCheckPass(const packet::PassChecked& answer);
    void receiveFireMember(const packet::MemberFired&) {}  // the removal itself is told to everybody
    void receiveBuildShengJiInfo(const packet::BuildingRaised& raised);
    void receiveXianMengJianShe(const packet::JianSheDone& done);
    void receiveDaTingJianShe(const packet::DaTingJianShe& today) { player_->today = today; }
    void receiveNvWaDianInfo(const packet::NvWaDian& state);
    void receiveGuildCheckin(const packet::GuildCheckins& checkins);
    void receiveGuildCheckinAward(const packet::GuildCheckinAwards& awards);

private:
    void leaveGuild();
    void keep(const packet::GuildInfo& guild);
    void setRequested(std::uint32_t guildID, bool requested);
    void forgetApplicant(std::uint64_t playerID);

    const GameList<GuildLevelRow> guildeLvAry_{"xml/guildlevel.xml"};
    const GameList<BuildLevelRow> buildLevelAry_{"xml/buildlevel.xml"};

    struct OfPlayer {
        std::map<std::uint32_t, GuildListItem> guilds;  // by id, also those that a search has found
        std::vector<std::uint32_t> listed;
        int pages = 0, totalPages = 1;  // those that have come
        int askedPage = 0;
        std::uint32_t detailsOf = 0;    // the last guild asked for
        std::uint16_t levelBefore = 0;  // of the building that the player raises
        std::optional<MyGuildInfo> guild;
        packet::DaTingJianShe today;
        std::uint8_t checkinRecord = 0;
        std::optional<std::vector<packet::Applications::Applicant>> applications;
        OnAnswer<std::uint32_t> searched;
        OnAnswer<> created, raised;
        OnAnswer<const packet::NvWaDian&> nvWaDianTold;
        OwnTimer putOut;
    };
    PerLogin<OfPlayer> player_;
};
extern XianMengDataModule xianMengData;

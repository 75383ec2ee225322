/*
 * Holds what the client knows of the guild's dungeon, for screens that read it through getters and
 * change it through requests. A send method returns at once; the change shows in the getters after
 * the matching receive method has stored the answer in player_. The two tables come from XML files
 * and are the same for every player, while everything that the server reports lies in OfPlayer.
 */
#pragma once
#include <optional>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "model/packets/guildDungeon.h"
#include "model/tables/guildTables.h"

using XMTeamMember = packet::XMTeamMember;

// The guild's dungeon: which gates are open, who waits there, and the player's own team.
struct GuildDungeonDataModule {
    const GameTable<&XMFuBenRow::id> fuBenBaseData{"xml/xianmengfuben.xml"};
    std::vector<Reward> getXMFBAwardByInstanceid(int fuBenID) const;

    using FuBen = packet::XMFuBenList::FuBen;
    // A reference to the stored list, whose content the next answer replaces; don't keep iterators
    // or pointers into it. The other lists here behave alike.
    const std::vector<FuBen>& getXMFuBenMainAry() const { return player_->fuBenList; }
    // Null for a gate that the server hasn't listed. The pointer leads into the list and is void
    // after the next receiveXMFuBenInfo.
    const FuBen* getXMFuBenDataByFuBenId(int id) const { return lookUp(player_->fuBenList, id, &FuBen::id); }

    // Where the player looks for a team, or has one; 0 for nowhere.
    int currentFuBen() const { return player_->current; }
    const std::vector<packet::XMFuBenTeams::Team>& getXMFuBenCurrTeamAry() const { return player_->teams; }
    // HaveTeam for the one who leads, JionTeam for a member, NoTeam otherwise.
    XMFBMySteats::Value getMySteats() const { return player_->mySteats; }
    const std::vector<XMTeamMember>& getMyTeamInfo() const { return player_->myTeam; }
    // Changes with the server's answer, not with sendXMFBAutoBattleInfo. A new team and the start
    // of a fight switch it off.
    bool startsByItself() const { return player_->autoStart; }
    int getChallageCount() const;  // attacks and helps that are left today

    const std::vector<packet::XMFuBenCandidates::Candidate>& inviteList() const { return player_->candidates; }
    const std::vector<packet::XMFuBenInvitations::Invitation>& beiInviteList() const { return player_->invitations; }
    bool getIsBeiInvite() const { return player_->isBeiInvite; }  // an invitation waits that he hasn't looked at

    void sendXMFuBenInfo();
    void sendXMFuBenTeamInfo(int fuBenID);
    void sendCreateXMFuBenTeamInfo();
    void sendJionToXMFuBenTeamInfo(std::uint64_t teamId);
    // The callback runs once the server confirms the joining, not when the request goes out. A
    // refusal doesn't run it.
    void acceptInvitation(const packet::XMFuBenInvitations::Invitation& invitation, std::function<void()> joined);
    void sendLeaveXMFuBenTeamInfo();
    void sendKickOutXMFuBenTeamInfo();
    void sendDissolveXMFuBenTeamInfo();
    void sendCanJionXMFuBenTeamInfo();
    void sendInviteJionXMFuBenTeamInfo(std::uint64_t playerId);
    void sendJionTeamListXMFuBenTeamInfo();
    void sendStartXMBattleInfo();
    void sendXMFBAutoBattleInfo(bool on);
    // Who leaves his guild leaves the team too, and nobody there waits for him.
    void leaveGuild() { *player_ = {}; }

    void receiveXMFuBenInfo(const packet::XMFuBenList& list);
    void receiveXMFuBenTeamInfo(const packet::XMFuBenTeams& teams);
    void receiveCreateXMFuBenTeamInfo(const packet::XMFuBenTeamCreated& created);
    void receiveJionToXMFuBenTeamInfo(const packet::XMFuBenTeamJoined& joined);
    void receiveLeaveXMFuBenTeamInfo(const packet::XMFuBenTeamLeft& left) { takeOut(left.members); }
    void receiveKickOutXMFuBenTeamInfo(const packet::XMFuBenTeamKickedOut& kicked);
    void receiveDissolveXMFuBenTeamInfo(const packet::XMFuBenTeamDissolved&);
    void receiveCanJionXMFuBenTeamInfo(const packet::XMFuBenCandidates& candidates);
    void receiveInviteJionXMFuBenTeamInfo(const packet::InvitedToXMFuBenTeam& invited);
    void receiveJionTeamListXMFuBenTeamInfo(const packet::XMFuBenInvitations& list);
    void receiveStartXMBattle(const packet::XMBattleStarted& started);
    void receiveXMFBAutoBattleInfo(const packet::AutoStartXMBattle& answer);

private:
    // Sets team, state and automatic start together, so that they can't contradict each other;
    // cleanMyTeamInfo uses it with no members.
    void join(const packet::XMTeamMembers& members, XMFBMySteats::Value mySteats);
    void takeOut(const packet::XMTeamMembers& members);
    void cleanMyTeamInfo();
    void lookAgain();

    const GameList<XMFuBenAward> awards_{"xml/xianmengjiangli.xml"};

    // leaveGuild puts all of this back to its defaults in one assignment, so the default of a new
    // field must suit a player without a team.
    struct OfPlayer {
        std::vector<FuBen> fuBenList;
        int current = 0;
        std::vector<packet::XMFuBenTeams::Team> teams;
        XMFBMySteats::Value mySteats = XMFBMySteats::NoTeam;
        std::vector<XMTeamMember> myTeam;
        bool autoStart = false, isBeiInvite = false;
        std::vector<packet::XMFuBenCandidates::Candidate> candidates;
        // From the last full list. A notice of a new invitation sets isBeiInvite and leaves this
        // untouched.
        std::vector<packet::XMFuBenInvitations::Invitation> invitations;
        OnAnswer<> joined;
    };
    PerLogin<OfPlayer> player_;
};
extern GuildDungeonDataModule guildDungeonData;

/*
 * Keeps the player's view of the guild's dungeon in step with the server. The send methods put out
 * requests, mostly through ask, which starts the busy indicator; the receive methods write the
 * answers into player_ and end it. The gate in player_->current ties them together: the answer
 * with a gate's teams sets it, and creating a team, joining from the list and asking for
 * candidates send it along, so the teams of a gate have to be fetched first. When the player's own
 * team ends, cleanMyTeamInfo empties it and lookAgain fetches the teams of that gate anew.
 */
#include "client/guild/guildDungeonData.h"

#include "client/battle/xianMengBattleScene.h"
#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

// Has to stay above the Receives objects: globals of one source file are constructed from top to
// bottom, and those are given this one.
GuildDungeonDataModule guildDungeonData;

using packet::JoinXMFuBenTeam;

// Goes through the whole table and keeps its order. A dungeon without rows gives an empty list.
std::vector<Reward> GuildDungeonDataModule::getXMFBAwardByInstanceid(int fuBenID) const {
    std::vector<Reward> awards;
    for (const XMFuBenAward& award : *awards_)
        if (award.instanceid == fuBenID) awards.push_back({award.type, award.itemid, award.item_num});
    return awards;
}

// One attack and two helps left give 3. A refused joining uses the sum to choose its message, so
// either kind of turn counts there.
int GuildDungeonDataModule::getChallageCount() const {
    return timesCDConfigData.getRemainTimes(TimesCDType::TCDT_GuildDungeonAtk) +
           timesCDConfigData.getRemainTimes(TimesCDType::TCDT_GuildDungeonHelp);
}

// Goes out without the busy indicator, and receiveXMFuBenInfo accordingly doesn't end it.
void GuildDungeonDataModule::sendXMFuBenInfo() { clientNet.send(packet::RequestXMFuBen{}); }

// ---- Requests, each with the busy indicator until its answer

template <class Packet>
static void ask(const Packet& request) {
    clientNet.send(request);
    smallLoading.startLoading();
}

void GuildDungeonDataModule::sendXMFuBenTeamInfo(int fuBenID) {
    // lookAgain does nothing at gate 0, and that is what keeps him away. Other gates are not
    // stored here but when their teams arrive.
    if (!fuBenID) player_->current = 0;  // the end of his team doesn't call him back
    ask(packet::RequestXMFuBenTeams{static_cast<std::uint16_t>(fuBenID)});
}
void GuildDungeonDataModule::sendCreateXMFuBenTeamInfo() {
    ask(packet::CreateXMFuBenTeam{static_cast<std::uint16_t>(player_->current)});
}
void GuildDungeonDataModule::sendJionToXMFuBenTeamInfo(std::uint64_t teamId) {
    ask(JoinXMFuBenTeam{teamId, static_cast<std::uint16_t>(player_->current), JoinXMFuBenTeam::fromList});
}
// The callback is stored before anything is sent, so that it is there when the answer comes. The
// teams of the gate are requested ahead of the joining, because their answer moves
// player_->current to the gate of the invitation. Both requests start the busy indicator, and both
// answers end it.
void GuildDungeonDataModule::acceptInvitation(const packet::XMFuBenInvitations::Invitation& invitation,
                                              std::function<void()> joined) {
    player_->joined = std::move(joined);
    sendXMFuBenTeamInfo(invitation.FuBenId);
    ask(JoinXMFuBenTeam{invitation.playerId, invitation.FuBenId, JoinXMFuBenTeam::invited});
}
void GuildDungeonDataModule::sendLeaveXMFuBenTeamInfo() { ask(packet::LeaveXMFuBenTeam{}); }
void GuildDungeonDataModule::sendKickOutXMFuBenTeamInfo() { ask(packet::KickOutXMFuBenTeam{}); }
void GuildDungeonDataModule::sendDissolveXMFuBenTeamInfo() { ask(packet::DissolveXMFuBenTeam{}); }
void GuildDungeonDataModule::sendCanJionXMFuBenTeamInfo() {
    ask(packet::RequestXMFuBenCandidates{static_cast<std::uint16_t>(player_->current)});
}
void GuildDungeonDataModule::sendInviteJionXMFuBenTeamInfo(std::uint64_t playerId) {
    ask(packet::InviteToXMFuBenTeam{playerId});
}
void GuildDungeonDataModule::sendJionTeamListXMFuBenTeamInfo() { ask(packet::RequestXMFuBenInvitations{}); }
void GuildDungeonDataModule::sendStartXMBattleInfo() { ask(packet::StartXMBattle{}); }
void GuildDungeonDataModule::sendXMFBAutoBattleInfo(bool on) { ask(packet::AutoStartXMBattle{on}); }

// ---- What the server says

const Receives<&GuildDungeonDataModule::receiveXMFuBenInfo> receivesList{guildDungeonData};
void GuildDungeonDataModule::receiveXMFuBenInfo(const packet::XMFuBenList& list) {
    // The new list replaces the old one. Gates that the client's own table doesn't know are left
    // out, so whatever is listed has a row in fuBenBaseData.
    player_->fuBenList.clear();
    for (const FuBen& fuBen : list.fuBenList)
        if (fuBenBaseData.find(fuBen.id)) player_->fuBenList.push_back(fuBen);
}

const Receives<&GuildDungeonDataModule::receiveXMFuBenTeamInfo> receivesTeams{guildDungeonData};
void GuildDungeonDataModule::receiveXMFuBenTeamInfo(const packet::XMFuBenTeams& teams) {
    smallLoading.endLoading();
    // Only a gate from the list received earlier can become the current one; any other sets 0, and
    // lookAgain then stays quiet.
    player_->current = getXMFuBenDataByFuBenId(teams.fuBenID) ? teams.fuBenID : 0;
    player_->teams.clear();
    // The old teams are gone by now, so an answer that isn't valid leaves an empty list and not
    // the teams of the gate before.
    if (teams.valid == 1) player_->teams = teams.teams;
}

// Replaces the team as a whole, never merges. Automatic start is switched off each time, so a
// caller that wants to keep it must save it first.
void GuildDungeonDataModule::join(const packet::XMTeamMembers& members, XMFBMySteats::Value mySteats) {
    player_->myTeam = members;
    player_->mySteats = mySteats;
    player_->autoStart = false;
}

const Receives<&GuildDungeonDataModule::receiveCreateXMFuBenTeamInfo> receivesTeam{guildDungeonData};
void GuildDungeonDataModule::receiveCreateXMFuBenTeamInfo(const packet::XMFuBenTeamCreated& created) {
    smallLoading.endLoading();
    // An answer without members leaves the player's team as it was.
    if (!created.members.empty()) join(created.members, XMFBMySteats::HaveTeam);
}

const Receives<&GuildDungeonDataModule::receiveJionToXMFuBenTeamInfo> receivesJoining{guildDungeonData};
void GuildDungeonDataModule::receiveJionToXMFuBenTeamInfo(const packet::XMFuBenTeamJoined& joined) {
    smallLoading.endLoading();
    if (joined.members.empty()) {
        // Without members nobody has joined. An id other than 0 names one player, who is taken off
        // the candidates and out of the team without a message. Id 0 concerns the player himself:
        // he gets a message and a fresh list of teams.
        std::erase_if(player_->candidates, [&](const auto& candidate) { return candidate.playerId == joined.id; });
        std::erase_if(player_->myTeam, [&](const auto& member) { return member.playerId == joined.id; });
        if (joined.id) return;
        // Somebody was quicker, the leader has gone, or the player has fought since he was invited.
        alert.show(getChallageCount() > 0 ? GameString::XMFBTeam_Gone : GameString::XMFBChallageHelp_NoCount);
        return lookAgain();
    }
    // He leads if the answer carries his own id and doesn't come from an invitation; in any other
    // case he is a plain member.
    const bool leads = joined.kind != JoinXMFuBenTeam::invited && joined.id == playerInfo.getPlayerID();
    // Read before join, which clears it. For a leader who had it on, it goes from true to false in
    // join and back to true below; a member ends with false.
    const bool autoStart = player_->autoStart;
    join(joined.members, leads ? XMFBMySteats::HaveTeam : XMFBMySteats::JionTeam);
    player_->autoStart = leads && autoStart;
    // Runs after the team is stored, so the callback already finds the new members in
    // getMyTeamInfo.
    if (joined.kind == JoinXMFuBenTeam::invited) player_->joined();
    if (joined.kind == packet::XMFuBenTeamJoined::notReady) alert.show(GameString::XMFB_MateNotReady);
}

void GuildDungeonDataModule::cleanMyTeamInfo() { join({}, XMFBMySteats::NoTeam); }

void GuildDungeonDataModule::lookAgain() {
    if (player_->current) sendXMFuBenTeamInfo(player_->current);
}

// The receiver stands in the header and passes its members on to takeOut, which serves the
// kick-out as well.
const Receives<&GuildDungeonDataModule::receiveLeaveXMFuBenTeamInfo> receivesLeaving{guildDungeonData};
void GuildDungeonDataModule::takeOut(const packet::XMTeamMembers& members) {
    smallLoading.endLoading();
    for (const XMTeamMember& gone : members) {
        // Ids that aren't in the team remove nothing, so hearing of the same departure twice does
        // no harm.
        std::erase_if(player_->myTeam, [&](const XMTeamMember& member) { return member.playerId == gone.playerId; });
        if (gone.playerId != playerInfo.getPlayerID()) continue;
        // If the player himself is among them, the rest of the team is of no more use to him. The
        // team is emptied before the new list is requested.
        cleanMyTeamInfo();
        lookAgain();
    }
}

const Receives<&GuildDungeonDataModule::receiveKickOutXMFuBenTeamInfo> receivesKick{guildDungeonData};
void GuildDungeonDataModule::receiveKickOutXMFuBenTeamInfo(const packet::XMFuBenTeamKickedOut& kicked) {
    // The message is for the one who was put out; the others just see the member vanish.
    if (lookUp(kicked.members, playerInfo.getPlayerID(), &XMTeamMember::playerId))
        alert.show(GameString::XMFB_KickedOut);
    takeOut(kicked.members);
}

const Receives<&GuildDungeonDataModule::receiveDissolveXMFuBenTeamInfo> receivesEnd{guildDungeonData};
void GuildDungeonDataModule::receiveDissolveXMFuBenTeamInfo(const packet::XMFuBenTeamDissolved&) {
    smallLoading.endLoading();
    // Has to be asked before cleanMyTeamInfo, which sets NoTeam. A leader gets no message, since
    // his state is HaveTeam.
    if (player_->mySteats == XMFBMySteats::JionTeam) alert.show(GameString::XMFB_Dissolved);
    cleanMyTeamInfo();
    lookAgain();
}

const Receives<&GuildDungeonDataModule::receiveCanJionXMFuBenTeamInfo> receivesCandidates{guildDungeonData};
void GuildDungeonDataModule::receiveCanJionXMFuBenTeamInfo(const packet::XMFuBenCandidates& candidates) {
    smallLoading.endLoading();
    player_->candidates = candidates.candidates;
}

const Receives<&GuildDungeonDataModule::receiveInviteJionXMFuBenTeamInfo> receivesInvited{guildDungeonData};
void GuildDungeonDataModule::receiveInviteJionXMFuBenTeamInfo(const packet::InvitedToXMFuBenTeam& invited) {
    smallLoading.endLoading();
    // Player id 0 means that the invitation failed; the candidates then stay as they are.
    // Otherwise the invited one leaves the list, so that he isn't offered again.
    if (!invited.member.playerId) return alert.show("现在邀请不了他");
    std::erase_if(player_->candidates,
                  [&](const auto& candidate) { return candidate.playerId == invited.member.playerId; });
}

const Receives<&GuildDungeonDataModule::receiveJionTeamListXMFuBenTeamInfo> receivesInvitations{guildDungeonData};
void GuildDungeonDataModule::receiveJionTeamListXMFuBenTeamInfo(const packet::XMFuBenInvitations& list) {
    // Kind 0 is a mere notice that an invitation waits: it raises the flag and touches neither the
    // list nor the busy indicator. Any other kind brings the list itself, which lowers the flag.
    player_->isBeiInvite = list.kind == 0;
    if (player_->isBeiInvite) return;
    smallLoading.endLoading();
    player_->invitations = list.invitations.value;
}

// The fight itself follows.
const Receives<&GuildDungeonDataModule::receiveStartXMBattle> receivesStart{guildDungeonData};
void GuildDungeonDataModule::receiveStartXMBattle(const packet::XMBattleStarted& started) {
    smallLoading.endLoading();
    std::vector<Reward> rewards;
    // The names are bound by position, so they must follow the order of the fields in the packet:
    // type, id, count.
    for (const auto& [type, id, count] : started.drops) rewards.push_back({type, id, count});
    xianMengBattleScene.setRewards(std::move(rewards));
    player_->autoStart = false;
}

const Receives<&GuildDungeonDataModule::receiveXMFBAutoBattleInfo> receivesAutoStart{guildDungeonData};
void GuildDungeonDataModule::receiveXMFBAutoBattleInfo(const packet::AutoStartXMBattle& answer) {
    smallLoading.endLoading();
    // Follows the server's answer rather than the request, so a refused switch doesn't show as on.
    player_->autoStart = answer.on == 1;
}

// The guild's dungeon: teams of two, whom they meet there, and what a victory brings.
#include "model/packets/guildDungeon.h"

#include <algorithm>
#include <ranges>
#include <set>
#include <tuple>
#include <utility>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/guildRules.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/guild.h"
#include "server/guildBattle.h"
#include "server/others.h"
#include "server/playerWord.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

const engine::GameTable<&XMFuBenRow::id> fuBens{"xml/xianmengfuben.xml"};
const engine::GameList<XMFuBenAward> awards{"xml/xianmengjiangli.xml"};

// The key is the leader's ID and equals `members.front()`. It never changes, because a team ends
// when its leader goes. Callers ask teamOf() before they add anybody, so that a player is in one
// team at most.
struct Teams {
    struct Team {
        std::uint16_t fuBenID = 0;
        std::uint32_t guildID = 0;
        std::vector<std::uint64_t> members;  // the leader first
        // By engine::clock; 0 as long as nobody is missing.
        std::int64_t awaySince = 0;          // one of them is
        bool autoStart = false;
        // Holds back awaitMate(), so that nobody else takes the place meanwhile.
        bool awaitsGuest = false;  // whom the leader has invited
    };
    // A map keeps its entries where they are when others come or go. Pointers to teams, as
    // waitingTeams() returns them, rely on that.
    std::map<std::uint64_t, Team> all;  // by leader
};
using Team = Teams::Team;
std::map<std::uint64_t, Team>& teams() { return GameServer::running().of<Teams>().all; }

struct GuildDungeon {
    std::set<std::uint16_t> cleared;
    std::map<std::uint64_t, std::uint16_t> invitations;  // the dungeon, by leader
    std::uint16_t looksAt = 0;                           // the teams before that one
};

// The pointer holds until the team is dissolved.
Team* teamOf(std::uint64_t playerID) {
    for (auto& [leader, team] : teams())
        if (std::ranges::count(team.members, playerID)) return &team;
    return nullptr;
}

// An account without a session counts as absent: its player may still be in a team, but gets no
// packets.
Account* playing(std::uint64_t playerID) {
    Account* const account = GameServer::running().findPlayer(playerID);
    return account && account->session ? account : nullptr;
}
template <class Packet>
void tellTeam(const Team& team, const Packet& packet) {
    for (const std::uint64_t member : team.members)
        if (Account* const account = playing(member)) account->send(packet);
}

// ---- Who is there

XMTeamMember told(std::uint64_t playerID) {
    // Somebody who can't be found still takes his place in the list, by his ID alone.
    const auto player = findAnybody(playerID);
    if (!player) return {playerID};
    return {playerID, player->playerName, guildNameOf(playerID), player->power, player->headImageID};
}
XMTeamMembers told(const Team& team) {
    XMTeamMembers members;
    for (const std::uint64_t member : team.members) members.push_back(told(member));
    return members;
}

// Those whom the server plays and who have time: from the player's guild, and from others if they aren't enough.
std::vector<std::uint64_t> idleOthers(const Guild& guild, std::size_t enough = 1) {
    // `enough` only decides whether other guilds are asked too; it is no limit. With 1 they are
    // asked only if the own guild has nobody. The result may be longer, or empty.
    const auto idle = [](const Guild& from) {
        std::vector<std::uint64_t> members;
        for (const auto& [playerID, member] : from.members)
            if (findOther(playerID) && !teamOf(playerID)) members.push_back(playerID);
        return members;
    };
    std::vector<std::uint64_t> found = idle(guild);
    if (found.size() < enough)
        for (const Guild* const each : guildsOn(guild.serverID)) {
            if (each == &guild) continue;
            const auto more = idle(*each);
            found.insert(found.end(), more.begin(), more.end());
        }
    return found;
}

XMFuBenList::Pass passOf(Account& account, const Guild& guild, const XMFuBenRow& fuBen) {
    const std::set<std::uint16_t>& cleared = account.of<GuildDungeon>().cleared;
    // The building's level comes first: a dungeon above it is closed even to somebody who has
    // cleared it.
    if (guild.info.fuBenLv < fuBen.buildlevel) return XMFuBenList::closed;
    if (cleared.contains(fuBen.id)) return XMFuBenList::cleared;
    // Each dungeon opens when the one with the ID before it is cleared, so 5 needs 4. The first of
    // the table needs none.
    const bool first = fuBen.id == fuBens.rows().begin()->second.id;
    return first || cleared.contains(static_cast<std::uint16_t>(fuBen.id - 1)) ? XMFuBenList::open
                                                                               : XMFuBenList::closed;
}
bool mayEnter(Account& account, int fuBenID) {
    const Guild* const guild = guildOf(account);
    const XMFuBenRow* const fuBen = fuBens.find(static_cast<std::uint32_t>(fuBenID));
    // A cleared dungeon may be entered again; only a closed one is refused.
    return guild && fuBen && passOf(account, *guild, *fuBen) != XMFuBenList::closed;
}

// One to three teams of others wait before each gate that is open to the player.
std::vector<const Team*> waitingTeams(const Guild& guild, std::uint16_t fuBenID) {
    std::vector<const Team*> waiting;
    for (const auto& [leader, team] : teams())
        if (team.fuBenID == fuBenID && team.guildID == guild.info.guildID) waiting.push_back(&team);
    // The number stays the same all day. Guild 7 at dungeon 2 on day 100 wants 1 + 109 % 3 = 2
    // teams. Teams that are there already count, also those of players and full ones, so the list
    // can be longer than that.
    const std::size_t wanted = 1 + (guild.info.guildID + fuBenID + static_cast<std::size_t>(gameDay())) % 3;
    while (waiting.size() < wanted) {
        // Asked anew each time, because the leader just picked is no longer idle and mustn't be
        // picked twice.
        const auto idle = idleOthers(guild);
        if (idle.empty()) break;
        const std::uint64_t leader = engine::chance.pick(idle);
        waiting.push_back(&(teams()[leader] = {fuBenID, guild.info.guildID, {leader}}));
    }
    return waiting;
}

// Has a default request so that begin() can send the list unasked.
void listFuBens(Account& account, const RequestXMFuBen& = {}) {
    XMFuBenList answer;
    if (const Guild* const guild = guildOf(account))
        for (const auto& [id, fuBen] : fuBens.rows()) {
            const XMFuBenList::Pass pass = passOf(account, *guild, fuBen);
            // Counting isn't just reading: waitingTeams() founds teams where some are lacking.
            // None are founded for a dungeon that is closed.
            const std::size_t waiting = pass == XMFuBenList::closed ? 0 : waitingTeams(*guild, fuBen.id).size();
            answer.fuBenList.push_back({fuBen.id, pass, static_cast<std::uint16_t>(waiting)});
        }
    account.send(answer);
}
const Serves<listFuBens> servesFuBens;

void listTeams(Account& account, const RequestXMFuBenTeams& request) {
    // Kept so that showTeams() can send this player the list again when a team there changes.
    account.of<GuildDungeon>().looksAt = request.fuBenID;
    XMFuBenTeams answer{request.fuBenID};
    // True only for somebody with a guild, so the pointer from guildOf() can be followed below.
    if (mayEnter(account, request.fuBenID))
        for (const Team* const team : waitingTeams(*guildOf(account), request.fuBenID)) {
            const auto leader = findAnybody(team->members.front());
            if (leader)
                answer.teams.push_back({leader->playerID, leader->playerName, leader->playerLv,
                                        guildNameOf(leader->playerID), leader->power,
                                        static_cast<std::uint8_t>(team->members.size()), leader->headImageID});
        }
    account.send(answer);
}
const Serves<listTeams> servesTeams;

// ---- Who is invited

// By teams that still have a place for him.
std::map<std::uint64_t, std::uint16_t>& invitationsTo(Account& account) {
    // Ended invitations are dropped when somebody reads them here, not when the team fills up. It
    // returns the stored map itself, so callers can change it.
    auto& invitations = account.of<GuildDungeon>().invitations;
    std::erase_if(invitations, [](const auto& each) {
        const Team* const team = engine::lookUp(teams(), each.first);
        return !team || team->members.size() >= fullTeam;
    });
    return invitations;
}

void listInvitations(Account& account, const RequestXMFuBenInvitations&) {
    XMFuBenInvitations answer{1};
    for (const auto& [leader, fuBenID] : invitationsTo(account)) {
        const XMTeamMember host = told(leader);
        answer.invitations->push_back({leader, host.name, host.XMName, fuBenID, host.XMPower, host.imgHead});
    }
    account.send(answer);
}
const Serves<listInvitations> servesInvitations;

// Whoever is free sees that somebody waits for him, also if he has read it before he went with others.
void remind(std::uint64_t playerID) {
    Account* const account = playing(playerID);
    // Only gives notice; listInvitations() sends who it is.
    if (account && !invitationsTo(*account).empty()) account->send(XMFuBenInvitations{});
}

// Nobody is called to a team that has gone or found somebody else.
void endInvitations() {
    for (Account& account : GameServer::running().accounts()) {
        // Has to be read before invitationsTo(), which shortens the same map. A difference between
        // the two sizes shows that an invitation has ended. Players without a session are passed
        // over; theirs are dropped at the next reading.
        const std::size_t before = account.session ? account.of<GuildDungeon>().invitations.size() : 0;
        if (!before || invitationsTo(account).size() == before) continue;
        listInvitations(account, {});
        remind(account.playerID);  // somebody else may still wait
    }
}

// ---- Forming a team

// To members who look for one there, whenever one has changed.
void showTeams(std::uint32_t guildID, std::uint16_t fuBenID) {
    // Everything that founds, fills or empties a player's team comes through here, after the
    // change is made, so the lists that go out show the new state. Players who are in a team
    // themselves get none.
    endInvitations();
    for (Account& account : GameServer::running().accounts())
        if (account.session && account.of<GuildDungeon>().looksAt == fuBenID && !teamOf(account.playerID))
            if (const Guild* const guild = guildOf(account); guild && guild->info.guildID == guildID)
                listTeams(account, {fuBenID});
}

void dissolve(Team& team) {
    // A copy, because erasing destroys what `team` refers to. The caller's reference is dead after
    // this too.
    const Team ended = team;
    // Erased before anybody is told: showTeams() and remind() must find the members free and the
    // team gone.
    teams().erase(ended.members.front());
    tellTeam(ended, XMFuBenTeamDissolved{});
    showTeams(ended.guildID, ended.fuBenID);
    for (const std::uint64_t member : ended.members) remind(member);
}

template <class Gone>
void takeOut(Team& team, std::uint64_t playerID) {
    // Without its leader the team ends, and its members hear of that instead of `Gone`. So the
    // caller mustn't use `team` afterwards if it was the leader who went.
    if (playerID == team.members.front()) return dissolve(team);
    // Sent while he is still a member, so that he hears it too.
    tellTeam(team, Gone{{told(playerID)}});
    std::erase(team.members, playerID);
    // It may have been he who was missing. If another one is, the next heartbeat starts counting
    // for him.
    team.awaySince = 0;
    showTeams(team.guildID, team.fuBenID);
    remind(playerID);
}

void leaveTeam(std::uint64_t playerID) {
    if (Team* const team = teamOf(playerID)) takeOut<XMFuBenTeamLeft>(*team, playerID);
}

void beginIfWanted(Team& team);

// Who logs in begins without a team. Who only asks anew may have missed what became of his while the link was cut.
const AtLogin tellsTeam{[](Account& account) {
    // Without a last packet this is a new login, otherwise a link taken up again.
    if (!account.lastPacket) {
        leaveTeam(account.playerID);
        account.of<GuildDungeon>().looksAt = 0;
    } else if (Team* const team = teamOf(account.playerID)) {
        account.send(XMFuBenTeamJoined{team->members.front(), 0, told(*team)});
        beginIfWanted(*team);  // it may have waited for him
    } else if (guildOf(account)) {
        account.send(XMFuBenTeamLeft{{told(account.playerID)}});
    }
    remind(account.playerID);
}};
// So does who has lost his guild.
const AtGuildLeft leavesTeam{[](Account& account) {
    leaveTeam(account.playerID);
    // The list, now empty, goes out only if something was in it.
    if (!std::exchange(account.of<GuildDungeon>().invitations, {}).empty()) listInvitations(account, {});
}};

void begin(Team& team);

// Enough for a mate. A leader needs an attack; a help won't do for him.
bool canPay(Account& account) {
    return timesLeft(account, TCDT_GuildDungeonAtk) > 0 || timesLeft(account, TCDT_GuildDungeonHelp) > 0;
}
// Two who are there, of whom the leader has an attack left and his mate that or a help.
bool isReady(const Team& team) {
    if (team.members.size() < fullTeam) return false;
    // First and last are leader and mate only because a full team has two.
    const std::uint64_t leader = team.members.front(), mate = team.members.back();
    Account *const leads = playing(leader), *const follows = playing(mate);
    // A player has to be connected and have times left. For those whom the server plays no times
    // are counted; that they exist is enough.
    return (leads ? timesLeft(*leads, TCDT_GuildDungeonAtk) > 0 : findOther(leader) != nullptr) &&
           (follows ? canPay(*follows) : findOther(mate) != nullptr);
}
void beginIfWanted(Team& team) {
    // Asked whenever a team may have become ready: when a mate joins, when a player's link returns
    // and when the wish is set. The fight can end the team, so callers do this last and leave the
    // reference alone afterwards.
    if (team.autoStart && isReady(team)) begin(team);
}

// Both hear of it: the leader as of a mate, the mate as of his new team.
void letJoin(std::uint64_t leader, std::uint64_t playerID, std::uint8_t kind) {
    // Throws if this leader has no team; callers make sure of the team, of the free place and that
    // the player is in no other.
    Team& team = teams().at(leader);
    team.members.push_back(playerID);
    if (Account* const account = playing(leader)) account->send(XMFuBenTeamJoined{leader, 0, told(team)});
    if (Account* const account = playing(playerID)) account->send(XMFuBenTeamJoined{leader, kind, told(team)});
    showTeams(team.guildID, team.fuBenID);
    constexpr double goesSoon = 2;
    if (findOther(leader))
        GameServer::running().later(goesSoon, [leader] {
            Team* const waiting = engine::lookUp(teams(), leader);
            if (!waiting || waiting->members.size() < fullTeam) return;
            waiting->autoStart = true;
            beginIfWanted(*waiting);
        });
    // For a leader who had asked for an automatic start before his mate came.
    beginIfWanted(team);
}

void joinLater(double seconds, std::uint64_t leader, std::uint64_t other) {
    GameServer::running().later(seconds, [=] {
        Team* const team = engine::lookUp(teams(), leader);
        if (!team) return;
        // Cleared whether he can come or not; otherwise awaitMate() would go on waiting for him.
        team->awaitsGuest = false;
        // Within the delay somebody else may have taken the place, or he may have joined another
        // team.
        if (team->members.size() < fullTeam && !teamOf(other)) letJoin(leader, other, 0);
    });
}

// Somebody whom the server plays sees the team after a while, and comes; not as long as a guest might, or a real member
// who sees it. Real members elsewhere are given time for the way.
void awaitMate(std::uint64_t leader, int looksForOthers = 4) {
    constexpr double untilSomebodySees = 8;
    // Looks again every 8 seconds until the place is taken or the team is gone.
    GameServer::running().later(untilSomebodySees, [=] {
        const Team* const team = engine::lookUp(teams(), leader);
        const Guild* const guild = findGuildOf(leader);
        if (!team || !guild || team->members.size() == fullTeam) return;
        const auto mayCome = [&](Account* member) {
            // As long as `looksForOthers` is above 0, any connected member without a team holds
            // the place open; after that only one who has this dungeon's list before him. The
            // looks come at 8, 16, 24 and 32 seconds with 4 to 1 left, so at 40 somebody whom the
            // server plays can come although members are idle elsewhere. If no member is free and
            // no guest awaited, he comes at 8.
            const bool sees = member->of<GuildDungeon>().looksAt == team->fuBenID;
            return !teamOf(member->playerID) && (sees || looksForOthers > 0);
        };
        if (team->awaitsGuest || std::ranges::any_of(playingMembers(*guild), mayCome))
            return awaitMate(leader, looksForOthers - 1);
        // From the player's own guild if somebody is idle there, else from another.
        if (const auto idle = idleOthers(*guild); !idle.empty()) letJoin(leader, engine::chance.pick(idle), 0);
    });
}

void create(Account& account, const CreateXMFuBenTeam& request) {
    // The attack must be there now, but is paid only for a victory.
    if (!mayEnter(account, request.fuBenID) || teamOf(account.playerID) || !timesLeft(account, TCDT_GuildDungeonAtk))
        return account.send(XMFuBenTeamCreated{});
    const Guild& guild = *guildOf(account);
    const std::uint64_t leader = account.playerID;
    // The founder gets his answer before showTeams() tells the others; that one skips him, since
    // he is in a team now.
    account.send(XMFuBenTeamCreated{told(teams()[leader] = {request.fuBenID, guild.info.guildID, {leader}})});
    showTeams(guild.info.guildID, request.fuBenID);
    awaitMate(leader);
}
const Serves<create> servesTeamCreation;

void join(Account& account, const JoinXMFuBenTeam& request) {
    // A team's ID is the player ID of its leader.
    const Team* const team = engine::lookUp(teams(), request.teamId);
    auto& invitations = account.of<GuildDungeon>().invitations;
    const bool invited = request.kind == JoinXMFuBenTeam::invited;
    // There are two ways in. With an invitation the dungeon may even be one that is still closed
    // to the player; without one the team must be of his guild and the dungeon open to him.
    const bool may = team && guildOf(account) && !teamOf(account.playerID) && team->members.size() < fullTeam &&
                     canPay(account) &&
                     (invited ? invitations.contains(request.teamId)
                              : team->guildID == guildOf(account)->info.guildID && mayEnter(account, team->fuBenID));
    // An invitation is used up by the answer, even if he can't join. This has to stay after `may`,
    // which still looks for it.
    if (invited) invitations.erase(request.teamId);
    if (!may) return account.send(XMFuBenTeamJoined{});
    letJoin(request.teamId, account.playerID, request.kind);
}
const Serves<join> servesJoining;

void leave(Account& account, const LeaveXMFuBenTeam&) {
    // Only needed without a team: otherwise takeOut() or dissolve() tells him along with the
    // others.
    if (!teamOf(account.playerID)) return account.send(XMFuBenTeamLeft{});
    leaveTeam(account.playerID);
}
const Serves<leave> servesLeaving;

// Teams are stored by leader, so a mate gets nullptr here.
Team* ledBy(Account& account) { return engine::lookUp(teams(), account.playerID); }

void kickOut(Account& account, const KickOutXMFuBenTeam&) {
    Team* const team = ledBy(account);
    // With nobody but the leader in the team, `back()` would be himself, and taking him out would
    // dissolve it.
    if (!team || team->members.size() < fullTeam) return account.send(XMFuBenTeamKickedOut{});
    takeOut<XMFuBenTeamKickedOut>(*team, team->members.back());
}
const Serves<kickOut> servesKicks;

void dissolveOwn(Account& account, const DissolveXMFuBenTeam&) {
    if (Team* const team = ledBy(account)) return dissolve(*team);
    account.send(XMFuBenTeamDissolved{});
}
const Serves<dissolveOwn> servesDissolving;

// ---- Invitations

void listCandidates(Account& account, const RequestXMFuBenCandidates& request) {
    XMFuBenCandidates answer{request.fuBenID};
    constexpr std::size_t most = 12;
    const Guild* const guild = guildOf(account);
    std::vector<std::uint64_t> idle;
    if (guild) {
        for (Account* const member : playingMembers(*guild))
            if (member != &account && !teamOf(member->playerID)) idle.push_back(member->playerID);
        // Other guilds are asked only if fewer than 12 of those whom the server plays are idle in
        // his own.
        const auto others = idleOthers(*guild, most);
        idle.insert(idle.end(), others.begin(), others.end());
    }
    for (const std::uint64_t playerID : idle)
        if (const auto player = findAnybody(playerID))
            answer.candidates.push_back({playerID, player->playerName, guildNameOf(playerID), player->power,
                                         player->playerLv, player->headImageID});
    // His own guild first, and players before those whom the server plays.
    std::ranges::sort(answer.candidates, std::greater{}, [&](const XMFuBenCandidates::Candidate& each) {
        // Compared from left to right, greatest first. So a weak one whom the server plays in the
        // own guild still stands before a strong one from elsewhere; power decides only among
        // equals in the first two.
        return std::tuple(guild->members.contains(each.playerId), !findOther(each.playerId), each.XMPower);
    });
    // Cut only after sorting, so that those of least use drop out.
    if (answer.candidates.size() > most) answer.candidates.resize(most);
    account.send(answer);
}
const Serves<listCandidates> servesCandidates;

void invite(Account& account, const InviteToXMFuBenTeam& request) {
    Team* const team = ledBy(account);
    constexpr double untilHeComes = 2, untilHeAnswers = 30;
    InvitedToXMFuBenTeam answer;  // names nobody if he can't come
    if (team && team->members.size() < fullTeam && !teamOf(request.playerId)) {
        // Those whom the server plays always accept. The answer names him at once, but he joins
        // two seconds later, if he still can.
        if (findOther(request.playerId)) {
            team->awaitsGuest = true;
            joinLater(untilHeComes, account.playerID, request.playerId);
            answer.member = told(request.playerId);
        } else if (Account* const guest = playing(request.playerId); guest && guildOf(*guest) == guildOf(account)) {
            // One entry for each leader: inviting again replaces the former.
            guest->of<GuildDungeon>().invitations[account.playerID] = team->fuBenID;
            guest->send(XMFuBenInvitations{});
            team->awaitsGuest = true;
            // Only the waiting ends after 30 seconds. The guest can still accept as long as the
            // team exists and has a place.
            GameServer::running().later(untilHeAnswers, [leader = account.playerID] {
                if (Team* const waiting = engine::lookUp(teams(), leader)) waiting->awaitsGuest = false;
            });
            answer.member = told(request.playerId);
        }
    }
    account.send(answer);
}
const Serves<invite> servesInviting;

// A team of the others that the player could complete, as far in as both together are stronger than the guards.
const Team* teamInNeed(Account& account, const Guild& guild) {
    constexpr std::uint32_t wins = 110;  // percent of their strength: nine fights of ten
    const Team* nearest = nullptr;
    // From the last dungeon backwards, so the first team that is strong enough is also the
    // farthest in.
    for (const auto& [id, fuBen] : fuBens.rows() | std::views::reverse) {
        if (passOf(account, guild, fuBen) == XMFuBenList::closed) continue;
        for (const Team* const team : waitingTeams(guild, fuBen.id)) {
            const std::uint64_t leader = team->members.front();
            // Only teams led by somebody whom the server plays; players invite for themselves.
            if (!findOther(leader) || team->members.size() >= fullTeam) continue;
            const std::uint32_t strength = told(leader).XMPower + told(account.playerID).XMPower;
            // Three guards of 12000 each need 3 * 12000 * 110 / 100 = 39600 from both together.
            if (strength * 100 >= fuBen.shuliang * fuBen.power * wins) return team;
            // Overwritten on the way down, so if no pair is strong enough, it ends as a team at
            // the lowest dungeon that has one to offer.
            nearest = team;
        }
    }
    return nearest;
}

// One of the others looks for a mate. Whoever asked before has waited long enough.
void askForHelp(Account& account) {
    // Read before invitationsTo() drops anything: whoever was shown an invitation has to learn
    // that it is gone, even if it ended by itself.
    const bool wasAsked = !account.of<GuildDungeon>().invitations.empty();
    const Guild* const guild = guildOf(account);
    auto& invitations = invitationsTo(account);
    std::erase_if(invitations, [](const auto& each) { return findOther(each.first); });
    // A player's invitation still stands, and nobody else asks beside it.
    if (!invitations.empty()) return;
    const bool hasTime = guild && canPay(account) && !teamOf(account.playerID);
    if (const Team* const team = hasTime ? teamInNeed(account, *guild) : nullptr) {
        invitations[team->members.front()] = team->fuBenID;
        account.send(XMFuBenInvitations{});
    } else if (wasAsked) {
        listInvitations(account, {});  // nobody waits for his answer any more
    }
}
const AtHeartbeat asksNowAndThen{[](Account& account) {
    constexpr int oneOf = 12;
    // A chance of one in twelve at each heartbeat.
    if (engine::chance.between(1, oneOf) == 1) askForHelp(account);
}};
// `server invite` makes one ask at once.
const PlayerWord inviteWord("invite", [](Account& account, const auto&) { askForHelp(account); });

// Who has been away for a minute isn't waited for.
const AtHeartbeat looksForMates{[](Account&) {
    constexpr std::int64_t patience = 45;
    std::vector<std::uint64_t> gone;
    for (auto& [leader, team] : teams()) {
        // Looks through all teams, whosever heartbeat it is. That does no harm, since time is
        // measured by the clock and beats aren't counted. Somebody first missed at 100 goes at the
        // first beat from 145 on; if everybody is back before, the count starts again from
        // nothing.
        const auto away = std::ranges::find_if(
            team.members, [](std::uint64_t member) { return !findOther(member) && !playing(member); });
        if (away == team.members.end())
            team.awaySince = 0;
        else if (!team.awaySince)
            team.awaySince = engine::clock::now();
        else if (engine::clock::now() - team.awaySince >= patience)
            gone.push_back(*away);
    }
    // Not within the loop above: leaving can erase a team, and with it the entry that the loop
    // stands on.
    for (const std::uint64_t playerID : gone) leaveTeam(playerID);
}};

// ---- The fight

// For a victory the leader pays an attack, his mate a help if he has one.
void pay(Account& account, bool leads) {
    useTimes(account,
             !leads && timesLeft(account, TCDT_GuildDungeonHelp) ? TCDT_GuildDungeonHelp : TCDT_GuildDungeonAtk);
}

// Two of the things that lie there, as their list says.
std::vector<Reward> drawDrops(int fuBenID) {
    std::vector<Reward> found;
    for (const XMFuBenAward& award : *awards)
        if (award.instanceid == fuBenID) found.push_back({award.type, award.itemid, award.item_num});
    constexpr std::size_t drops = 2;
    // Takes away one at random until two are left, so each entry has the same chance. With two or
    // fewer in the list all of them are given.
    while (found.size() > drops)
        found.erase(found.begin() + engine::chance.between(0, static_cast<std::int64_t>(found.size()) - 1));
    return found;
}

void begin(Team& team) {
    // The wish holds for one fight; otherwise the next chance to begin would start another.
    team.autoStart = false;
    // Teams are founded only for dungeons of this table, so the row is found.
    const XMFuBenRow& fuBen = *fuBens.find(team.fuBenID);
    std::vector<GuildFighter> fighters;
    for (const std::uint64_t member : team.members) {
        const auto player = findAnybody(member);
        fighters.push_back({player->playerName, player->power, player->headImageID});
    }
    // Fought once for both, so they see the same battle; each gets drops drawn for himself.
    const XianMengBattle battle = fightGuards(fighters, fuBen);
    const bool won = battle.battleResult == BattleResult::Win;
    for (const std::uint64_t member : team.members) {
        Account* const account = GameServer::running().findPlayer(member);
        // Without an account there is nothing to pay or to win. The other member still gets his.
        if (!account) continue;
        XMBattleStarted started;
        if (won) {
            pay(*account, member == team.members.front());
            std::vector<Reward> gains = drawDrops(fuBen.id);
            gains.push_back(points(PlayerPoint::PT_GameToken, fuBen.tongqian));
            for (const Reward& gain : gains) {
                started.drops.push_back({gain.type, gain.itemID, gain.number});
                // grant() below gives these points to spend; the guild keeps its own count of what
                // he has earned.
                if (gain.type == GetGameItemType::Point && gain.itemID == PlayerPoint::PT_GongXian)
                    countContribution(*account, gain.number);
            }
            grant(*account, gains, "仙盟副本", false);
            // True only for his first victory here. It may open the next dungeon, so he gets the
            // list again.
            if (account->of<GuildDungeon>().cleared.insert(fuBen.id).second) listFuBens(*account);
        }
        // Sent after a defeat too, then without drops; nothing has been paid in that case.
        account->send(started);
        account->send(battle);
    }
    // One whom the server plays goes once: nobody has to wait for him to go again, or reads in the fight that his team
    // has ended.
    if (findOther(team.members.front())) {
        // The mate goes first, so that he hears that he left and not that the team was dissolved.
        // isReady() has seen to it that there are two, so this isn't the leader, and `team` still
        // exists for the next call.
        takeOut<XMFuBenTeamLeft>(team, team.members.back());
        dissolve(team);
    }
}

void start(Account& account, const StartXMBattle&) {
    Team* const team = ledBy(account);
    if (!team) return account.send(XMBattleStarted{});
    if (!isReady(*team))
        return account.send(XMFuBenTeamJoined{account.playerID, XMFuBenTeamJoined::notReady, told(*team)});
    begin(*team);
}
const Serves<start> servesStarting;

void startByItself(Account& account, const AutoStartXMBattle& request) {
    Team* const team = ledBy(account);
    if (team) team->autoStart = request.on == 1;
    // Answers before the fight may begin, because begin() switches the wish off again. Whoever
    // leads no team reads that it is off.
    account.send(AutoStartXMBattle{team && team->autoStart});
    if (team) beginIfWanted(*team);
}
const Serves<startByItself> servesAutoStart;

}  // namespace

// The ladder: places by lingQi, challengers, week enemies, and what places, wins and official ranks bring.
#include "server/ladder.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <vector>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/duelRules.h"
#include "model/ladderRules.h"
#include "model/lineUpText.h"
#include "model/packets/ladder.h"
#include "model/tables/ladderTables.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/guild.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/player.h"
#include "server/quests.h"
#include "server/times.h"

using namespace packet;

namespace {

// Ranks the real players who have come to the ladder together with opponents played by the server,
// and lets them fight for lingQi, by which the places go. Places are not stored but sorted anew
// when asked for. Each account's Ladder holds the day's rivals, counters and claimed prizes, the
// week's enemies and the bought tools. ladderOf renews it on a new day and thereby also puts a
// newcomer on the ladder, so code that must not do that reads the account directly. A challenge
// leads through fight and settle, after which both sides are told their new standing.
const engine::GameList<OfficialRank> officials{"xml/official.xml"};
const engine::GameList<WinChest> winChests{"xml/fsbchest.xml"};
const engine::GameList<LadderAward> awards{"xml/fsbaward.xml"};

// An opponent offered to the player. beaten closes him to further challenges until findRivals
// draws a new list.
struct Rival {
    std::uint64_t playerID = 0;
    std::uint8_t strength = 0;  // ChallengerStrength
    bool beaten = false;
};
// ladderOf resets the counters, salaryPaid and rivals with the day and the enemies with the week.
// The tools are left alone and run out by their own time.
struct Ladder {
    int day = 0, week = 0;  // of what stands here; 0 for who has never come to the ladder
    std::uint8_t fights = 0, wins = 0, openedChests = 0;
    bool salaryPaid = false;
    std::vector<Rival> rivals;
    std::vector<std::uint64_t> enemies;  // of this week
    std::map<int, std::uint32_t> tools;  // until when they work
};

bool isOnLadder(Account& account) { return account.of<Ladder>().day != 0; }
// The real players there.
std::vector<Account*> climbersOn(std::uint16_t serverID) {
    std::vector<Account*> climbers;
    for (Account* const account : allPlayersOn(serverID))
        if (isOnLadder(*account)) climbers.push_back(account);
    return climbers;
}

// ---- Places

// Those whom the server plays stay where they are.
std::uint32_t lingQiOf(const Other& other) { return static_cast<std::uint32_t>(12000 / std::pow(other.number, 0.6)); }

// 0 stands for no official rank.
std::uint8_t postAt(std::uint32_t lingQi) {
    const OfficialRank* const rank = officialOf(*officials, lingQi);
    return rank ? rank->id : std::uint8_t{0};
}

struct Place {
    std::uint64_t playerID;
    std::uint32_t lingQi;
};
using Places = std::vector<Place>;

// All on one game server, the best first.
Places placesOn(std::uint16_t serverID) {
    Places places;
    for (Account* const climber : climbersOn(serverID))
        places.push_back({climber->playerID, pointOf(*climber, PlayerPoint::PT_LingQi)});
    for (int number = 1; number <= otherCount; ++number) {
        const Other& other = otherOn(serverID, number);
        places.push_back({other.playerID, lingQiOf(other)});
    }
    // Stable, so at equal lingQi a real player stays ahead of one whom the server plays, having
    // been added first.
    std::ranges::stable_sort(places, std::greater{}, &Place::lingQi);
    return places;
}

std::uint32_t rankOf(const Places& places, std::uint64_t playerID) {
    // Places count from 1. Somebody who is not in the list gets the one after the last: 101 among
    // 100.
    return static_cast<std::uint32_t>(std::ranges::find(places, playerID, &Place::playerID) - places.begin()) + 1;
}

// front needs a list that is not empty; where no real player climbs, it rests on those whom the
// server plays.
std::uint64_t championOn(std::uint16_t serverID) { return placesOn(serverID).front().playerID; }

void tellChampion(Account& account) {
    if (const auto champion = findAnybody(championOn(gameServerOf(account))))
        account.send(FSBChampion{champion->headImageID, champion->playerName});
}

// ---- Who stands against the player

// So many whom the server plays, of that level or a little below, the strongest first, but none of `taken`, and none as
// strong as the one with the number `above`. Few have a high level: they are drawn from twice as many, so that others
// than those of `before` can come.
std::vector<std::uint64_t> pickOthers(std::uint16_t serverID, int level, int count,
                                      const std::vector<std::uint64_t>& taken, int above = 0,
                                      const std::vector<Rival>& before = {}) {
    std::vector<std::uint64_t> picked;
    // Lower numbers are stronger, so the numbers before this one are those of the wanted level.
    // The loop takes them all and goes on below that level only until twice the count is found.
    const int below = firstOtherOfLevel(level - 1);
    for (int number = std::max(firstOtherOfLevel(level), above + 1);
         number <= otherCount && (number < below || std::ssize(picked) < 2 * count); ++number)
        if (const std::uint64_t playerID = otherOn(serverID, number).playerID; !std::ranges::count(taken, playerID))
            picked.push_back(playerID);
    // Thins the list out to count, first dropping those who stood in the last list, then random
    // ones. If 10 were picked for 5 places and 5 of them are in before, those 5 go and the new
    // ones stay.
    while (std::ssize(picked) > count) {
        const auto again = std::ranges::find_if(
            picked, [&](std::uint64_t playerID) { return engine::lookUp(before, playerID, &Rival::playerID); });
        // between includes both ends, hence the 1 taken off.
        picked.erase(again != picked.end() ? again
                                           : picked.begin() + engine::chance.between(0, std::ssize(picked) - 1));
    }
    return picked;
}

// How strong a real player counts against another; 0 for who is too far from him.
int strengthOf(int levelsAbove) {
    // 1 to 10 levels above is strong, from equal to 2 below is medium, 3 to 10 below is weak; 11
    // either way gives 0.
    constexpr int near = 10;
    if (std::abs(levelsAbove) > near) return 0;
    return levelsAbove > 0    ? ChallengerStrength::strong
           : levelsAbove > -3 ? ChallengerStrength::medium
                              : ChallengerStrength::weak;
}

// Real players come first. Week enemies don't come: a challenge names only the player, and theirs is a revenge.
void findRivals(Account& account) {
    constexpr int ofEachStrength = 5;
    const int level = account.of<Player>().info.playerLv;
    const std::uint16_t serverID = gameServerOf(account);
    Ladder& ladder = account.of<Ladder>();
    // Starting from the enemies keeps them out of the rivals. challenge looks among the enemies
    // first, so one who was both would be met as a revenge.
    std::vector<std::uint64_t> taken = ladder.enemies;
    // The old list, with its beaten marks, is emptied here and kept only so that pickOthers can
    // prefer others.
    const std::vector<Rival> before = std::exchange(ladder.rivals, {});
    int weakest = 0;  // so far: where few have his level, the weak ones still are weaker than the strong ones
    // The second number shifts the level at which pickOthers begins: at level 40 it is 41, 39 and
    // 37. The strong must come first, as each group starts behind the weakest of the one before.
    for (const auto& [strength, above] :
         {std::pair{ChallengerStrength::strong, 1}, {ChallengerStrength::medium, -1}, {ChallengerStrength::weak, -3}}) {
        std::vector<std::uint64_t> found;
        // Up to five real players of this strength, as their levels are now.
        for (Account* const climber : climbersOn(serverID))
            if (climber != &account && std::ssize(found) < ofEachStrength &&
                strengthOf(climber->of<Player>().info.playerLv - level) == strength &&
                !std::ranges::count(taken, climber->playerID))
                found.push_back(climber->playerID);
        // Fills what real players left open: with 2 of them found, 3 more are asked for.
        for (const std::uint64_t playerID : pickOthers(
                 serverID, level + above, ofEachStrength - static_cast<int>(found.size()), taken, weakest, before)) {
            found.push_back(playerID);
            // The picked come with rising numbers, so the last one sets the bound for the next
            // group.
            weakest = findOther(playerID)->number;
        }
        for (const std::uint64_t playerID : found) {
            ladder.rivals.push_back({playerID, strength});
            // Keeps the same opponent from standing in two groups.
            taken.push_back(playerID);
        }
    }
}

// Begins a new day there. Each of them somebody beats the player.
Ladder& ladderOf(Account& account) {
    Ladder& ladder = account.of<Ladder>();
    const int today = gameDay();
    if (ladder.day == today) return ladder;
    // Enemies outlast the day, but not the week.
    if (ladder.week != gameWeek()) ladder.enemies.clear();
    // From here on isOnLadder is true for the player, and a further call today returns at once.
    ladder.day = today;
    ladder.week = gameWeek();
    ladder.fights = ladder.wins = ladder.openedChests = 0;
    ladder.salaryPaid = false;
    // Chosen before findRivals, which leaves enemies out. Passing the present enemies keeps one
    // from being added twice.
    for (const std::uint64_t playerID :
         pickOthers(gameServerOf(account), account.of<Player>().info.playerLv, 1, ladder.enemies))
        ladder.enemies.push_back(playerID);
    findRivals(account);
    return ladder;
}

void tellInfo(Account& account) {
    const Ladder& ladder = ladderOf(account);
    // Without a fight there is nothing to divide by. The rate is cut to whole percents: 2 wins of
    // 3 give 66.
    const int rate = ladder.fights ? 100 * ladder.wins / ladder.fights : 0;
    account.send(FSBInfo{ladder.wins, static_cast<std::uint8_t>(rate), ladder.openedChests,
                         rankOf(placesOn(gameServerOf(account)), account.playerID)});
}

void tellRivals(Account& account) {
    const Ladder& ladder = ladderOf(account);
    // Sorted once for the whole list, so that the ranks in it agree with each other.
    const Places places = placesOn(gameServerOf(account));
    Challengers list{rankOf(places, account.playerID), {}};
    for (const auto& [playerID, strength, beaten] : ladder.rivals) {
        const auto rival = findAnybody(playerID);
        const auto place = std::ranges::find(places, playerID, &Place::playerID);
        // A rival who can't be found, or has no place on this server, is left out of the message
        // but stays in the list.
        if (rival && place != places.end())
            list.challengers.push_back({playerID, rival->playerName, rankOf(places, playerID), rival->headImageID,
                                        lineUpText(rival->partnerIDs), postAt(place->lingQi), strength, beaten,
                                        rival->playerLv, 0, rival->power});
    }
    account.send(list);
}

void answerInfo(Account& account, const QueryFSBInfo&) {
    tellInfo(account);
    tellRivals(account);
    tellChampion(account);  // a gift of lingQi may have made another one
}
const Serves<answerInfo> servesInfo;
// Without this test ladderOf would put each player on the ladder at the change of day, even those
// who never came.
const AtNewDay beginsDay{[](Account& account) {
    if (isOnLadder(account)) answerInfo(account, {});
}};

void refresh(Account& account, const RefreshChallengers&) {
    using namespace TimesCDType;
    // Free refreshes are used up first, then those for YuanBao. If neither can be used, the old
    // list is sent again.
    const bool free = timesLeft(account, TCDT_FSB_ChallengerListForFree) > 0;
    if (useTimes(account, free ? TCDT_FSB_ChallengerListForFree : TCDT_FSB_ChallengerListForYuanBao))
        findRivals(account);
    tellRivals(account);
}
const Serves<refresh> servesRefreshes;

void tellEnemies(Account& account) {
    WeekEnemies list;
    for (const std::uint64_t playerID : ladderOf(account).enemies)
        if (const auto enemy = findAnybody(playerID))
            list.enemies.push_back({playerID, enemy->playerName, headListOf(*enemy), enemy->power, enemy->playerLv});
    account.send(list);
}
void answerEnemies(Account& account, const QueryWeekEnemies&) { tellEnemies(account); }
const Serves<answerEnemies> servesEnemies;

void tellHeroes(Account& account, const QueryFSBHeroes&) {
    constexpr std::size_t told = 50;
    FSBHeroes list;
    for (const Place& place : placesOn(gameServerOf(account))) {
        const auto hero = findAnybody(place.playerID);
        // The list ends at fifty, or at the first place whose holder can't be found, as it stops
        // there instead of skipping him.
        if (list.players.size() == told || !hero) break;
        list.players.push_back({hero->playerName, static_cast<std::uint32_t>(list.players.size() + 1),
                                headListOf(*hero), postAt(place.lingQi), hero->playerLv, hero->power, place.lingQi,
                                guildNameOf(place.playerID)});
    }
    account.send(list);
    tellInfo(account);  // his own place is below theirs
}
const Serves<tellHeroes> servesHeroes;

// ---- What everybody hears of it

void tellTools(Account& account) {
    FSBTools list;
    // Read from the account and not through ladderOf, so that a login doesn't put anybody on the
    // ladder. Tools that have run out are sent too, with their end.
    for (const auto& [tool, end] : account.of<Ladder>().tools)
        list.tools.push_back({static_cast<std::uint8_t>(tool), end});
    account.send(list);
}
const AtLogin tellsChampion{tellChampion}, tellsTools{tellTools};
void tellAllOfChampion(std::uint16_t serverID) {
    for (Account* const account : playersOn(serverID)) tellChampion(*account);
}
// Only the champion's picture is shown to everybody, so other changes of look need no message.
const AtNewLook changesHisPicture{[](Account& account) {
    const std::uint16_t serverID = gameServerOf(account);
    if (championOn(serverID) == account.playerID) tellAllOfChampion(serverID);
}};

// ---- Fights

bool helps(Account& account, int tool) {
    // Null for a tool that was never bought. It works up to, but not at, the moment of its end.
    const std::uint32_t* const end = engine::lookUp(account.of<Ladder>().tools, tool);
    return end && *end > engine::clock::now();
}

// Before the fight is told: what changes then shows on the ladder after it. A victory names all of it.
std::pair<packet::Reward, packet::Reward> settle(Account& account, int strength, bool won) {
    const RankedGains gains = rankedGains(strength, [&](int tool) { return helps(account, tool); });
    const packet::Reward jade =
        points(PlayerPoint::PT_YuPai, static_cast<std::uint32_t>(won ? gains.winYuPai : gains.failYuPai));
    give(account, jade, !won);
    // A loss is a negative number. No more is taken than the player has: at -30 with 20 left, 20
    // go.
    const int lingQi = won ? gains.winLingQi : gains.failLingQi;
    if (lingQi <= 0)
        take(account, PlayerPoint::PT_LingQi,
             std::min(pointOf(account, PlayerPoint::PT_LingQi), static_cast<std::uint32_t>(-lingQi)));
    // After a defeat the fight is shown without prizes, though the jade for it was given above.
    if (!won) return {};
    const packet::Reward risen = points(PlayerPoint::PT_LingQi, static_cast<std::uint32_t>(lingQi));
    give(account, risen, false);
    return {jade, risen};
}

// Nobody avenges a revenge, which is free: two players could fight for prizes and places without end.
void fight(Account& account, const Other& foe, int strength, bool isRevenge = false) {
    const std::uint16_t serverID = gameServerOf(account);
    // Remembered for the comparison at the end, since settle may change who stands first.
    const std::uint64_t champion = championOn(serverID);
    const Duel duel = fightAgainst(account, foe);
    // Those whom the server plays have a number and no account, so nothing is recorded or sent for
    // them.
    Account* const rivalAccount = foe.number ? nullptr : GameServer::running().findPlayer(foe.playerID);
    Ladder& ladder = account.of<Ladder>();
    ++ladder.fights;
    if (duel.won()) {
        ++ladder.wins;
        // In a revenge the foe is usually no rival, and then nothing is marked.
        if (Rival* const rival = engine::lookUp(ladder.rivals, foe.playerID, &Rival::playerID)) rival->beaten = true;
        if (rivalAccount && !isRevenge) {
            // ladderOf may begin the loser's new day first; otherwise the enemy added here could
            // be lost when the week's list is cleared later.
            Ladder& his = ladderOf(*rivalAccount);
            // One entry and one mail, however often he is beaten, until he has used up his
            // revenge.
            if (!std::ranges::count(his.enemies, account.playerID)) {
                his.enemies.push_back(account.playerID);
                deliverMail(*rivalAccount, MailType::area,
                            {.mailContent = account.playerName + "在封神榜打败了您。本周之内，您可以去复仇一次。",
                             .title = "封神榜战报"});
            }
            // The winner is now his enemy, and nobody should stand in both lists.
            std::erase_if(his.rivals, [&](const Rival& rival) { return rival.playerID == account.playerID; });
            tellEnemies(*rivalAccount);
        }
    }
    // Comes before the messages below, so that they show the new points and places.
    const auto [jade, lingQi] = settle(account, strength, duel.won());
    if (rivalAccount) tellRivals(*rivalAccount);  // one of the two may have passed the other
    count(account, Deed::climbed);
    showDuel(account, duel, jade, lingQi);
    tellInfo(account);
    tellRivals(account);  // whom he has passed stand lower now
    if (championOn(serverID) != champion) tellAllOfChampion(serverID);
}

void challenge(Account& account, const ChallengeFSB& request) {
    // Called before useTimes, which charges NaiLi for the challenge.
    growNaiLi(account);
    Ladder& ladder = ladderOf(account);
    const auto foe = findAnybody(request.playerID);
    // erase both tells whether he was an enemy and takes him off, so the revenge is used up
    // whether won or lost. foe is tested first, which keeps an enemy who can't be found in the
    // list.
    if (foe && std::erase(ladder.enemies, request.playerID)) {
        fight(account, *foe, ChallengerStrength::medium, true);
        return tellEnemies(account);
    }
    const Rival* const rival = engine::lookUp(ladder.rivals, request.playerID, &Rival::playerID);
    // useTimes stands last because it spends: an unknown, missing or already beaten rival costs
    // nothing.
    if (!foe || !rival || rival->beaten ||
        !useTimes(account, TimesCDType::TCDT_FSBChallenge, points(PlayerPoint::PT_NaiLi, energyOfDuel)))
        return tellRivals(account);
    fight(account, *foe, rival->strength);
}
const Serves<challenge> servesChallenges;

// ---- What places, wins and official ranks bring

void payPlace(Account& account) {
    if (!isOnLadder(account)) return;
    const std::uint32_t rank = rankOf(placesOn(gameServerOf(account)), account.playerID);
    const auto award = std::ranges::find_if(*awards, [rank](const LadderAward& row) { return row.holds(rank); });
    if (award == awards->end()) return;
    auto rewards = award->rewards();
    // If several evenings are settled at once, each counts: a prize of 50 for 2 evenings becomes
    // 100.
    for (Reward& reward : rewards) reward.number *= GameServer::running().eveningsSettled();
    putIntoGiftBox(account, rewards, "", AwardType::AwardType_FSB);
}
const AtSettlement paysPlaces{payPlace};

void openChest(Account& account, const ClaimWinAward& request) {
    Ladder& ladder = ladderOf(account);
    const WinChest* const chest = engine::lookUp(*winChests, request.chest, &WinChest::id);
    // A bit for each chest, counted from 1: chest 3 has the bit 4. openedChests is a byte, so
    // there is room for ids up to 8.
    const int bit = chest ? 1 << (chest->id - 1) : 0;
    // give stands last and its result is tested, so a chest is marked as opened only once its item
    // has been given.
    if (chest && ladder.wins >= chest->cishu && !(ladder.openedChests & bit) && give(account, winChestItem(chest->id)))
        ladder.openedChests = static_cast<std::uint8_t>(ladder.openedChests | bit);
    tellInfo(account);
}
const Serves<openChest> servesChests;

void paySalary(Account& account, const ClaimSalary&) {
    const OfficialRank* const rank = officialOf(*officials, pointOf(account, PlayerPoint::PT_LingQi));
    // The rank is tested first, so that a player without one doesn't use up the day's salary and
    // can still claim it after rising.
    if (rank && !std::exchange(ladderOf(account).salaryPaid, true))
        givePoint(account, PlayerPoint::PT_GameToken, rank->money);
}
const Serves<paySalary> servesSalaries;

void sellTool(Account& account, const BuyFSBTool& request) {
    constexpr std::uint32_t week = 7 * 86400;
    const bool exists = request.index >= FSBToolIndex::FSBTool_TongGu && request.index <= FSBToolIndex::FSBTool_LongFan;
    // The index is checked before a price is looked up, and take comes last, so an unknown tool
    // costs nothing.
    if (!exists || !take(account, priceOfTool(request.index))) return;
    std::uint32_t& end = account.of<Ladder>().tools[request.index];
    // Buying again adds to the time left: with 2 days to go it becomes 9. A new entry is 0 and an
    // old one lies in the past, so both count from now.
    end = std::max(end, static_cast<std::uint32_t>(engine::clock::now())) + week;
    account.send(FSBToolBought{request.index, end});
}
const Serves<sellTool> servesTools;

}  // namespace

std::uint8_t officialPostOf(std::uint64_t playerID) {
    // Opponents played by the server are tried first, as they have no account. Whoever is neither
    // one of them nor found as a player has post 0.
    if (const Other* const other = findOther(playerID)) return postAt(lingQiOf(*other));
    Account* const account = GameServer::running().findPlayer(playerID);
    return account ? postAt(pointOf(*account, PlayerPoint::PT_LingQi)) : std::uint8_t{0};
}

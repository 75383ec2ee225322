// The arena: who stands where, challenges, and what a rank brings.
#include "server/arena.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <vector>

#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/arenaRules.h"
#include "model/duelRules.h"
#include "model/lineUpText.h"
#include "model/packets/arena.h"
#include "model/tables/arenaTables.h"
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

const engine::GameList<LingQiAward> lingQiAwards{"xml/arealingqiaward.xml"};

constexpr std::uint32_t lastRank = otherCount + 1;  // of all who hold no place, newcomers among them

// On one game server.
struct Arena {
    std::map<std::uint32_t, std::uint64_t> holders;  // of places that aren't held by the other of that number any more
    engine::List<std::uint8_t, LuckyRanks::Winner> luckyWinners;
    int luckyDay = 0;  // when they stood there
};
struct Arenas {
    std::map<std::uint16_t, Arena> onServer;
};
struct ArenaVisit {
    // Whom he was offered last, and at which rank; nobody before his first visit.
    std::map<std::uint64_t, std::uint32_t> rivals;
    std::uint32_t settledRank = 0;  // whose award waits
};

Arena& arenaOn(std::uint16_t serverID) { return GameServer::running().of<Arenas>().onServer[serverID]; }

std::uint64_t holderOf(std::uint16_t serverID, std::uint32_t rank) {
    const std::uint64_t* const holder = engine::lookUp(arenaOn(serverID).holders, rank);
    return holder ? *holder : otherOn(serverID, static_cast<int>(rank)).playerID;
}

std::uint32_t rankOf(const Arena& arena, std::uint64_t playerID) {
    for (const auto& [rank, holder] : arena.holders)
        if (holder == playerID) return rank;
    const Other* const other = findOther(playerID);
    const auto number = static_cast<std::uint32_t>(other ? other->number : 0);
    return number && !arena.holders.contains(number) ? number : lastRank;
}

// ---- Rivals

// From the last rank up, players stand on no others than these.
std::uint32_t nextBetter(std::uint32_t rank) { return rank - std::max<std::uint32_t>(rank / 20, 1); }

// Four ranks above the player's, each a twentieth better. One far below stands for the third: whoever has climbed as
// far as he can still finds somebody whom he beats. Close below stand those whom he has passed. The best are offered
// more of the weaker ones, as nobody is above them, and newcomers none. Then his own.
std::vector<std::uint32_t> ranksAround(std::uint32_t rank) {
    constexpr std::size_t rivals = 4;
    std::vector<std::uint32_t> ranks;
    for (std::uint32_t better = rank; better > 1 && ranks.size() < rivals; ranks.push_back(better))
        better = nextBetter(better);
    const std::uint32_t below = std::min<std::uint32_t>(2 * rank + 10, otherCount);
    if (below > rank && ranks.size() == rivals) ranks[2] = below;
    for (std::uint32_t worse = below; ranks.size() < rivals; ++worse) ranks.push_back(worse);
    ranks.push_back(rank);
    return ranks;
}

void tellRivals(Account& account) {
    const std::uint16_t serverID = gameServerOf(account);
    BattlePlayers list{arenaRankOf(account), {}};
    auto& rivals = account.of<ArenaVisit>().rivals;
    rivals.clear();
    for (const std::uint32_t rank : ranksAround(list.areaRank)) {
        const std::uint64_t playerID = rank == list.areaRank ? account.playerID : holderOf(serverID, rank);
        const auto rival = findAnybody(playerID);
        if (!rival) continue;
        rivals[playerID] = rank;
        list.players.push_back(
            {playerID, rival->playerName, rank, rival->headImageID, lineUpText(rival->partnerIDs), rival->playerLv});
    }
    account.send(list);
}
void answerRivals(Account& account, const QueryBattlePlayers&) { tellRivals(account); }
const Serves<answerRivals> servesRivals;

// Whoever the player was offered, as long as that one stands where he stood.
std::optional<Other> rivalOf(Account& account, std::uint64_t playerID) {
    const std::uint32_t* const offered = engine::lookUp(account.of<ArenaVisit>().rivals, playerID);
    const bool may =
        offered && playerID != account.playerID && rankOf(arenaOn(gameServerOf(account)), playerID) == *offered;
    return may ? findAnybody(playerID) : std::nullopt;
}

// Who beats a better one takes his place, and leaves him his own.
void beat(Arena& arena, const Account& winner, std::uint64_t loser) {
    const std::uint32_t before = rankOf(arena, winner.playerID), rank = rankOf(arena, loser);
    if (rank >= before) return;
    arena.holders[rank] = winner.playerID;
    if (before < lastRank) arena.holders[before] = loser;
    Account* const account = GameServer::running().findPlayer(loser);
    if (!account) return;
    deliverMail(*account, MailType::area,
                {.mailContent = fmt::format("{}在竞技场胜过了您，取代您成为第{}名。养足精神，再去夺回来吧！",
                                            winner.playerName, rank),
                 .title = "名次被夺"});
    // His arena may be open.
    if (!account->of<ArenaVisit>().rivals.empty()) tellRivals(*account);
}

void challenge(Account& account, const StartBattle& request) {
    growNaiLi(account);
    const std::optional<Other> rival = rivalOf(account, request.playerID);
    if (rival && useTimes(account, TimesCDType::TCDT_ArenaChallenge, points(PlayerPoint::PT_NaiLi, energyOfDuel))) {
        const Duel duel = fightAgainst(account, *rival);
        if (duel.won()) beat(arenaOn(gameServerOf(account)), account, rival->playerID);
        count(account, Deed::challenged);
        showDuel(account, duel);
    }
    tellRivals(account);
}
const Serves<challenge> servesChallenges;

void tellHeroes(Account& account, const QueryHeroes&) {
    constexpr std::uint32_t told = 50;
    const std::uint16_t serverID = gameServerOf(account);
    Heroes list;
    for (std::uint32_t rank = 1; rank <= told; ++rank)
        if (const auto hero = findAnybody(holderOf(serverID, rank)))
            list.players.push_back({hero->playerID, hero->playerName, rank, hero->playerLv, hero->power,
                                    guildNameOf(hero->playerID), headListOf(*hero)});
    list.ownGuideName = guildNameOf(account.playerID);
    account.send(list);
}
const Serves<tellHeroes> servesHeroes;

// ---- What a rank brings

// Of that day's settlement: one among the best, and the others wherever players may stand.
engine::List<std::uint8_t, LuckyRanks::Rank> luckyRanksOf(std::uint16_t serverID, int day) {
    constexpr struct {
        std::uint32_t best, worst;
        std::uint8_t ingots;
    } ranges[] = {{1, 10, 100}, {11, 100, 80}, {101, 500, 60}, {501, 1000, 40}, {1001, otherCount, 20}};
    engine::Random random(static_cast<std::uint64_t>(day) << 16 | serverID);
    engine::List<std::uint8_t, LuckyRanks::Rank> ranks;
    for (const auto& [best, worst, ingots] : ranges) {
        std::vector<std::uint32_t> within;
        for (std::uint32_t rank = lastRank; rank >= best; rank = nextBetter(rank))
            if (rank <= worst) within.push_back(rank);
        ranks.push_back({random.pick(within), ingots});
    }
    return ranks;
}

// Of the last settlement.
const engine::List<std::uint8_t, LuckyRanks::Winner>& luckyWinnersOn(std::uint16_t serverID) {
    Arena& arena = arenaOn(serverID);
    if (std::exchange(arena.luckyDay, settledDay()) == settledDay()) return arena.luckyWinners;
    arena.luckyWinners.clear();
    for (const auto& [rank, ingots] : luckyRanksOf(serverID, settledDay()))
        if (const auto holder = findAnybody(holderOf(serverID, rank)))
            arena.luckyWinners.push_back({rank, holder->playerName, ingots});
    return arena.luckyWinners;
}

void tellLuckyRanks(Account& account, const QueryLuckyRanks&) {
    const std::uint16_t serverID = gameServerOf(account);
    account.send(LuckyRanks{luckyRanksOf(serverID, settledDay() + 1), luckyWinnersOn(serverID)});
}
const Serves<tellLuckyRanks> servesLuckyRanks;

void payRank(Account& account) {
    ArenaVisit& visit = account.of<ArenaVisit>();
    if (visit.rivals.empty()) return;
    const std::uint16_t serverID = gameServerOf(account);
    const std::uint32_t rank = visit.settledRank = arenaRankOf(account);
    const ArenaAward award = arenaAwardOf(rank);
    const std::uint32_t evenings = GameServer::running().eveningsSettled();
    putIntoGiftBox(account,
                   {points(PlayerPoint::PT_GameToken, award.tongqian * evenings),
                    points(PlayerPoint::PT_YuPai, award.yuPai * evenings),
                    points(PlayerPoint::PT_LingQi, lingQiOf(*lingQiAwards, rank) * evenings)},
                   "", AwardType::AwardType_Area);
    luckyWinnersOn(serverID);  // who stands there now
    for (int day = settledDay(); day > settledDay() - static_cast<int>(evenings); --day)
        for (const auto& [lucky, ingots] : luckyRanksOf(serverID, day))
            if (lucky == rank) putIntoGiftBox(account, {points(PlayerPoint::PT_YuanBao, ingots)}, "幸运排名奖励");
    account.send(AreaSettlement{rank});
}
const AtSettlement paysRanks{payRank};

void tellSettlement(Account& account) {
    if (const std::uint32_t rank = account.of<ArenaVisit>().settledRank) account.send(AreaSettlement{rank});
}
const AtLogin tellsSettlement{tellSettlement};

void claimAward(Account& account, const ClaimAreaAward&) {
    claimFromGiftBox(account, AwardType::AwardType_Area, PlayerPoint::PT_LingQi);
    account.of<ArenaVisit>().settledRank = 0;
    account.send(AreaSettlement{});
}
const Serves<claimAward> servesAwards;

}  // namespace

std::uint32_t arenaRankOf(Account& account) { return rankOf(arenaOn(gameServerOf(account)), account.playerID); }

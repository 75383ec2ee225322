// The world's boss comes twice a day for half an hour. All strike him, and his next visit follows from how it ended.
#include "model/packets/boss.h"

#include <algorithm>
#include <map>

#include "engine/clock.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "engine/script.h"
#include "model/battle/fighters.h"
#include "model/bossRules.h"
#include "model/packets/battle.h"
#include "model/packets/chat.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/guild.h"
#include "server/others.h"
#include "server/player.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

constexpr std::int64_t betweenBlows = 3;
constexpr int firstLevel = 30;

struct Visit {
    std::int64_t start = 0;
    std::uint16_t level = firstLevel;
    std::uint32_t life = 0;  // what is left of it
    std::map<std::uint64_t, std::uint32_t> hurt;
    std::int64_t lastBlow = 0;  // up to when the others' are counted
    std::int64_t nextLook = 0;  // when they are counted again for those who look on
    bool over = true;
    // Of the last one that is over:
    std::string killer;
    std::vector<HurtRank::Row> ranks;
};
struct WorldBoss {
    std::map<std::uint16_t, Visit> visits;  // by game server
};
struct BossFighter {
    std::int64_t visit = 0;  // that he has entered
    std::uint16_t attacks = 0;
    std::uint8_t guWu = 0;
    std::int64_t announced = 0;  // the visit of which he has been told ahead
};

std::int64_t now() { return engine::clock::now(); }

std::uint32_t lifeAt(int level) { return static_cast<std::uint32_t>(32'000'000 + (level - firstLevel) * 2'500'000); }

// He can't be beaten in one fight: it ends with the last hero, or after its rounds.
Fight::Fighter bossOf(const Visit& visit) {
    constexpr std::uint32_t strength = 1200;
    const auto boss = monsterFighters("<1,2316>").front();
    boss->HP = lifeAt(visit.level);
    boss->Attack = strength * visit.level / firstLevel;
    return boss;
}

// What somebody whom the server plays takes from him. Others stand on the right, so he comes from the left.
std::uint32_t blowOf(const Other& other, const Visit& visit) {
    std::vector<Fight::Fighter> fighters = fightersOf(other);
    const auto boss = bossOf(visit);
    boss->Pos = 1;
    fighters.push_back(boss);
    Fight(fighters, engine::chance).toEnd();
    return static_cast<std::uint32_t>(boss->HP - boss->CurHP);
}

// The visit that runs at that time, or the next one.
std::int64_t startOfVisit(std::int64_t time) {
    for (int day = gameDay();; ++day)
        for (const int hour : bossHours)
            if (const std::int64_t start = atHour(day, hour); time < start + bossStays) return start;
}

std::vector<HurtRank::Row> ranking(const Visit& visit) {
    std::vector<HurtRank::Row> rows;
    for (const auto& [playerID, hurt] : visit.hurt)
        if (const auto player = findAnybody(playerID))
            rows.push_back({playerID, player->playerName, guildNameOf(playerID), player->playerLv, hurt});
    std::ranges::stable_sort(rows, std::greater{}, &HurtRank::Row::hurtValue);
    return rows;
}

bool isIn(Account& account, const Visit& visit) {
    return account.session && account.of<BossFighter>().visit == visit.start;
}

std::uint16_t rankOf(Account& account, const Visit& visit) {
    const auto rows = ranking(visit);
    const auto row = std::ranges::find(rows, account.playerID, &HurtRank::Row::playerID);
    return row == rows.end() ? std::uint16_t{0} : static_cast<std::uint16_t>(row - rows.begin() + 1);
}

void tellStanding(Account& account, const Visit& visit) {
    const BossFighter& fighter = account.of<BossFighter>();
    const std::uint32_t* const hurt = engine::lookUp(visit.hurt, account.playerID);
    const auto left = std::max<std::int64_t>(0, visit.start + bossStays - now());
    account.send(WBEntered{rankOf(account, visit), static_cast<std::uint16_t>(left), fighter.attacks, hurt ? *hurt : 0,
                           fighter.guWu});
}

// Who has struck finds his share in the gift box.
void end(std::uint16_t serverID, Visit& visit, const std::string& killer) {
    visit.over = true;
    visit.killer = killer;
    visit.ranks = ranking(visit);
    for (Account* const account : allPlayersOn(serverID)) {
        if (visit.hurt.contains(account->playerID))
            putIntoGiftBox(
                *account,
                {points(PlayerPoint::PT_GameToken, coinsForBoss), points(PlayerPoint::PT_YuPai, yuPaiForBoss)}, "",
                AwardType::AwardType_WB);
        if (!isIn(*account, visit)) continue;
        tellStanding(*account, visit);
        account->send(EndWB{killer});
    }
}

// Answers what it has taken from him. Whoever else is there sees it, and where he stands now.
std::uint32_t strike(std::uint16_t serverID, Visit& visit, std::uint64_t playerID, const std::string& name,
                     std::uint32_t hurt) {
    hurt = std::min(hurt, visit.life);
    visit.life -= hurt;
    visit.hurt[playerID] += hurt;
    const BroadcastHurt news{name, hurt, visit.life};
    for (Account* const account : playersOn(serverID))
        if (account->playerID != playerID && isIn(*account, visit)) {
            account->send(news);
            tellStanding(*account, visit);
        }
    return hurt;
}

// Whoever fell within twenty minutes comes back stronger; who stood longer, weaker.
void prepareNext(Visit& visit) {
    constexpr std::int64_t usual = 1200;
    const bool fellSoon = !visit.killer.empty() && visit.lastBlow < visit.start + usual;
    const int change = !visit.start ? 0 : fellSoon ? 2 : -2;
    visit.level = static_cast<std::uint16_t>(std::max(firstLevel, visit.level + change));
    visit.start = visit.lastBlow = startOfVisit(std::max(now(), visit.start + bossStays));
    visit.life = lifeAt(visit.level);
    visit.hurt.clear();
    visit.over = false;
}

// The visit that runs, with all that the others have done meanwhile, or the next one.
Visit& visitOn(std::uint16_t serverID) {
    Visit& visit = GameServer::running().of<WorldBoss>().visits[serverID];
    if (visit.start > now() + 86400) visit = {.level = visit.level};  // the clock was ahead: he comes each day
    for (;; prepareNext(visit)) {
        const std::int64_t leaves = visit.start + bossStays;
        visit.life = std::min(visit.life, lifeAt(visit.level));  // in an older game he had more
        for (; !visit.over && visit.lastBlow + betweenBlows <= std::min(now(), leaves);
             visit.lastBlow += betweenBlows) {
            constexpr int strikers = 60;
            const Other& other = otherOn(serverID, static_cast<int>(engine::chance.between(1, strikers)));
            strike(serverID, visit, other.playerID, other.playerName, blowOf(other, visit));
            if (!visit.life) end(serverID, visit, other.playerName);
        }
        if (!visit.over && now() >= leaves) end(serverID, visit, "");
        if (!visit.over) return visit;
    }
}
Visit& visitFor(Account& account) { return visitOn(gameServerOf(account)); }

// As long as anybody looks on, he sees the others strike.
void goOn(std::uint16_t serverID) {
    visitOn(serverID).nextLook = now() + betweenBlows;
    GameServer::running().later(betweenBlows, [serverID] {
        const Visit& visit = visitOn(serverID);
        if (std::ranges::any_of(playersOn(serverID), [&](Account* account) { return isIn(*account, visit); }))
            goOn(serverID);
    });
}

// Who left before the end finds his share when he comes back, or hears of the end if it is still ahead.
const AtLogin comesBack{[](Account& account) {
    const std::uint16_t serverID = gameServerOf(account);
    const Visit& visit = GameServer::running().of<WorldBoss>().visits[serverID];
    if (!visit.over && isIn(account, visit) && visit.nextLook <= now()) goOn(serverID);
}};

void tell(Account& account, const RequestWB&) {
    const Visit& visit = visitFor(account);
    std::string best;
    for (std::size_t i = 0; i < std::min<std::size_t>(3, visit.ranks.size()); ++i)
        best += (i ? "、" : "") + visit.ranks[i].playerName;
    account.send(WBInfo{static_cast<std::uint32_t>(std::max<std::int64_t>(0, visit.start - now())), visit.killer, best,
                        visit.level, visit.life, lifeAt(visit.level)});
}
const Serves<tell> servesInfo;

void enter(Account& account, const EnterWB&) {
    const std::uint16_t serverID = gameServerOf(account);
    const Visit& visit = visitOn(serverID);
    if (now() + 1 < visit.start) return account.send(EndWB{visit.killer});  // the client's clock may be a second ahead
    BossFighter& fighter = account.of<BossFighter>();
    if (std::exchange(fighter.visit, visit.start) != visit.start) fighter = {.visit = visit.start};
    tellStanding(account, visit);
    if (visit.nextLook <= now()) goOn(serverID);
}
const Serves<enter> servesEntry;

void fight(Account& account, int payment) {
    Visit& visit = visitFor(account);
    BossFighter& fighter = account.of<BossFighter>();
    if (!isIn(account, visit)) return account.send(EndWB{visit.killer});
    if (!useTimes(account, payment)) return account.send(WBStruck{rankOf(account, visit), 0, visit.life});
    const BattleData record = fightOf(account, {bossOf(visit)});
    ++fighter.attacks;
    givePoint(account, PlayerPoint::PT_YuPai, yuPaiForAttack, false);
    const std::uint32_t hurt =
        strike(gameServerOf(account), visit, account.playerID, account.playerName,
               wholePoints(static_cast<std::int64_t>(record.totalHurtValueOfSelf * (100 + fighter.guWu) / 100)));
    account.send(WBStruck{rankOf(account, visit), hurt, visit.life});
    account.send(battleInfoOf(record));
    if (visit.life) return;
    end(gameServerOf(account), visit, account.playerName);
    putIntoGiftBox(account, {points(PlayerPoint::PT_YuanBao, ingotsForKill)}, "", AwardType::AwardType_KillWB);
}
void attack(Account& account, const KillWB&) { fight(account, TCDT_KillWB); }
const Serves<attack> servesAttacks;
void revive(Account& account, const ReviveWB&) { fight(account, TCDT_WBRevive); }
const Serves<revive> servesRevival;

void encourage(Account& account, const WBGuWu& request) {
    std::uint8_t& guWu = account.of<BossFighter>().guWu;
    const bool forIngots = request.kind == WBGuWu::forIngots;
    const bool pays = guWu < mostGuWu && isIn(account, visitFor(account)) &&
                      (forIngots ? take(account, PlayerPoint::PT_YuanBao, ingotsForGuWu)
                                 : useTimes(account, TCDT_WBGuWu, points(PlayerPoint::PT_GameToken, coinsForGuWu)));
    // Coins help only half the time.
    if (pays && (forIngots || engine::chance.between(0, 1))) guWu = static_cast<std::uint8_t>(guWu + 10);
    account.send(WBGuWuAnswer{guWu});
}
const Serves<encourage> servesEncouragement;

// Until he comes, those of the last visit.
void tellRanks(Account& account, const RequestHurtRank&) {
    const Visit& visit = visitFor(account);
    HurtRank answer;
    constexpr std::size_t most = 50;
    for (const HurtRank::Row& row : now() < visit.start ? visit.ranks : ranking(visit))
        if (answer.rows.size() < most) answer.rows.push_back(row);
    account.send(answer);
}
const Serves<tellRanks> servesRanks;

// Everybody who plays hears of it ten minutes ahead.
void announce(Account& account) {
    constexpr std::int64_t ahead = 600;
    constexpr std::uint32_t interval = 120;
    const std::int64_t start = startOfVisit(now());
    if (now() < start - ahead || now() >= start) return;
    if (std::exchange(account.of<BossFighter>().announced, start) == start) return;
    account.send(Broadcasting{"世界首领蚩尤就要现身了，各路仙友速来助阵！", static_cast<std::uint32_t>(now()),
                              static_cast<std::uint32_t>(start), interval});
}
const AtHeartbeat announces{announce};
const AtLogin announcesAnew{[](Account& account) { account.of<BossFighter>().announced = 0; }};

// `server boss` makes it noon, or eight in the evening, whatever comes first; `server boss 5000` leaves him so much
// life.
const engine::ServerWord bossWord("boss", [](const std::vector<std::string>& words) {
    if (words.empty()) return engine::clock::skipTo(startOfVisit(now()));
    for (auto& [serverID, visit] : GameServer::running().of<WorldBoss>().visits)
        visit.life = static_cast<std::uint32_t>(std::stoul(words[0]));
});

}  // namespace

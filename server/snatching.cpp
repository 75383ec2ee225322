// Treasures: who has which shards, snatches, composing, and truces.
#include "server/snatching.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/clock.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/duelRules.h"
#include "model/packets/login.h"
#include "model/packets/snatching.h"
#include "model/snatchingRules.h"
#include "server/bag.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/luck.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/player.h"
#include "server/quests.h"
#include "server/times.h"

using namespace packet;

namespace {

struct Treasures {
    // Counts stay within 255, see setShards. A shard that was used up keeps its entry with 0.
    std::map<std::uint16_t, std::uint8_t> shards;
    std::map<std::uint16_t, std::vector<std::uint64_t>> holders;  // whom he was offered last, by shard
    // In seconds of engine::clock. A truce holds while this lies ahead, so 0 means none.
    std::int64_t truceEnd = 0;
    // The game day of the last visit by beRobbed, which comes at most once a day.
    int robbedDay = 0;
    bool hasFirst = false, wasGuided = false;
    // What came of the last ten, for a client that lost the answer with its link.
    std::uint16_t soughtByTen = 0;
    // Sent again by snatchTen if the client reconnects and asks for the same shard.
    SnatchedTen lastTen;
};

// Both halves of the first treasure: one is given, the tutorial leads to the other.
constexpr std::uint16_t guidedShard = 241, firstShard = 242;
// From this level on a player gets the first shard and can be robbed, by other players and by
// beRobbed.
constexpr int firstLevel = 10;

// Looks the shard up without making an entry, so asking doesn't lengthen the list sent at login.
std::uint8_t shardsOf(Account& account, std::uint16_t shardID) {
    const std::uint8_t* const count = engine::lookUp(account.of<Treasures>().shards, shardID);
    return count ? *count : std::uint8_t{0};
}

// All changes of a count pass through here, so the client hears of each. Counts end at 255: 250
// and 10 more make 255, not 4. Whoever subtracts must know that there is one to lose, as 0 - 1u
// wraps around and would be stored as 255.
void setShards(Account& account, std::uint16_t shardID, std::uint32_t count, bool show = false) {
    const auto told = static_cast<std::uint8_t>(std::min<std::uint32_t>(count, 255));
    account.of<Treasures>().shards[shardID] = told;
    account.send(UpdateTreasureShred{shardID, told, show});
}

bool hasTruce(Account& account) { return account.of<Treasures>().truceEnd > engine::clock::now(); }
// Nobody before he can snatch, or make a truce, himself.
bool mayBeRobbed(Account& account) { return account.of<Player>().info.playerLv >= firstLevel && !hasTruce(account); }

void tellTruce(Account& account) {
    if (hasTruce(account)) account.send(Protected{static_cast<std::uint32_t>(account.of<Treasures>().truceEnd)});
}

void giveFirst(Account& account) {
    // The level is tested first, so hasFirst isn't set too early. The exchange then reads and sets
    // it in one step, which keeps the later calls, at each level and login, from giving the shard
    // again.
    if (account.of<Player>().info.playerLv < firstLevel || std::exchange(account.of<Treasures>().hasFirst, true))
        return;
    gainShards(account, firstShard, 1, false);
}
const AtLevelUp givesFirst{giveFirst};

// Where games saved earlier have them.
void takeFromBag(Account& account) {
    // Goes through a copy of the bag, since takeAt changes the bag itself during the loop.
    for (const auto& [pos, row] : std::map(bagItems(account))) {
        if (!isTreasureShard(row.item.templateID)) continue;
        takeAt(account, pos, row.item.count);
        gainShards(account, row.item.templateID, row.item.count, false);
    }
}

// The gifts and the shards from the bag come first, so that the full list at the end already has
// them.
void tellTreasures(Account& account) {
    if (!account.lastPacket) account.of<Treasures>().soughtByTen = 0;  // whoever logs in has no lost answer to hear
    giveFirst(account);
    takeFromBag(account);
    tellTruce(account);
    TreasureShreds list;
    for (const auto& [shardID, count] : account.of<Treasures>().shards) list.shreds.push_back({shardID, count});
    account.send(list);
}
const AtLogin tellsTreasures{tellTreasures};

// ---- Who has a shard

// One whom the game lets have it. His id tells his level, and whose line-up he has.
constexpr std::uint64_t idsOfLevel = 10000;

// Level and number share one ID: number 37 at level 12 is 120037. The level is raised to at least
// 1, as tellHolders asks for up to two below the player's own.
std::uint64_t systemHolder(int level) {
    return static_cast<std::uint64_t>(std::max(level, 1)) * idsOfLevel +
           static_cast<std::uint64_t>(engine::chance.between(1, otherCount));
}

std::optional<Other> findHolder(Account& account, std::uint64_t playerID) {
    if (!isSystemHolder(playerID)) return findAnybody(playerID);
    // All of them are drawn as the same imp.
    constexpr const char* names[] = {"守宝小妖", "巡山小妖", "看库小妖", "藏宝小妖", "偷油小妖", "夜行小妖"};
    // Takes apart what systemHolder put together: 120037 is number 37 at level 12. No record of
    // such holders is needed.
    const std::uint64_t number = playerID % idsOfLevel, level = playerID / idsOfLevel;
    Other holder = atLevel(otherOn(gameServerOf(account), static_cast<int>(number)), static_cast<int>(level));
    holder.playerID = playerID;
    // The number picks one of three pairs, the level one of its two names. Number 37 at level 12
    // gives index 1 * 2 + 0 = 2. Two levels in a row never share a name, whatever their numbers.
    holder.playerName = names[number % 3 * 2 + level % 2];  // another one than beside him, a level apart
    return holder;
}

// Why a player can't be robbed of it; 0 if he can.
std::uint8_t refusalOf(Account& owner, std::uint16_t shardID) {
    // Someone below the first level is reported as having a truce too. Otherwise two shards are
    // needed, so another player never takes the last one.
    if (!mayBeRobbed(owner)) return SnatchResult::truce;
    return shardsOf(owner, shardID) < 2 ? SnatchResult::lastShard : 0;
}

// Somebody of his own level: whoever really has it, if there is one, else rather not the one of the last list.
std::uint64_t playerWith(Account& account, std::uint16_t shardID) {
    constexpr int near = 5;
    const int level = account.of<Player>().info.playerLv;
    std::vector<std::uint64_t> owners;
    // Gathers those within five levels who could be robbed of this shard right now, leaving out
    // the player himself.
    for (Account* const owner : allPlayersOn(gameServerOf(account)))
        if (owner != &account && std::abs(owner->of<Player>().info.playerLv - level) <= near &&
            !refusalOf(*owner, shardID))
            owners.push_back(owner->playerID);
    if (!owners.empty()) return engine::chance.pick(owners);
    const auto& before = account.of<Treasures>().holders[shardID];
    std::uint64_t playerID = otherOfLevel(account, level).playerID;
    // After ten more draws a repeated one is accepted, so the loop ends even where there are few
    // others of that level.
    for (int draws = 0; draws < 10 && std::ranges::count(before, playerID); ++draws)
        playerID = otherOfLevel(account, level).playerID;
    return playerID;
}

void tellHolders(Account& account, const QueryTreasurePlayers& request) {
    if (!isTreasureShard(request.shardID)) return;
    const int level = account.of<Player>().info.playerLv;
    // Two imps, two levels and one level below the player, then somebody of about his own level.
    // playerWith still needs the previous list here, which is replaced only further down.
    const std::vector holders{systemHolder(level - 2), systemHolder(level - 1), playerWith(account, request.shardID)};
    TreasurePlayers list{request.shardID, {}};
    for (const std::uint64_t playerID : holders)
        if (const auto holder = findHolder(account, playerID))
            list.players.push_back(
                {playerID, holder->playerName, holder->power, holder->playerLv, headListOf(*holder)});
    // rob accepts only IDs from this list, so it has to be kept for each shard that was shown.
    account.of<Treasures>().holders[request.shardID] = holders;
    account.send(list);
}
const Serves<tellHolders> servesHolders;

// ---- Snatching

void loseShard(Account& account, std::uint16_t shardID, const std::string& thief) {
    // Needs at least one shard. Both callers make sure of two, so that the mail is right in saying
    // that one is left.
    setShards(account, shardID, shardsOf(account, shardID) - 1u);
    const std::string& name = findItemTemplate(shardID)->itemName;
    deliverMail(account, MailType::duobao,
                {.mailContent = thief + "趁您不备，抢走了一块多余的“" + name + "”。您手上还有，不耽误合成。",
                 .title = "宝物失窃"});
}

void keepShards(Account& account, const std::string& thief) {
    deliverMail(account, MailType::duobao,
                {.mailContent = thief + "想抢您的灵件，结果空手而归。", .title = "守住宝物"});
}

bool succeeds(std::uint16_t shardID, bool fromSystemHolder) {
    // A chance of 30 is met by the rolls from 1 to 30; a chance of 0 is never met.
    return engine::chance.between(1, 100) <= snatchChance(findItemTemplate(shardID)->quality, fromSystemHolder);
}

// The first one of all can't fail.
Duel fightGuided(Account& account, const Other& holder) {
    const auto foes = fightersOf(holder);
    for (const auto& foe : foes) {
        // A tenth of the health, but at least 1: 95 becomes 9, and 7 would become 0 without the
        // limit. The attack may drop to 0.
        foe->HP = std::max(foe->HP / 10, 1u);
        foe->Attack /= 10;
    }
    return fightAgainst(account, foes, holder.power);
}

void rob(Account& account, const RobTreasure& request) {
    const std::uint16_t shardID = request.shardID;
    // His client has ended his truce before it asked.
    const auto refuse = [&](std::uint8_t result) {
        tellTruce(account);
        account.send(TreasureRobbed{result});
    };
    // The holder must be on the last list shown for this shard. A player can't name somebody he
    // was never offered.
    const auto* const offered = engine::lookUp(account.of<Treasures>().holders, shardID);
    const auto holder = offered && std::ranges::count(*offered, request.playerID)
                            ? findHolder(account, request.playerID)
                            : std::nullopt;
    if (!holder) {
        tellHolders(account, {.shardID = shardID});  // what he sees is an old list
        return refuse(SnatchResult::failed);
    }
    // Null for imps and for others without an account here. They have nothing to lose and get no
    // mail.
    Account* const owner = holder->number ? nullptr : GameServer::running().findPlayer(holder->playerID);
    // Asked again because the owner may have made a truce or lost shards since the list was sent.
    // It comes before the energy is taken, so a refusal costs nothing.
    if (const std::uint8_t refusal = owner ? refusalOf(*owner, shardID) : 0) return refuse(refusal);
    if (!take(account, PlayerPoint::PT_NaiLi, energyOfDuel)) return refuse(SnatchResult::failed);

    const bool fromSystemHolder = isSystemHolder(holder->playerID);
    // Attacking anybody but an imp ends the attacker's own truce, whether he wins or not.
    if (!fromSystemHolder) account.of<Treasures>().truceEnd = 0;
    const bool guided = request.guided && shardID == guidedShard && !account.of<Treasures>().wasGuided;
    const Duel duel = guided ? fightGuided(account, *holder) : fightAgainst(account, *holder);
    std::uint8_t result = duel.won() ? SnatchResult::failed : SnatchResult::lost;
    // A won fight still needs luck, and without it the result stays failed. The guided one skips
    // the roll. It is marked as used only here, so a guided fight that was lost can be tried
    // again.
    if (duel.won() && (guided || succeeds(shardID, fromSystemHolder))) {
        result = SnatchResult::got;
        account.of<Treasures>().wasGuided |= guided;
        gainShards(account, shardID, 1, false);
        if (owner) loseShard(*owner, shardID, account.playerName);
    }
    if (!duel.won()) {
        if (owner) keepShards(*owner, account.playerName);
        // This loss is counted before the comparison. The first consoledSnatches losses cost only
        // the energy taken at the start; from the next one on, each takes the same amount again.
        countUse(account, TimesCDType::TCDT_Snatch);
        if (timesUsed(account, TimesCDType::TCDT_Snatch) > consoledSnatches)
            take(account, PlayerPoint::PT_NaiLi, energyOfDuel);
    }
    count(account, Deed::snatched);
    account.send(TreasureRobbed{result});
    showDuel(account, duel);
}
const Serves<rob> servesSnatches;

void snatchTen(Account& account, const SnatchTen& request) {
    Treasures& treasures = account.of<Treasures>();
    // After a reconnection the stored answer is repeated, so that the same ten tries aren't paid
    // for and drawn twice.
    if (account.lastPacket == Reconnect::packetID && request.shardID == treasures.soughtByTen)
        return account.send(treasures.lastTen);
    SnatchedTen answer;
    const bool mayTry = isTreasureShard(request.shardID) && account.of<Player>().info.playerLv >= snatchTenLevel;
    // Stops at the first shard, after ten tries, or when the energy runs out. The payment is the
    // last condition, so none is taken for a try that won't happen.
    while (mayTry && answer.attempts < 10 && !answer.shardID && take(account, PlayerPoint::PT_NaiLi, energyOfDuel)) {
        ++answer.attempts;
        // Each try brings a lot, also one that wins no shard.
        answer.prizeIDs.push_back(drawLot(account));
        if (succeeds(request.shardID, true)) answer.shardID = request.shardID;
    }
    if (answer.shardID) gainShards(account, answer.shardID, 1, true);  // whoever hasn't waited for the answer sees it
    if (answer.attempts) count(account, Deed::snatched, answer.attempts);
    treasures.soughtByTen = request.shardID;
    treasures.lastTen = answer;
    account.send(answer);
}
const Serves<snatchTen> servesTen;

// Once a day somebody comes for a shard that the player has twice; not at once, so that a truce can send him away.
void beRobbed(Account& account) {
    constexpr int morning = 8, heartbeats = 30;  // until he comes, on average
    // From eight in the morning on, each heartbeat has one chance in thirty until the day's visit
    // has taken place.
    if (account.of<Treasures>().robbedDay == gameDay() || account.of<Player>().info.playerLv < firstLevel ||
        engine::clock::now() < atHour(gameDay(), morning) || engine::chance.between(1, heartbeats) > 1)
        return;
    std::vector<std::uint16_t> spare;
    for (const auto& [shardID, count] : account.of<Treasures>().shards)
        if (count > 1) spare.push_back(shardID);
    // The day isn't marked yet, so the thief may still come later today if a shard becomes spare.
    if (spare.empty()) return;
    account.of<Treasures>().robbedDay = gameDay();
    const Other& thief = otherOfLevel(account, account.of<Player>().info.playerLv);
    // A truce is looked at first and spares the fight. Either way the day is used up, and the
    // player gets a mail.
    if (hasTruce(account) || beats(account, thief)) return keepShards(account, thief.playerName);
    loseShard(account, engine::chance.pick(spare), thief.playerName);
}
const AtHeartbeat isRobbed{beRobbed};

// ---- Composing, truces

// Item templates have all numbers from 1 on.
std::vector<std::uint16_t> partsOf(std::uint16_t treasureID) {
    std::vector<std::uint16_t> parts;
    // Stops at the first number without a template, which is why the numbers must have no gaps.
    for (std::uint16_t id = 1; const ItemTemplateRow* const item = findItemTemplate(id); ++id)
        if (item->hechengwu == treasureID && isTreasureShard(id)) parts.push_back(id);
    return parts;
}

void compose(Account& account, const CompoundTreasure& request) {
    const std::vector<std::uint16_t> parts = partsOf(request.treasureID);
    // The test for an empty list is needed because all_of is true for one: an item that isn't made
    // of shards would otherwise be given for nothing.
    if (!parts.empty() && std::ranges::all_of(parts, [&](auto part) { return shardsOf(account, part) > 0; })) {
        // The treasure is given before the shards are used, so a full bag costs none. The answer
        // at the end is sent in each case.
        if (give(account, items(request.treasureID, 1))) {
            for (const std::uint16_t part : parts) setShards(account, part, shardsOf(account, part) - 1u);
            tellLuck(account, LuckKind::composed, {GetGameItemType::Item, request.treasureID});
        } else {
            account.send(BagNoEnough{1});
        }
    }
    account.send(TreasureCompounded{request.treasureID});
}
const Serves<compose> servesComposing;

void protect(Account& account, const Protect& request) {
    constexpr std::int64_t truceSeconds = 2 * 3600;
    std::int64_t end = account.of<Treasures>().truceEnd;
    // A running truce is lengthened, one that is over starts from now: with half an hour left, two
    // and a half hours result. If the payment fails or the kind is unknown, the end stays as it
    // was and is sent all the same.
    if (request.kind == Protect::token
            ? take(account, items(truceToken, 1))
            : request.kind == Protect::ingots && take(account, PlayerPoint::PT_YuanBao, truceIngots))
        end = std::max(end, engine::clock::now()) + truceSeconds;
    account.of<Treasures>().truceEnd = end;
    account.send(Protected{static_cast<std::uint32_t>(end)});
}
const Serves<protect> servesTruces;

}  // namespace

bool isTreasureShard(std::uint16_t templateID) {
    const ItemTemplateRow* const item = findItemTemplate(templateID);
    return item && item->type == ItemType::Shred && item->subType == ShredType::ShredType_BaoWu;
}

bool isKeptForTutorial(Account& account, std::uint16_t templateID) {
    // Ends with the gift of the first shard in giveFirst, not with the guided snatch itself.
    return templateID == guidedShard && !account.of<Treasures>().hasFirst;
}

// The ID isn't checked here; callers make sure that it is a shard. The sum is made in 32 bits and
// cut only by setShards, so 200 and 100 end as 255.
void gainShards(Account& account, std::uint16_t shardID, std::uint32_t count, bool show) {
    setShards(account, shardID, shardsOf(account, shardID) + count, show);
}

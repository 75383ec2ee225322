/*
 * Changes what a player owns and tells his client. Costs pass has before take removes anything;
 * gains pass the room checks in give, or go past them in giveWon. Every change of a point here
 * ends in setPoint, which limits and sends it, while exp goes through gainExp first to become
 * levels. Stamina and energy regrow from timestamps, at heartbeats and before pushPlayer sends the
 * record. That function brings derived fields up to date, then sends record, partners and bag
 * before the login hooks run.
 */
#include "server/player.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "model/duelRules.h"
#include "model/roleRules.h"
#include "model/shopRules.h"
#include "model/tables/itemTables.h"
#include "model/tables/shopTables.h"
#include "server/arena.h"
#include "server/bag.h"
#include "server/festival.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/playerWord.h"
#include "server/times.h"

template struct Parts::KindOf<Player>;

namespace {

const engine::GameTable<&ExpTemplate::level> levels{"xml/exptemplate.xml"};
const engine::GameList<VipExpRow> vipLevels{"xml/vipexp.xml"};

// Since when stamina and energy have been growing.
struct Growth {
    // Zero means not started yet: grow then begins at the present moment instead of paying out the
    // time since the epoch.
    std::int64_t since = 0, naiLiSince = 0;
};

// The cost of leaving a level stands in the row of the next one: for level 1 it is read from row
// 2. Zero means there is no next row, which ends the climb in gainExp.
std::uint32_t expToLeave(int level) {
    const ExpTemplate* const next = levels.find(static_cast<std::uint32_t>(level + 1));
    return next ? next->exp : 0;
}

// The value, or as much of it as the record can tell.
void setPoint(Account& account, int point, std::uint64_t value, bool show) {
    // The lambda gets each field in its own type, so the limit fits the field: one of 16 bits
    // stops at 65535 instead of wrapping round.
    eachPoint(account.of<Player>().info, [&](int kind, auto& field) {
        if (kind != point) return;
        field = static_cast<std::remove_reference_t<decltype(field)>>(
            std::min<std::uint64_t>(value, std::numeric_limits<std::remove_reference_t<decltype(field)>>::max()));
        account.send(packet::PlayerPointValue{static_cast<std::uint8_t>(point), field, show});
    });
    // The VIP level follows from the VIP exp, so it is worked out again whenever that changes,
    // from the value as it was stored after limiting.
    if (point != PlayerPoint::PT_VipExp) return;
    const int vipLevel = levelByVipExp(*vipLevels, pointOf(account, point));
    if (vipLevel != account.of<Player>().info.vipLevel) changeVipLevel(account, vipLevel);
}

// Exp held is what was gathered within the present level. If leaving this level costs 100 and the
// next 120, then 80 held and 100 gained make 180: one level up, 80 left. A large gain may bring
// several levels, each with its own ingots and energy. The hooks run once, at the end, when level
// and exp are both final.
void gainExp(Account& account, std::uint64_t gain, bool show) {
    packet::UserInfo& info = account.of<Player>().info;
    std::uint64_t exp = info.exp + gain;
    const int before = info.playerLv;
    for (; expToLeave(info.playerLv) && exp >= expToLeave(info.playerLv); ++info.playerLv) {
        exp -= expToLeave(info.playerLv);
        givePoint(account, PlayerPoint::PT_YuanBao, ingotsForLevel, false);
        givePoint(account, PlayerPoint::PT_NaiLi, energyForLevel, false);
    }
    info.maxExp = expToLeave(info.playerLv);
    if (info.playerLv > before) account.send(packet::PlayerUpgradeNotice{info.playerLv});
    setPoint(account, PlayerPoint::PT_Exp, exp, show);
    if (info.playerLv > before) AtLevelUp::callAll(account);
}

}  // namespace

// A point that eachPoint doesn't offer reads as 0.
std::uint32_t pointOf(Account& account, int point) {
    std::uint32_t value = 0;
    eachPoint(account.of<Player>().info, [&](int kind, std::uint32_t held) {
        if (kind == point) value = held;
    });
    return value;
}

bool has(Account& account, const packet::Reward& cost) {
    switch (cost.type) {
        case GetGameItemType::Item:
            return countItem(account, cost.itemID) >= cost.number;
        case GetGameItemType::PartnerShred:
            return shredsOf(account, cost.itemID) >= cost.number;
        case GetGameItemType::Point:
            return pointOf(account, cost.itemID) >= cost.number;
        // Whole partners can't be a cost, so take refuses them too.
        default:
            return false;
    }
}

bool take(Account& account, const packet::Reward& cost) {
    if (!has(account, cost)) return false;
    // A cost of nothing succeeds without sending anything, but only for a type that has accepts.
    if (cost.number == 0) return true;
    if (cost.type == GetGameItemType::Item)
        takeItem(account, cost.itemID, cost.number);
    else if (cost.type == GetGameItemType::PartnerShred)
        setShreds(account, cost.itemID, shredsOf(account, cost.itemID) - cost.number);
    else
        setPoint(account, cost.itemID, pointOf(account, cost.itemID) - cost.number, false);
    if (cost.type == GetGameItemType::Point && cost.itemID == PlayerPoint::PT_YuanBao)
        countSpending(account, cost.number);
    return true;
}

bool take(Account& account, int point, std::uint32_t amount) {
    return take(account, {GetGameItemType::Point, static_cast<std::uint16_t>(point), amount});
}

// The sum is made in 64 bits, so it can't wrap before it is compared. A 16-bit field holding 65530
// has no room for 10 more, since 65540 is above 65535. Gains that aren't points leave the answer
// at true.
bool pointHasRoom(Account& account, const packet::Reward& gain) {
    bool hasRoom = true;
    eachPoint(account.of<Player>().info, [&](int kind, auto held) {
        if (gain.type == GetGameItemType::Point && gain.itemID == kind)
            hasRoom = std::uint64_t{held} + gain.number <= std::numeric_limits<decltype(held)>::max();
    });
    return hasRoom;
}

void givePoint(Account& account, int point, std::uint32_t amount, bool show) {
    if (point == PlayerPoint::PT_Exp)
        gainExp(account, amount, show);
    else
        setPoint(account, point, std::uint64_t{pointOf(account, point)} + amount, show);
}

void giveWon(Account& account, const std::vector<packet::Reward>& gains) {
    for (const auto& [type, id, number] : gains) {
        if (type == GetGameItemType::Item) addItem(account, id, number, false, true);
        if (type == GetGameItemType::PartnerShred) setShreds(account, id, shredsOf(account, id) + number);
        if (type == GetGameItemType::Point) givePoint(account, id, number, false);
    }
}

bool give(Account& account, const std::vector<packet::Reward>& gains, bool show) {
    // Both checks see the whole list before the first gain is handed out, so a refusal leaves
    // nothing half given. Points aren't asked about here; a caller who minds the limit asks
    // pointHasRoom.
    if (!bagHasRoom(account, gains) || !partnersHaveRoom(account, gains)) return false;
    for (const auto& [type, id, number] : gains) switch (type) {
            case GetGameItemType::Item:
                addItem(account, id, number, show);
                break;
            case GetGameItemType::Partner:
                for (std::uint32_t i = 0; i < number; ++i) addPartner(account, id, show);
                break;
            case GetGameItemType::PartnerShred:
                setShreds(account, id, shredsOf(account, id) + number, show);
                break;
            case GetGameItemType::Point:
                givePoint(account, id, number, show);
                break;
        }
    return true;
}

bool give(Account& account, const packet::Reward& gain, bool show) {
    return give(account, std::vector<packet::Reward>{gain}, show);
}

// Turns the time since the last growth into whole points. At 360 seconds for one, 1000 seconds
// bring 2 points and move since on by 720, so the other 280 count towards the next. While nothing
// is missing, since moves along with the clock, and time spent full earns nothing later.
static void grow(Account& account, int point, std::int64_t& since, std::int64_t secondsForOne, std::int64_t most) {
    const std::int64_t now = engine::clock::now();
    const std::int64_t missing = most - pointOf(account, point);
    if (missing <= 0 || !since || since > now) since = now;  // the clock may have been ahead
    const std::int64_t grown = std::min(missing, (now - since) / secondsForOne);
    // An unfinished point leaves since where it was; moving it here would mean that frequent calls
    // never let anything grow.
    if (grown <= 0) return;
    since = grown < missing ? since + grown * secondsForOne : now;  // what had no room doesn't come later
    givePoint(account, point, static_cast<std::uint32_t>(grown), false);
}

void growTiLi(Account& account) { grow(account, PlayerPoint::PT_TiLi, account.of<Growth>().since, 360, fullStamina); }
// Constructing it adds it to the list of its moment. The head of that list is constinit, so it is
// ready whichever file starts first.
static const AtHeartbeat growsTiLi{growTiLi};

void growNaiLi(Account& account) {
    grow(account, PlayerPoint::PT_NaiLi, account.of<Growth>().naiLiSince, 720, fullEnergy);
}
static const AtHeartbeat growsNaiLi{growNaiLi};

void pushPlayer(Account& account) {
    growTiLi(account);
    growNaiLi(account);
    refreshPartners(account);  // the game's tables may have changed since he was here
    Player& player = account.of<Player>();
    // These fields are filled in anew at each send, because they are kept elsewhere or follow from
    // tables and partners. Power comes after refreshPartners, so that it is reckoned from partners
    // that are up to date.
    player.info.playerID = account.playerID;
    player.info.playerName = account.playerName;
    player.info.maxExp = expToLeave(player.info.playerLv);
    player.info.power = powerOf(account);
    player.info.areaRank = arenaRankOf(account);
    account.send(player.info);
    account.send(packet::PlayerHeadImage{player.headImageID});
    sendPartners(account);
    sendBag(account);
    sendTimes(account);
    AtLogin::callAll(account);
}

namespace {

void answerQuery(Account& account, const packet::QueryPlayerInfo&) { pushPlayer(account); }
const Serves<answerQuery> servesQuery;

// What is bought may lift the value above the limit of natural growth; grow then waits until it
// has fallen below that again. Any kind other than naiLi buys stamina.
void buyTiLi(Account& account, const packet::BuyTiLi& request) {
    const bool naiLi = request.kind == packet::BuyTiLi::naiLi;
    if (!useTimes(account, naiLi ? TimesCDType::TCDT_BuyNaiLi : TimesCDType::TCDT_BuyTiLi)) return;
    givePoint(account, naiLi ? PlayerPoint::PT_NaiLi : PlayerPoint::PT_TiLi, naiLi ? boughtEnergy : boughtStamina);
}
const Serves<buyTiLi> servesTiLi;

// For scripts: `server give 3 126 5` (a GetGameItemType, an id and a count). With `quietly` after it no notices rise.
const PlayerWord giveWord("give", [](Account& account, const auto& words) {
    // A missing word or one that is no number throws, before anything is given.
    const auto number = [&](std::size_t index) { return static_cast<std::uint32_t>(std::stoul(words.at(index))); };
    const packet::Reward gain{static_cast<std::uint8_t>(number(0)), static_cast<std::uint16_t>(number(1)), number(2)};
    if (!give(account, gain, words.size() == 3)) throw std::runtime_error("no room for it");
});

}  // namespace

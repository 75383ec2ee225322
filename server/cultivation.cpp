// The valley of the cultivators. Thirty others sit there, each for a while; what they and the player lose to robbers is
// gone at the end.
#include "model/packets/cultivation.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/cultivationRules.h"
#include "server/bag.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/quests.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

// otherAt, start, rob and payWhatIsOver dereference what find returns, so the table needs a row
// for every cushion from 1 to bestCushion.
const engine::GameTable<&XiuXianRow::xiuXianID> cushions{"xml/xiuxiantemplate.xml"};

// What remains is these minus what was suffered, cast to a byte. It can't wrap below zero, because
// rob, curse and beRobbed look at what is left before countRaid adds one.
constexpr int mostRobbers = 3, mostCurses = 5;

// One sitting, from start to payment. paid is true at first, so a new player is owed nothing and
// may begin; it is false from start until payWhatIsOver. cushion is the one in use, while
// curXiuXianID in the player's info is the one for the next sitting.
struct Cultivation {
    std::uint8_t blessing = 0, cushion = 1;
    std::int64_t start = 0, end = 0;
    bool paid = true;
    std::vector<int> robbed;  // percents that robbers have taken
    int curses = 0;
    int searches = 0;  // each brings others before him

    // payWhatIsOver looks the cushion up without a check, so an id that the table doesn't have
    // falls back to the first one.
    void forgetUnknown() {
        if (!cushions.find(cushion)) cushion = 1;
    }
};
// On the whole server: what was done to others, until they end, and who has brought the Buddha.
struct Valley {
    // end tells which sitting the counts belong to. Once the other's sitting has a different end,
    // otherAt takes them as zero, so old entries needn't be cleared.
    struct Done {
        std::int64_t end = 0;
        int robbed = 0, cursed = 0;
    };
    std::map<std::uint64_t, Done> others;
    // Stays listed for a day after its end, so that buddhasOver can count it for a sitting paid
    // later. Whoever wants those present now must compare end with the clock.
    struct Buddha {
        std::uint16_t serverID = 0;
        std::uint64_t playerID = 0;
        std::int64_t start = 0, end = 0;
    };
    std::vector<Buddha> buddhas;
};
Valley& valley() { return GameServer::running().of<Valley>(); }

std::int64_t now() { return engine::clock::now(); }
bool runs(const Cultivation& own) { return !own.paid && now() < own.end; }

// ---- Others

// Each of the places that a player sees has its own turns, in which somebody sits there.
constexpr int places = 30;
// Nothing about who sits where is stored: the row follows from the time, the place, the server,
// the player's level and his searches. So findCultivator can work out again what listPlayers sent.
// A new turn, level or search in between may put somebody else there.
XiuXianPlayers::Row otherAt(Account& account, int place) {
    constexpr std::int64_t turnLasts = 3 * 3600;
    // The shift lets the places change six minutes apart instead of all at once. With place 10 it
    // is 3600: at second 10000 the turn is 13600 / 10800 = 1, which began at 10800 - 3600 = 7200
    // and lasts until 18000.
    const std::int64_t shift = place * 360, turn = (now() + shift) / turnLasts;
    const std::uint16_t serverID = gameServerOf(account);
    // The factor 64 is above the number of places, so on one server no two pairs of turn and place
    // share a seed.
    engine::Random ofPlace(static_cast<std::uint64_t>(turn * 64 + place + serverID * 100019));
    // Most are about as strong as the player: a raid on the weak brings little. The strongest are few.
    const int first = std::min(firstOtherOfLevel(account.of<Player>().info.playerLv + 2), otherCount / 4),
              candidates = std::max(5, first / 10);
    // A search moves every place on to the next candidate of its own block, and the remainder
    // below leads back to the block's beginning: 17 drawn of 20 plus 5 searches gives 22, so
    // candidate 2.
    const std::int64_t candidate = ofPlace.between(0, candidates - 1) + account.of<Cultivation>().searches;
    // The blocks don't overlap, so nobody sits in two places at once. The cap at a quarter keeps
    // the index in range: with 4000 others, first is at most 1000 and a block 100 long, and the
    // last index is 1000 + 29 * 100 + 99 = 3999.
    const Other& other = otherOn(serverID, first + place * candidates + static_cast<int>(candidate % candidates));
    // Seeded by the other and the turn, not by the player, so whoever meets him in this turn finds
    // him on the same cushion.
    engine::Random his(other.playerID + static_cast<std::uint64_t>(turn));
    const auto cushion = static_cast<std::uint8_t>(his.between(1, bestCushion));
    // useTime is in minutes. A sitting may end before the turn does; the row is returned all the
    // same, and callers have to check EndTime.
    const std::int64_t start = turn * turnLasts - shift,
                       end = start + cushions.find(cushion)->useTime * std::int64_t{60};
    const Valley::Done* const done = engine::lookUp(valley().others, other.playerID);
    const Valley::Done suffered = done && done->end == end ? *done : Valley::Done{};
    return {other.playerID,
            other.playerName,
            other.playerLv,
            other.headImageID,
            cushion,
            static_cast<std::uint8_t>(mostRobbers - suffered.robbed),
            static_cast<std::uint8_t>(mostCurses - suffered.cursed),
            static_cast<std::uint32_t>(end)};
}

// Doesn't ask whether he sits there now. After payment the row still shows the last sitting's end
// and losses, until start replaces them.
XiuXianPlayers::Row told(Account& account) {
    const Cultivation& own = account.of<Cultivation>();
    const auto player = findAnybody(account.playerID);
    return {account.playerID,
            account.playerName,
            player->playerLv,
            player->headImageID,
            own.cushion,
            static_cast<std::uint8_t>(mostRobbers - static_cast<int>(own.robbed.size())),
            static_cast<std::uint8_t>(mostCurses - own.curses),
            static_cast<std::uint32_t>(own.end)};
}

// Whom the player sees there.
std::optional<XiuXianPlayers::Row> findCultivator(Account& account, std::uint64_t playerID) {
    // Also finds others whose sitting is over, so rob and curse check the end themselves. Real
    // players, further down, are found only while theirs runs and on the same server.
    for (int place = 0; place < places; ++place)
        if (const XiuXianPlayers::Row row = otherAt(account, place); row.PlayerID == playerID) return row;
    Account* const other = GameServer::running().findPlayer(playerID);
    if (other && gameServerOf(*other) == gameServerOf(account) && runs(other->of<Cultivation>())) return told(*other);
    return std::nullopt;
}

// ---- What the player is told

void sendSelf(Account& account) {
    const XiuXianPlayers::Row own = told(account);
    account.send(UpdateXiuXianPlayer{own.partner, own.XiuXianID, own.RemainDJTimes, own.RemainZZTimes, own.EndTime});
}

// The list covers all servers and also those who have left, hence both conditions. A Buddha whose
// player can't be found is left out.
void sendBuddhas(Account& account) {
    FoZuList list;
    for (const Valley::Buddha& buddha : valley().buddhas)
        if (buddha.serverID == gameServerOf(account) && buddha.end > now())
            if (const auto player = findAnybody(buddha.playerID))
                list.list.push_back({buddha.playerID, player->playerName, static_cast<std::uint32_t>(buddha.end)});
    account.send(list);
}

// The search is counted before the rows are made, so this answer already shows the new faces.
// Without a use left the player gets the list he had.
void listPlayers(Account& account, const QueryXiuXianPlayers& request) {
    if (request.mode == QueryXiuXianPlayers::others && useTimes(account, TCDT_XiuXianPlayerList))
        ++account.of<Cultivation>().searches;
    XiuXianPlayers list;
    constexpr std::size_t most = 30;
    for (Account* const other : allPlayersOn(gameServerOf(account)))
        if (other != &account && runs(other->of<Cultivation>()) && list.players.size() < most)
            list.players.push_back(told(*other));
    // Others only fill what real players leave free of the 30 rows.
    for (int place = 0; place < places && list.players.size() < most; ++place)
        if (const XiuXianPlayers::Row row = otherAt(account, place); row.EndTime > now()) list.players.push_back(row);
    account.send(list);
    sendBuddhas(account);
}
const Serves<listPlayers> servesPlayers;

// ---- The player's own

void sendCushion(Account& account) {
    account.send(ZuoDianRefreshed{account.of<Player>().info.curXiuXianID});
    account.send(Blessing{account.of<Cultivation>().blessing});
}

// How long the Buddhas have preached meanwhile doesn't count, only that they came.
int buddhasOver(Account& account, const Cultivation& own) {
    return static_cast<int>(std::ranges::count_if(valley().buddhas, [&](const Valley::Buddha& buddha) {
        // Any overlap counts. For a sitting from 1000 to 4600, a Buddha who left at 1001 counts
        // and one who left at 1000 doesn't.
        return buddha.serverID == gameServerOf(account) && buddha.start < own.end && buddha.end > own.start;
    }));
}

// Pays a finished sitting once and does nothing otherwise. The handlers that change the cushion,
// the blessing or the sitting call it first, so that their change goes to the right sitting.
void payWhatIsOver(Account& account) {
    Cultivation& own = account.of<Cultivation>();
    const bool hasBegun = own.start <= now();  // unless the clock was ahead
    // If the start lies in the future, the clock has been set back; then it pays at once rather
    // than keep the player waiting.
    if (own.paid || (hasBegun && now() < own.end)) return;
    own.paid = true;
    const XiuXianRow& row = *cushions.find(own.cushion);
    // Gains and losses are both percents of the plain amount, so robbers take nothing of what
    // Buddhas and blessing add. For 1000 coins with two Buddhas and a blessing of 30 it is 1500;
    // two curses and robbers with 20 and 10 percent cost 400, which leaves 1100.
    const int more = 100 + 10 * std::min(buddhasOver(account, own), mostBuddhas) + own.blessing;
    int lost = 5 * own.curses;
    for (const int share : own.robbed) lost += share;
    const auto paid = [&](std::uint32_t amount) {
        // In 64 bits, since the product may exceed 32. The lower bound of 0 matters because a
        // negative result would become a huge unsigned amount.
        const std::int64_t whole = std::int64_t{amount} * more / 100;
        return static_cast<std::uint32_t>(std::max<std::int64_t>(0, whole - std::int64_t{amount} * lost / 100));
    };
    putIntoGiftBox(
        account,
        {points(PlayerPoint::PT_GameToken, paid(row.tongQian)), points(PlayerPoint::PT_YuPai, paid(row.yuPai))},
        "修仙所得");
    // Blessing and cushion are used up with the sitting; the next begins on cushion 1 unless the
    // player improves it.
    own.blessing = 0;
    account.of<Player>().info.curXiuXianID = 1;
    sendCushion(account);
}
const AtHeartbeat paysInTime{payWhatIsOver};
const AtLogin tellsAtLogin{[](Account& account) {
    payWhatIsOver(account);
    sendSelf(account);
    account.send(Blessing{account.of<Cultivation>().blessing});
}};
void complete(Account& account, const CompleteXiuXian&) {
    Cultivation& own = account.of<Cultivation>();
    // Anything earlier than that last second is ignored, and the heartbeat pays in time.
    if (own.end == now() + 1) own.end = now();  // the client's clock may be a second ahead
    payWhatIsOver(account);
}
const Serves<complete> servesCompletion;

void start(Account& account, const StartXiuXian&) {
    payWhatIsOver(account);
    Cultivation& own = account.of<Cultivation>();
    // paid is asked first, so a request during a sitting costs no use.
    if (own.paid && useTimes(account, TCDT_XiuXianStart)) {
        const std::uint8_t cushion = account.of<Player>().info.curXiuXianID;
        // What isn't named here goes back to its default: the robbers and curses of the last
        // sitting are forgotten. Blessing and searches have to be carried over by hand.
        own = {.blessing = own.blessing,
               .cushion = cushion,
               .start = now(),
               .end = now() + cushions.find(cushion)->useTime * std::int64_t{60},
               .paid = false,
               .searches = own.searches};
        count(account, Deed::cultivated);
    }
    sendSelf(account);
    account.send(XiuXianStarted{});
}
const Serves<start> servesStart;

// No draw makes it worse.
void refreshCushion(Account& account, const RefreshZuoDian& request) {
    payWhatIsOver(account);  // or its end would take what is bought for the next one
    std::uint8_t& cushion = account.of<Player>().info.curXiuXianID;
    if (cushion < bestCushion) {
        // The price is gone even if the draw fails. At the best cushion nothing is taken.
        const bool pays =
            request.itemID ? take(account, items(cushionCharm, 1)) : useTimes(account, TCDT_XiuXianRefreshCushion);
        constexpr int better = 55;  // of a hundred
        if (pays && engine::chance.between(1, 100) <= better) ++cushion;
    }
    account.send(ZuoDianRefreshed{cushion});
}
const Serves<refreshCushion> servesCushions;

const BagItem* findItem(Account& account, std::uint32_t itemID) {
    for (const auto& [pos, row] : bagItems(account))
        if (row.item.itemID == itemID) return &row;
    return nullptr;
}

// A charm that would bring nothing better stays in the bag.
void summonCushion(Account& account, const ZhaoHuanZuoDian& request) {
    payWhatIsOver(account);
    std::uint8_t& cushion = account.of<Player>().info.curXiuXianID;
    const BagItem* const charm = findItem(account, request.itemID);
    // Turns the template's id back into the number of the seat. Without such an item it is 0,
    // which the range below refuses.
    const int seat = charm ? charm->item.templateID - charmFor(0) : 0;
    if (seat >= 1 && seat <= 3 && cushionOf(seat) > cushion && take(account, items(charmFor(seat), 1)))
        cushion = static_cast<std::uint8_t>(cushionOf(seat));
    account.send(ZuoDianSummoned{cushion});
}
const Serves<summonCushion> servesCharms;

// The blessing is read at payment, so it also helps a sitting that already runs. Without one it
// waits for the next.
void bless(Account& account, const ZhuFu&) {
    payWhatIsOver(account);
    std::uint8_t& blessing = account.of<Cultivation>().blessing;
    if (blessing < mostBlessing && useTimes(account, TCDT_XiuXianWish))
        blessing = static_cast<std::uint8_t>(blessing + 10);
    account.send(Blessing{blessing});
}
const Serves<bless> servesBlessing;

// ---- What one does to others

FoZuSummoned::Result summonBuddha(Account& account) {
    auto& buddhas = valley().buddhas;
    // Erasing keeps the order of arrival, so the first one found present below is the one who came
    // first.
    std::erase_if(buddhas, [](const Valley::Buddha& buddha) { return buddha.end + 86400 < now(); });
    const auto here = [&](const Valley::Buddha& buddha) {
        return buddha.serverID == gameServerOf(account) && buddha.end > now();
    };
    if (account.of<Player>().info.vipLevel < buddhaVipLevel) return FoZuSummoned::refused;
    // Only asks. The use is spent after the last reason to refuse, so a player who preaches
    // already loses none.
    if (!timesLeft(account, TCDT_XiuXianFoZu)) return FoZuSummoned::noTimes;
    if (std::ranges::any_of(buddhas,
                            [&](const auto& buddha) { return here(buddha) && buddha.playerID == account.playerID; }))
        return FoZuSummoned::preaches;
    if (!useTimes(account, TCDT_XiuXianFoZu)) return FoZuSummoned::refused;
    // The one who came first makes room for a fourth.
    if (std::ranges::count_if(buddhas, here) >= mostBuddhas) std::ranges::find_if(buddhas, here)->end = now();
    constexpr std::int64_t stays = 2 * 3600;
    buddhas.push_back({gameServerOf(account), account.playerID, now(), now() + stays});
    for (Account* const each : playersOn(gameServerOf(account))) sendBuddhas(*each);
    return FoZuSummoned::came;
}
void callBuddha(Account& account, const ZhaoHuanFoZu&) { account.send(FoZuSummoned{summonBuddha(account)}); }
const Serves<callBuddha> servesBuddhas;

// The caller must have made sure that the victim sits and has raids or curses left. For one of the
// others only the number is kept, as nobody pays him; a real player's shares are kept for
// payWhatIsOver.
void countRaid(const XiuXianPlayers::Row& victim, int share, bool curse, const std::string& by) {
    Account* const account = GameServer::running().findPlayer(victim.PlayerID);
    if (!account) {
        Valley::Done& done = valley().others[victim.PlayerID];
        // Counts of an earlier sitting start again from zero.
        if (done.end != victim.EndTime) done = {victim.EndTime};
        ++(curse ? done.cursed : done.robbed);
        return;
    }
    Cultivation& own = account->of<Cultivation>();
    if (curse)
        ++own.curses;
    else
        own.robbed.push_back(share);
    sendSelf(*account);
    // The words must match what payWhatIsOver subtracts: 20 percent is two tenths, 10 one tenth, 5
    // half a tenth. A curse costs 5 there, hence the half in its mail.
    const std::string stolen = share >= 20 ? "两成" : share >= 10 ? "一成" : "半成";
    deliverMail(*account, MailType::xiuxian,
                {.mailContent = curse ? by + "诅咒了您的修仙，所得少了半成。"
                                      : by + "打劫了正在修仙的您，抢走了" + stolen + "所得。",
                 .title = curse ? "修仙被诅咒" : "修仙被打劫"});
}

void tellRepelled(Account& account, const std::string& robber) {
    deliverMail(account, MailType::xiuxian,
                {.mailContent = robber + "想打劫正在修仙的您，被您的伙伴赶走了。", .title = "赶走劫匪"});
}

// The robber gets his share at once, while a real victim loses it when his sitting is paid. Both
// reckon from the plain amounts of the victim's cushion.
void rob(Account& account, const DaJie& request) {
    const auto victim = findCultivator(account, request.playerID);
    const auto refuse = [&](DaJieAnswer::Result result) {
        account.send(DaJieAnswer{result, request.playerID, victim ? victim->RemainDJTimes : std::uint8_t{0}});
    };
    if (!victim || victim->EndTime <= now()) return refuse(DaJieAnswer::isOver);
    // useTimes comes last, so a refused raid costs nothing. From here on the use is spent, whoever
    // wins.
    if (!victim->RemainDJTimes || request.playerID == account.playerID || !useTimes(account, TCDT_XiuXianRobbe))
        return refuse(DaJieAnswer::tooOften);
    const Duel duel = fightAgainst(account, *findAnybody(request.playerID), Lots::none);
    // Both stay empty after a defeat and go to showDuel like that.
    Reward coins, jade;
    if (duel.won()) {
        const int share = robbedShare(account.of<Player>().info.playerLv, victim->Lv);
        const XiuXianRow& row = *cushions.find(victim->XiuXianID);
        coins = points(PlayerPoint::PT_GameToken, shareOf(row.tongQian, share));
        jade = points(PlayerPoint::PT_YuPai, shareOf(row.yuPai, share));
        give(account, {coins, jade}, false);
        countRaid(*victim, share, false, account.playerName);
    } else if (Account* const defender = GameServer::running().findPlayer(request.playerID)) {
        tellRepelled(*defender, account.playerName);
    }
    // victim was copied before the fight, so a raid that succeeded is subtracted here.
    account.send(DaJieAnswer{DaJieAnswer::fights, request.playerID,
                             static_cast<std::uint8_t>(victim->RemainDJTimes - duel.won())});
    count(account, Deed::robbed);
    showDuel(account, duel, jade, coins);
}
const Serves<rob> servesRaids;

void curse(Account& account, const ZuZhou& request) {
    const auto victim = findCultivator(account, request.playerID);
    if (!victim || victim->EndTime <= now()) return account.send(ZuZhouAnswer{request.playerID, ZuZhouAnswer::isOver});
    // The answer's second field holds either this number or isOver. If the curse isn't allowed,
    // the number goes back unchanged.
    std::uint8_t left = victim->RemainZZTimes;
    if (left && request.playerID != account.playerID && useTimes(account, TCDT_XiuXianCursed)) {
        countRaid(*victim, 0, true, account.playerName);
        --left;
    }
    account.send(ZuZhouAnswer{request.playerID, left});
}
const Serves<curse> servesCurses;

// Others come to the player too. `server rob` sends one at once.
void beRobbed(Account& account) {
    const Cultivation& own = account.of<Cultivation>();
    if (!runs(own) || own.robbed.size() >= mostRobbers) return;
    const int level = account.of<Player>().info.playerLv;
    const Other& robber = otherOfLevel(account, level);
    if (beats(account, robber)) return tellRepelled(account, robber.playerName);
    // robbedShare takes the robber's level first, then the victim's, as in rob.
    countRaid(told(account), robbedShare(robber.playerLv, level), false, robber.playerName);
}
const AtHeartbeat robbersCome{[](Account& account) {
    constexpr int oneOf = 80;
    // The draw comes at every heartbeat, whether or not the player sits there; beRobbed sorts that
    // out.
    if (engine::chance.between(1, oneOf) == 1) beRobbed(account);
}};
// Skips the draw, but not the conditions: without a running sitting, or after three robbers,
// nothing happens.
const PlayerWord robWord("rob", [](Account& account, const auto&) { beRobbed(account); });

}  // namespace

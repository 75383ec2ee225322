// The garden where partners meditate. Ten of its sixteen places are taken by others, who come and go.
#include "server/garden.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>

#include "engine/clock.h"
#include "engine/random.h"
#include "model/gardenRules.h"
#include "model/lineUpText.h"
#include "model/packets/garden.h"
#include "server/bag.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/quests.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

// What is kept of a player's latest sitting. Hall 0 means that he sits alone, outside the places
// others can see. The hall, place and end stay set after payment, because holderOf still reads
// from them who left a place and when. It starts as paid, since nothing is owed before the first
// sitting.
struct Meditation {
    std::array<std::uint32_t, 2> partnerIDs{};
    std::int64_t start = 0, end = 0;  // of the last one
    bool paid = true;
    std::uint8_t hall = 0, place = 0;
    std::int64_t protectedUntil = 0;
    int robberDay = 0;
    std::uint64_t takenBy = 0;  // his place, by somebody whom the server plays
};

// Who sits where as far as the player has been told, by hall and place.
struct GardenSeen {
    std::map<int, std::uint64_t> holders;
};
// The key joins both numbers: hall 2 and place 3 give 23. A place never told about reads as 0,
// just like one recorded as empty.
std::uint64_t& seenAt(Account& account, int hall, int place) {
    return account.of<GardenSeen>().holders[hall * 10 + place];
}

std::int64_t now() { return engine::clock::now(); }
bool runs(const Meditation& meditation) { return !meditation.paid && now() < meditation.end; }

// ---- Who sits where

struct Holder {
    std::uint64_t playerID = 0;
    std::int64_t start = 0, end = 0, protectedUntil = 0;
};

// Each place has its own turns, as long as a meditation.
Holder otherAt(std::uint16_t serverID, int hall, int place) {
    const int seat = (hall - 1) * gardenPlaces + place - 1;
    // The shift staggers the seats: seat 2 begins each turn 1800 seconds before seat 0, so the
    // garden doesn't change all at once.
    const std::int64_t shift = seat * 900, turn = (now() + shift) / meditationLasts;
    // The seed depends on the turn, the seat and the server alone, so repeated calls within a turn
    // name the same visitor without anything being stored. The draws below must keep their order,
    // or the same seed yields somebody else.
    engine::Random random(static_cast<std::uint64_t>(turn * 64 + seat + serverID * 100003));
    constexpr int taken = 10;
    const std::int64_t start = turn * meditationLasts - shift;
    // An empty turn still carries its start, which holderOf compares with the time when a player
    // left.
    if (random.between(1, gardenHalls * gardenPlaces) > taken) return {.start = start};
    // Quiet halls are for the strong.
    const int strongest = 1 + 150 * hall, number = static_cast<int>(random.between(strongest, otherCount));
    return {otherOn(serverID, number).playerID, start, start + meditationLasts,
            random.between(1, 4) == 1 ? start + meditationLasts : 0};
}

// A player who sits there now comes before any visitor. One who has left replaces the visitor
// whose turn had already begun: if the turn began at 10000 and he left at 12000, the place is
// empty or his robber's until the next turn. As the departure becomes the new start to compare
// with, the latest of several departures wins.
Holder holderOf(std::uint16_t serverID, int hall, int place) {
    Holder other = otherAt(serverID, hall, place);
    for (Account* const account : allPlayersOn(serverID)) {
        const Meditation& meditation = account->of<Meditation>();
        if (meditation.hall != hall || meditation.place != place) continue;
        if (runs(meditation)) return {account->playerID, meditation.start, meditation.end, meditation.protectedUntil};
        // Who found the place taken hasn't waited for it, nor does he come back who was driven away.
        if (meditation.end >= other.start)
            other = {meditation.takenBy, meditation.end, meditation.end + meditationLasts};
    }
    return other;
}

// A real player shows his first meditating partner; whoever has none, or is played by the server,
// shows his head image.
std::uint16_t faceOf(const Other& holder) {
    Account* const account = GameServer::running().findPlayer(holder.playerID);
    const OwnedPartner* const partner =
        account ? findPartner(*account, account->of<Meditation>().partnerIDs[0]) : nullptr;
    return partner ? partner->templateID : holder.headImageID;
}

// For an empty place only the hall and the place are filled in, and the player's ID stays 0.
ZuoChanSat told(std::uint16_t serverID, int hall, int place) {
    const Holder holder = holderOf(serverID, hall, place);
    ZuoChanSat answer{static_cast<std::uint8_t>(hall), static_cast<std::uint8_t>(place)};
    const auto player = findAnybody(holder.playerID);
    if (!player) return answer;
    answer.PlayerID = holder.playerID;
    answer.PlayerName = player->playerName;
    answer.PartnerTemplate = faceOf(*player);
    answer.StartTime = static_cast<std::uint32_t>(holder.start);
    answer.EndTime = static_cast<std::uint32_t>(holder.end);
    return answer;
}

void sendPlaces(Account& account, const QueryChanYuan& = {}) {
    ChanYuanPlaces list;
    const std::uint16_t serverID = gameServerOf(account);
    // Empty places are left out of the list, so they must read as 0 afterwards. An old entry would
    // make seize believe that the player still sees somebody there.
    account.of<GardenSeen>() = {};
    for (int hall = 1; hall <= gardenHalls; ++hall)
        for (int place = 1; place <= gardenPlaces; ++place) {
            const ZuoChanSat sat = told(serverID, hall, place);
            const auto player = findAnybody(sat.PlayerID);
            if (!player) continue;
            seenAt(account, hall, place) = sat.PlayerID;
            list.places.push_back({sat.RoomID, sat.PlaceID, sat.PlayerID, sat.PlayerName, sat.PartnerTemplate,
                                   lineUpText(player->partnerIDs), sat.StartTime, sat.EndTime,
                                   static_cast<std::uint32_t>(holderOf(serverID, hall, place).protectedUntil)});
        }
    account.send(list);
}
const Serves<sendPlaces> servesPlaces;

void tellPlace(Account& account, int hall, int place) {
    const ZuoChanSat sat = told(gameServerOf(account), hall, place);
    // Recorded for an empty place too, since seize compares this with the holder it finds.
    seenAt(account, hall, place) = sat.PlayerID;
    account.send(sat);
}

// ---- The player's own

void sendSelf(Account& account) {
    const Meditation& own = account.of<Meditation>();
    account.send(SelfChanYuan{own.partnerIDs[0], own.partnerIDs[1], static_cast<std::uint32_t>(own.start),
                              static_cast<std::uint32_t>(own.end)});
}

// Pays for the minutes until now, whether it has run to its end or is cut short, and answers what a partner has learnt.
// Who stands up reads that at once; whoever has sat to the end may be anywhere.
std::uint32_t end(Account& account) {
    Meditation& own = account.of<Meditation>();
    // Marks it as paid before anything is given, so a second call gives nothing and returns 0.
    // Callers may therefore end a sitting without asking whether one is open.
    if (std::exchange(own.paid, true)) return 0;
    const bool isCutShort = own.end > now() + 1;  // the client's clock may be a second ahead
    // The pay is reckoned from start to end, so the end has to move to now first. holderOf also
    // takes it as the time of leaving.
    if (isCutShort) own.end = now();
    own.protectedUntil = 0;
    std::uint32_t learnt = 0;
    std::string each;
    for (const std::uint32_t partnerID : own.partnerIDs)
        if (OwnedPartner* const partner = findPartner(account, partnerID)) {
            // The gain is measured around the payment, so the message names what the partner
            // really gathered, not what was offered to him.
            const std::uint32_t before = gatheredExp(*partner);
            givePartnerExp(account, *partner, gardenExp(own.hall, own.start, own.end));
            const std::uint32_t gained = gatheredExp(*partner) - before;
            // The larger of the two gains, not their sum: 300 and 200 return 300.
            learnt = std::max(learnt, gained);
            if (gained) each += fmt::format("，{}得到{}经验", findPartnerTemplate(partner->templateID)->name, gained);
        }
    account.send(ZuoChanStopped{own.hall, own.place});
    if (learnt && !isCutShort)
        deliverMail(account, MailType::chanyuan, {.mailContent = "坐满了时辰" + each + "。", .title = "坐禅圆满"});
    return learnt;
}
void endWhatIsOver(Account& account) {
    Meditation& own = account.of<Meditation>();
    // A start in the future would keep the sitting running until the clock caught up. It begins
    // anew from now at full length, so the next line leaves it alone.
    if (!own.paid && own.start > now()) own.start = now(), own.end = now() + meditationLasts;  // the clock was ahead
    if (!own.paid && own.end <= now()) end(account);
}
const AtHeartbeat endsInTime{endWhatIsOver};
// Settles first, so that the times sent are those after any correction.
const AtLogin tellsAtLogin{[](Account& account) {
    endWhatIsOver(account);
    sendSelf(account);
}};

void stop(Account& account, const StopZuoChan&) {
    const Meditation& own = account.of<Meditation>();
    // With nothing left to pay, end would return without a word; otherwise it sends this packet
    // itself.
    if (own.paid) return account.send(ZuoChanStopped{own.hall, own.place});
    end(account);
}
const Serves<stop> servesStopping;

void setPartner(Account& account, const SetZuoChanPartner& request) {
    Meditation& own = account.of<Meditation>();
    const bool second = request.slot != 1;
    // Partners can't change while a sitting runs, because end pays whoever is in the seats at that
    // moment. A refused request is still answered, with the partner who holds the seat.
    if (!runs(own) && findPartner(account, request.partnerID) && request.slot >= 1 && request.slot <= 2 &&
        !std::ranges::count(own.partnerIDs, request.partnerID) &&
        (!second || account.of<Player>().info.vipLevel >= secondPartnerVipLevel))
        own.partnerIDs[second] = request.partnerID;
    account.send(SetZuoChanPartner{request.slot, own.partnerIDs[second]});
}
const Serves<setPartner> servesPartners;

// ---- Taking a place

void sitDown(Account& account, int hall, int place) {
    // Must come before the lines below overwrite the hall and the times by which the old sitting
    // is paid. It also clears the protection, so a new place starts without any.
    end(account);  // he leaves his other place
    Meditation& own = account.of<Meditation>();
    own.start = now();
    own.end = own.start + meditationLasts;
    own.paid = false;
    // Otherwise holderOf would put an earlier robber on this place as soon as the new sitting
    // ends.
    own.takenBy = 0;
    own.hall = static_cast<std::uint8_t>(hall);
    own.place = static_cast<std::uint8_t>(place);
    count(account, Deed::meditated);
    sendSelf(account);
}

// Hall 0 and place 1 stand for sitting alone. If sit refused, the times are still those of the
// last sitting.
ZuoChanSat toldAlone(Account& account) {
    const Meditation& own = account.of<Meditation>();
    return {0,
            1,
            account.playerID,
            account.playerName,
            0,
            static_cast<std::uint32_t>(own.start),
            static_cast<std::uint32_t>(own.end)};
}

void loseSeat(Account& loser, const std::string& winner) {
    // Returns 0 if no partner gained anything, and the letter then leaves that sentence out.
    const std::uint32_t exp = end(loser);
    const std::string learnt = exp ? fmt::format("坐过的时辰没有白费，伙伴得到{}经验。", exp) : "";
    deliverMail(loser, MailType::chanyuan,
                {.mailContent = winner + "把您赶下了禅院的座位。" + learnt, .title = "失去座位"});
}

void keepSeat(Account& keeper, const std::string& loser) {
    deliverMail(keeper, MailType::chanyuan,
                {.mailContent = loser + "想抢您在禅院的座位，被您的伙伴赶走了。", .title = "守住座位"});
}

void seize(Account& account, int hall, int place, const Holder& holder) {
    // He may have come since the player looked, who then only wants to sit down.
    if (seenAt(account, hall, place) != holder.playerID || holder.protectedUntil > now() ||
        !timesLeft(account, TCDT_QiangWeiZhi) || !useTimes(account, TCDT_ChanYuanZuoChan)) {
        sendPlaces(account);  // he may not know of the protection either
        return tellPlace(account, hall, place);
    }
    // Known to be left from the check above. Both are spent before the fight, so a lost duel costs
    // them too.
    useTimes(account, TCDT_QiangWeiZhi);
    const Duel duel = fightAgainst(account, *findAnybody(holder.playerID), Lots::none);
    // nullptr for a holder whom the server plays; he gets no letter and has no sitting to end.
    Account* const sitter = GameServer::running().findPlayer(holder.playerID);
    if (duel.won()) {
        // Has to end the loser's sitting before the place is told again, since holderOf returns
        // the first running one it meets.
        if (sitter) loseSeat(*sitter, account.playerName);
        // Ended here rather than in sitDown, to learn the gain for the letter. The call in sitDown
        // then finds it paid.
        if (const std::uint32_t exp = end(account))
            deliverMail(
                account, MailType::chanyuan,
                {.mailContent = fmt::format("您换了座位，伙伴在原来的座位上得到{}经验。", exp), .title = "换了座位"});
        sitDown(account, hall, place);
        if (sitter) tellPlace(*sitter, hall, place);  // he may be looking at it
    } else if (sitter) {
        keepSeat(*sitter, account.playerName);
    }
    tellPlace(account, hall, place);
    showDuel(account, duel);
}

void sit(Account& account, const ZuoChan& request) {
    // A sitting that is over but unpaid would otherwise fail the test of own.paid below and keep
    // the player from sitting down again.
    endWhatIsOver(account);
    const Meditation& own = account.of<Meditation>();
    const bool alone = request.mode == ZuoChan::alone;
    const int hall = alone ? 0 : request.RoomID, place = alone ? 1 : request.PlaceID;
    if (!alone && (hall < 1 || hall > gardenHalls || place < 1 || place > gardenPlaces))
        return account.send(ZuoChanSat{});
    const bool ready = findPartner(account, own.partnerIDs[0]);
    const Holder holder = alone ? Holder{} : holderOf(gameServerOf(account), hall, place);
    // Allowed while the player still sits elsewhere: winning moves him.
    if (ready && holder.playerID && holder.playerID != account.playerID) return seize(account, hall, place, holder);
    // An empty place, unlike a seized one, is open only to somebody who isn't sitting already.
    // useTimes stands last, so that nothing is used up when another condition fails.
    if (ready && own.paid && !holder.playerID && useTimes(account, TCDT_ChanYuanZuoChan)) sitDown(account, hall, place);
    if (alone) return account.send(toldAlone(account));
    tellPlace(account, hall, place);
}
const Serves<sit> servesSitting;

void protect(Account& account, const ProtectZuoChan& request) {
    Meditation& own = account.of<Meditation>();
    const auto* const protection = std::ranges::find(protections, request.itemID, &Protection::itemID);
    // The item is taken last, once the sitting, the hall and the kind of protection are known to
    // fit. Sitting alone needs none, as nobody can come.
    if (runs(own) && own.hall && protection != std::end(protections) && take(account, items(request.itemID, 1)))
        own.protectedUntil = std::min(own.end, now() + protection->hours * 3600);
    account.send(ZuoChanProtected{own.hall, own.place, static_cast<std::uint32_t>(own.protectedUntil)});
}
const Serves<protect> servesProtection;

// Once a day somebody wants the player's place, unless it is protected.
void beRobbed(Account& account) {
    Meditation& own = account.of<Meditation>();
    if (!runs(own) || !own.hall || own.protectedUntil > now() || own.robberDay == gameDay()) return;
    // Set before the fight, so the day's attempt is spent whether he wins or loses.
    own.robberDay = gameDay();
    const Other& robber = otherOfLevel(account, account.of<Player>().info.playerLv);
    if (beats(account, robber)) return keepSeat(account, robber.playerName);
    loseSeat(account, robber.playerName);
    // The hall and place outlast the payment, so holderOf finds the robber there from the moment
    // the player was driven out.
    own.takenBy = robber.playerID;
    tellPlace(account, own.hall, own.place);  // he may be looking at it
}
const AtHeartbeat comesNowAndThen{[](Account& account) {
    constexpr int oneOf = 90;
    if (engine::chance.between(1, oneOf) == 1) beRobbed(account);
}};
// `server seize` sends him at once.
const PlayerWord seizeWord("seize", [](Account& account, const auto&) { beRobbed(account); });

}  // namespace

// Also true while no sitting runs: what counts is who is set in the seats. An empty seat holds 0,
// so ask with a real partner's ID.
bool meditates(Account& account, std::uint32_t partnerID) {
    return std::ranges::count(account.of<Meditation>().partnerIDs, partnerID) > 0;
}

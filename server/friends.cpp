// Friends: who knows whom, who asks whom, and what they send each other. Those whom the server plays do all of it too.
#include "model/packets/friends.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "engine/clock.h"
#include "engine/random.h"
#include "server/gameServer.h"
#include "server/ladder.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/times.h"

using namespace packet;

namespace {

// Players, by their ids. A friendship of two real ones stands with both.
struct Friendships {
    // befriend enters a friendship between two real players in both their lists, and part takes it
    // out of both. With somebody whom the server plays it stands only here, as those have no
    // account to keep a list in.
    std::vector<std::uint64_t> friends;
    std::vector<std::uint64_t> requests;    // who has asked him
    // An entry stands until befriend, a rejection or decideSoon takes it out. While it stands, ask
    // sends no second request.
    std::vector<std::uint64_t> asked;       // whom he has asked
    // Only the latest offer is remembered, so somebody shown before that one can come up again.
    std::vector<std::uint64_t> offered;     // last
    std::vector<std::uint64_t> unanswered;  // friends whom the server plays, and who owe him a letter
    // Of today. Who ends a friendship and begins it anew gets no more stamina for it.
    int day = 0;
    int visitors = 0;  // that will still ask him
    std::vector<std::uint64_t> sentTo, gotFrom;
};
// The code here reaches the lists through this function, so the first use on a new day clears what
// counts for one day only. Whoever stayed away for a week gets one fresh day, not seven.
Friendships& friendshipsOf(Account& account) {
    Friendships& his = account.of<Friendships>();
    if (his.day != gameDay()) {
        // Day 0 marks an account that hasn't been here before: it gets two visitors on its first
        // day and one on each later day it is used. The number is set and not added to, so
        // visitors who didn't come yesterday are lost.
        his.visitors = his.day == 0 ? 2 : 1;
        his.day = gameDay();
        his.sentTo.clear();
        his.gotFrom.clear();
    }
    return his;
}

bool isIn(const std::vector<std::uint64_t>& players, std::uint64_t playerID) {
    return std::ranges::count(players, playerID) > 0;
}

// Those whom the server plays always have room for one more.
bool hasRoom(std::uint64_t playerID) {
    // Any id without an account passes, even one that nobody has, so ask makes sure that the
    // player exists before it comes here.
    Account* const account = GameServer::running().findPlayer(playerID);
    return !account || friendshipsOf(*account).friends.size() < mostFriends;
}

// ---- What the client is told

Person told(const Other& who) { return {who.playerID, who.playerName, who.playerLv, who.headImageID}; }

Friend friendOf(Account& account, const Other& who) {
    // The client gets the next midnight as the time until which he can't send to this friend
    // again, or 0 if he still can today. sendTiLi answers with the same time.
    const bool wasSent = isIn(friendshipsOf(account).sentTo, who.playerID);
    return {told(who), wasSent ? static_cast<std::uint32_t>(midnight(gameDay() + 1)) : 0, officialPostOf(who.playerID)};
}
FriendRequest requestOf(const Other& who) { return {told(who), officialPostOf(who.playerID)}; }

void sendFriends(Account& account) {
    const Friendships& his = friendshipsOf(account);
    FriendList list;
    // An id that findAnybody no longer knows is left out of what the client sees, but stays in the
    // stored list.
    for (const std::uint64_t playerID : his.friends)
        if (const auto who = findAnybody(playerID)) list.friends.push_back(friendOf(account, *who));
    for (const std::uint64_t playerID : his.requests)
        if (const auto who = findAnybody(playerID)) list.requests.push_back(requestOf(*who));
    account.send(list);
}
const AtLogin tellsAtLogin{sendFriends};
void answerFriends(Account& account, const RequestFriends&) { sendFriends(account); }
const Serves<answerFriends> servesFriends;

OfferedPlayer offer(Account& account, const Other& who) {
    const Friendships& his = friendshipsOf(account);
    // The player himself counts as known, since a search for his own name can find him. Known goes
    // before asked where both would fit.
    const bool isKnown = who.playerID == account.playerID || isIn(his.friends, who.playerID);
    return {.who = told(who),
            .post = officialPostOf(who.playerID),
            .friendFlag = isKnown                         ? OfferedPlayer::known
                          : isIn(his.asked, who.playerID) ? OfferedPlayer::asked
                                                          : OfferedPlayer::stranger};
}

// ---- Friendships begin and end

// Both learn it. What they had asked each other is answered.
void befriend(std::uint64_t one, std::uint64_t other) {
    // The body runs once for each side with the roles swapped, and a side without an account is
    // skipped. Neither room nor an existing friendship is tested here: ask, accept and decideSoon
    // look for room before they call.
    for (const auto& [playerID, friendID] : {std::pair{one, other}, {other, one}}) {
        Account* const account = GameServer::running().findPlayer(playerID);
        if (!account) continue;
        Friendships& his = friendshipsOf(*account);
        his.friends.push_back(friendID);
        std::erase(his.asked, friendID);
        account->send(FriendAdded{friendOf(*account, *findAnybody(friendID))});
        // FriendAdded tells only of the new friend, so the whole list goes out when a request
        // vanished as well. accept has taken the request out before it calls, so the one who
        // accepts gets FriendAdded alone.
        if (std::erase(his.requests, friendID)) sendFriends(*account);
    }
}

void addRequest(Account& to, const Other& from) {
    // Duplicates and the limit are up to the caller: ask tests both, and comesToMeetHim takes only
    // strangers, who by definition have no request here.
    friendshipsOf(to).requests.push_back(from.playerID);
    to.send(FriendRequested{requestOf(from)});
}

// Who is played by the server accepts after a while, two of three times; always if he has asked himself.
void decideSoon(std::uint64_t askerID, std::uint64_t playerID) {
    // The answer comes after 8 to 12 seconds; a fraction of 0.5 gives 10. The callback keeps ids
    // and looks the account up again when it is due, as much can change until then.
    GameServer::running().later(8 + 4 * engine::chance.fraction(), [=] {
        Account* const asker = GameServer::running().findPlayer(askerID);
        // Taking the entry out is also the test whether the question is still open. If the two
        // have become friends meanwhile, or another timer for the same question ran first, nothing
        // is erased and nothing happens.
        if (!asker || !std::erase(friendshipsOf(*asker).asked, playerID)) return;
        const bool wants = isIn(friendshipsOf(*asker).requests, playerID) || engine::chance.between(1, 3) > 1;
        // Room is tested again, as his list may have filled up while he waited. If it has, or if
        // the other doesn't want to, he hears nothing, but the entry is gone and he may ask again.
        if (wants && hasRoom(askerID)) befriend(askerID, playerID);
    });
}

FriendshipAsked::Result ask(Account& account, std::uint64_t playerID) {
    using enum FriendshipAsked::Result;
    Friendships& his = friendshipsOf(account);
    Account* const real = GameServer::running().findPlayer(playerID);
    // One can't ask oneself, and an id that belongs neither to an account nor to somebody whom the
    // server plays ends here.
    if (real == &account || (!real && !findOther(playerID))) return nobody;
    if (isIn(his.friends, playerID)) return isFriend;
    if (his.friends.size() >= mostFriends) return full;
    if (!hasRoom(playerID)) return otherFull;
    // Each has now asked the other, so they become friends at once. This has to come after both
    // tests for room, as befriend makes none.
    if (isIn(his.requests, playerID)) {
        befriend(account.playerID, playerID);
        return isFriend;
    }
    if (isIn(his.asked, playerID)) return askedBefore;
    // Only real players keep a list of requests that could overflow; the others decide by timer.
    if (real && friendshipsOf(*real).requests.size() >= mostFriendRequests) return tooManyRequests;
    // The entry must be there before decideSoon's callback runs, which does nothing without it.
    his.asked.push_back(playerID);
    if (real)
        addRequest(*real, *findAnybody(account.playerID));
    else
        decideSoon(account.playerID, playerID);
    return asked;
}
void answerAsking(Account& account, const AskForFriendship& request) {
    account.send(FriendshipAsked{ask(account, request.playerID)});
}
const Serves<answerAsking> servesAsking;

FriendAccepted::Result accept(Account& account, std::uint64_t playerID) {
    // A second click on the same request changes nothing and still gets a friendly answer.
    if (!isIn(friendshipsOf(account).requests, playerID)) return FriendAccepted::accepted;  // and answered already
    // If either side is full, the request stays, so he can accept it later once there is room.
    if (!hasRoom(account.playerID)) return FriendAccepted::full;
    if (!hasRoom(playerID)) return FriendAccepted::otherFull;
    // The request goes first, so that befriend finds none and doesn't send him the whole list on
    // top of FriendAdded.
    std::erase(friendshipsOf(account).requests, playerID);
    befriend(account.playerID, playerID);
    return FriendAccepted::accepted;
}
void answerAcceptance(Account& account, const AcceptFriend& request) {
    account.send(FriendAccepted{accept(account, request.playerID)});
}
const Serves<answerAcceptance> servesAcceptance;

void reject(Account& account, const RejectFriends& request) {
    for (const std::uint64_t playerID : request.playerIDs) {
        // Ids without a request are passed over. For a real asker his own entry goes too, or ask
        // would tell him for ever that he has asked before; he isn't told of the rejection.
        if (!std::erase(friendshipsOf(account).requests, playerID)) continue;
        if (Account* const asker = GameServer::running().findPlayer(playerID))
            std::erase(friendshipsOf(*asker).asked, account.playerID);
    }
    account.send(FriendsRejected{});
}
const Serves<reject> servesRejection;

void part(Account& account, const DeleteFriend& request) {
    Friendships& his = friendshipsOf(account);
    std::erase(his.friends, request.playerID);
    // A letter still on its way from this friend is dropped with it, since writeBackSoon sends
    // nothing without this entry.
    std::erase(his.unanswered, request.playerID);
    Account* const other = GameServer::running().findPlayer(request.playerID);
    // The other one didn't ask for this, so he gets his whole list anew, while the one who parts
    // gets just the confirmation.
    if (other && std::erase(friendshipsOf(*other).friends, account.playerID)) sendFriends(*other);
    account.send(FriendDeleted{});
}
const Serves<part> servesParting;

// ---- Finding new ones

bool isStranger(const Friendships& his, std::uint64_t playerID) {
    // Those whom he has asked still count as strangers. They can be offered again, and offer marks
    // them as asked.
    return !isIn(his.friends, playerID) && !isIn(his.requests, playerID);
}

// So many whom the server plays, of about the player's level, and whom he hasn't seen yet.
std::vector<const Other*> strangersFor(Account& account, std::size_t count) {
    constexpr int fewest = 60;
    const Friendships& his = friendshipsOf(account);
    const int level = account.of<Player>().info.playerLv;
    // Lower numbers stand for higher levels, so the window runs from two levels above him to three
    // below. It spans at least 61 numbers: with bounds of 500 and 520 it reaches from 500 to 560.
    // The limit on first leaves room for that before otherCount.
    const int first = std::min(firstOtherOfLevel(level + 2), otherCount - fewest);
    const int last = std::max(firstOtherOfLevel(level - 3), first + fewest);
    std::vector<const Other*> strangers, chosen;
    for (int number = first; number <= last; ++number) {
        const Other& other = otherOn(gameServerOf(account), number);
        if (isStranger(his, other.playerID) && !isIn(his.offered, other.playerID)) strangers.push_back(&other);
    }
    // Whoever is drawn leaves the pool, so nobody comes twice. If the pool runs dry, the result is
    // shorter than count.
    while (chosen.size() < count && !strangers.empty()) {
        chosen.push_back(engine::chance.pick(strangers));
        std::erase(strangers, chosen.back());
    }
    return chosen;
}

// Real players who are there come first, each time; of many, those whom he hasn't seen yet.
void offerStrangers(Account& account, const RequestOfferedPlayers&) {
    constexpr std::size_t atOnce = 4;
    Friendships& his = friendshipsOf(account);
    std::vector<std::uint64_t> chosen;
    for (const Account* const each : playersOn(gameServerOf(account)))
        if (each != &account && isStranger(his, each->playerID)) chosen.push_back(each->playerID);
    // Those not in the last offer move to the front, and otherwise the order stays. Of six real
    // strangers, three of them shown last time, the three new ones come first and one of the old
    // fills the fourth place.
    std::ranges::stable_partition(chosen, [&](std::uint64_t playerID) { return !isIn(his.offered, playerID); });
    chosen.resize(std::min(chosen.size(), atOnce));
    // The server's own players fill what is left: with one real stranger three of them follow,
    // with four none.
    for (const Other* const other : strangersFor(account, atOnce - chosen.size())) chosen.push_back(other->playerID);
    // This has to wait until here, because both the sorting above and strangersFor still read the
    // last offer.
    his.offered = chosen;
    OfferedPlayers answer;
    for (const std::uint64_t playerID : chosen) answer.players.push_back(offer(account, *findAnybody(playerID)));
    account.send(answer);
}
const Serves<offerStrangers> servesOffers;

// Whoever is found stands in the list; the answer itself names nobody.
void search(Account& account, const SearchPlayer& request) {
    const std::uint16_t serverID = gameServerOf(account);
    std::optional<Other> found;
    for (const Account* const each : allPlayersOn(serverID))
        if (each->playerName == request.playerName) found = findAnybody(each->playerID);
    // A real player goes before one of the server's with the same name.
    if (const Other* const other = findOtherByName(serverID, request.playerName); other && !found) found = *other;
    if (!found) return account.send(PlayerSearched{PlayerSearched::notFound});
    account.send(OfferedPlayers{{offer(account, *found)}});
    account.send(PlayerSearched{PlayerSearched::found});
}
const Serves<search> servesSearch;

// ---- Stamina and letters

// Of several friends at once one writes for all.
void deliverTiLi(Account& to, std::uint64_t friendID, const std::string& friendName, std::uint32_t friends = 1) {
    // Three friends at once make one mail with 15 points, which names one of them and the number
    // three.
    constexpr std::uint32_t each = 5;
    const bool alone = friends == 1;
    deliverMail(to, MailType::sendtili,
                {.mailContent = alone ? fmt::format("路还很长，送你{}点体力，别累坏了。", each)
                                      : fmt::format("路还很长，我们各送你{}点体力，共{}点。", each, each * friends),
                 .senderName = alone ? friendName : fmt::format("{}等{}位好友", friendName, friends),
                 .title = "赠送体力",
                 .playerPointType = PlayerPoint::PT_TiLi,
                 .playerPointValue = each * friends},
                friendID);
}

void sendTiLi(Account& account, const SendTiLi& request) {
    Friendships& his = friendshipsOf(account);
    if (!isIn(his.friends, request.playerID)) return;
    // The list is asked first, so a second gift to the same friend never reaches useTimes. Without
    // a time in it, the answer says that nothing was sent.
    if (isIn(his.sentTo, request.playerID) || !useTimes(account, TimesCDType::TCDT_Friend_SendTiLi))
        return account.send(TiLiSent{request.playerID});
    his.sentTo.push_back(request.playerID);
    // A friend without an account gets no mail, but the gift is entered and confirmed all the
    // same.
    if (Account* const receiver = GameServer::running().findPlayer(request.playerID))
        deliverTiLi(*receiver, account.playerID, account.playerName);
    account.send(TiLiSent{request.playerID, static_cast<std::uint32_t>(midnight(gameDay() + 1))});
}
const Serves<sendTiLi> servesTiLi;

// Each friend whom the server plays sends his before the morning, so that who comes once a day gets all.
const AtHeartbeat sendsTheirs{[](Account& account) {
    constexpr std::uint64_t morning = 6 * 3600;
    Friendships& his = friendshipsOf(account);
    // Seconds since midnight, to compare with each friend's own moment below.
    const auto now = static_cast<std::uint64_t>(engine::clock::now() - midnight(gameDay()));
    const Other* writer = nullptr;
    std::uint32_t senders = 0;
    for (const std::uint64_t playerID : his.friends) {
        const Other* const sender = findOther(playerID);
        // Each friend has a fixed second before six o'clock: for an id of 10, 79190 % 21600 gives
        // 14390, which is 3:59:50. Who comes at noon finds all of them due in one mail. The limit
        // on gotFrom keeps a change of friends during the day from bringing more.
        if (!sender || playerID * 7919 % morning > now || isIn(his.gotFrom, playerID) ||
            his.gotFrom.size() >= mostFriends)
            continue;
        his.gotFrom.push_back(playerID);
        writer = sender;
        ++senders;
    }
    if (writer) deliverTiLi(account, writer->playerID, writer->playerName, senders);
}};

void writeBackSoon(std::uint64_t to, std::uint64_t friendID) {
    struct Letter {
        const char *title, *text;
    };
    constexpr Letter letters[] = {
        {"见字如面", "信收到了！今晚一起去闯关，可别迟到。"}, {"回信", "刚才在炼丹，差点烧了你的信。改日请你喝酒！"},
        {"多谢挂念", "我这边一切都好，伙伴们也常常说起你。"}, {"正合我意", "说得有理！明日辰时，不周山下见。"},
        {"哈哈哈", "看完笑了半天，连牛魔王都来问是谁写的。"}, {"好消息", "今天又升了一级，正想找人说，信就到了。"},
    };
    // The reply takes 15 to 45 seconds.
    GameServer::running().later(15 + 30 * engine::chance.fraction(), [=] {
        Account* const account = GameServer::running().findPlayer(to);
        // One entry stands for all letters to this friend, so two written within a few seconds get
        // one reply: the first timer takes the entry out, and the second finds none.
        if (!account || !std::erase(friendshipsOf(*account).unanswered, friendID)) return;
        const auto& [title, text] = engine::chance.pick(letters);
        deliverMail(*account, MailType::sendtili,
                    {.mailContent = text, .senderName = findOther(friendID)->playerName, .title = title}, friendID);
    });
}

void writeMail(Account& account, const WriteMail& request) {
    Friendships& his = friendshipsOf(account);
    if (!isIn(his.friends, request.playerID)) return;
    if (Account* const receiver = GameServer::running().findPlayer(request.playerID))
        return deliverMail(
            *receiver, MailType::sendtili,
            {.mailContent = request.mailContent, .senderName = account.playerName, .title = request.title},
            account.playerID);
    // Entered before the timer starts, as the reply is sent only while the entry stands.
    if (!isIn(his.unanswered, request.playerID)) his.unanswered.push_back(request.playerID);
    writeBackSoon(account.playerID, request.playerID);
}
const Serves<writeMail> servesWriting;

// ---- What others do by themselves

// Whoever answers none of them still has room for real players, and finds them among the few.
const AtHeartbeat comesToMeetHim{[](Account& account) {
    constexpr int minutesBetween = 4;
    constexpr std::size_t mostWaiting = 4;
    Friendships& his = friendshipsOf(account);
    // Nobody comes while four requests wait, or once the list or the day's visitors are used up.
    // Otherwise each heartbeat brings one with a chance of one in four.
    if (his.visitors == 0 || his.friends.size() >= mostFriends || his.requests.size() >= mostWaiting ||
        engine::chance.between(1, minutesBetween) > 1)
        return;
    --his.visitors;
    addRequest(account, *strangersFor(account, 1).front());
}};

// What they were about to do when the game closed.
const AtLogin remindsThem{[](Account& account) {
    // Timers end with the game, but the lists are saved, so they are started anew from these. If
    // an old timer still runs, whichever comes first clears the entry and the other does nothing.
    // Real players need none, as they answer themselves.
    for (const std::uint64_t playerID : friendshipsOf(account).asked)
        if (findOther(playerID)) decideSoon(account.playerID, playerID);
    for (const std::uint64_t playerID : friendshipsOf(account).unanswered) writeBackSoon(account.playerID, playerID);
}};

// For scripts: with `server befriend 14` everybody who plays finds so many new friends, and with `server befriend ask`
// somebody asks him.
const PlayerWord befriendWord("befriend", [](Account& account, const auto& words) {
    const bool asks = words.at(0) == "ask";
    for (const Other* const other : strangersFor(account, asks ? 1 : std::stoul(words[0])))
        asks ? addRequest(account, *other) : befriend(account.playerID, other->playerID);
});

}  // namespace

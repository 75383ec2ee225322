/*
 * Runs the game's server: it takes packets from the transport, finds the service for each and
 * calls it with the player who is logged in on that session, or with none. poll drives everything
 * else, from new days and settlements to delayed callbacks, and has to be called again and again.
 * accounts_ holds the accounts, while players_ maps open sessions to pointers into it; logging in
 * and closing keep the two in step. State lies in parts of the server and of the accounts, which
 * load restores and save writes back where they have changed, before answers go out.
 */
#include "server/gameServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/clock.h"
#include "engine/error.h"
#include "model/packets/chat.h"
#include "server/contentFiles.h"
#include "server/player.h"
#include "server/times.h"

namespace {
// Services enter themselves while static objects are being constructed, in an order that isn't
// fixed between source files. constinit makes sure that the list is already empty and ready before
// the first of them.
constinit const Service* firstService = nullptr;
constinit GameServer* runningServer = nullptr;

// Lower ids belong to nobody whom one could meet again, higher ones to players whom the server itself plays.
struct PlayerIDs {
    // The first player gets 4294967297, as newPlayerID counts up before it returns.
    std::uint64_t last = std::uint64_t{1} << 32;
};
struct Settlement {
    // 0 means that this game has no settlement on record yet.
    int day = 0;
};
// The saved form of two fields of the account: save fills it from them, and load copies it back.
struct Role {
    std::uint64_t playerID = 0;
    std::string playerName;
};
}  // namespace

// Each service puts itself at the head of a linked list, so entering needs no memory of its own.
Service::Service(std::uint16_t packetID) : packetID_(packetID), next_(firstService) { firstService = this; }

GameServer::GameServer(const std::string& savedGame)
    : transport_(
          {.connected = [](Transport::Session) {},
           .received = [this](Transport::Session session, const engine::Frame& packet) { receive(session, packet); },
           .closed =
               [this](Transport::Session session) {
                   if (const auto found = players_.find(session); found != players_.end()) {
                       // The account may be in another session by now, which must not be logged
                       // out because the old one closes.
                       if (found->second->session == session) found->second->session = 0;
                       players_.erase(found);
                   }
               },
           .file = [this](std::string_view path) { return contentFile(*this, path); },
           .beforeAnswers = [this] { save(); }}) {
    today_ = gameDay();
    // Loading comes before the settlement is read, or the saved day would be missed. A new game
    // starts with the current day, so it has no evenings to make up for.
    if (!savedGame.empty()) load(savedGame);
    Settlement& last = of<Settlement>();
    if (!last.day) last.day = settledDay();
    settled_ = last.day;
    runningServer = this;
}

// What changed since the last answers is written here.
GameServer::~GameServer() {
    save();
    if (runningServer == this) runningServer = nullptr;
}

GameServer& GameServer::running() {
    if (!runningServer) throw std::runtime_error("the small server doesn't run");
    return *runningServer;
}

bool GameServer::poll() {
    // Once a clock that was ahead is put right, what players have been told of waits is wrong.
    constexpr std::int64_t noticed = 60;
    const std::int64_t now = engine::clock::now();
    // A step back of more than a minute counts: from 1000 to 930 the times are sent anew, from
    // 1000 to 950 they aren't.
    if (now + noticed < std::exchange(lastTime_, now))
        for (Account& account : accounts_)
            if (account.session && account.playerID) sendTimes(account);
    // In a day's first second nothing that begins with it runs yet.
    if (const int day = gameDay(); day != today_ && engine::clock::now() > midnight(day)) {
        today_ = day;
        for (Account& account : accounts_)
            if (account.session) AtNewDay::callAll(account);
    }
    const int day = settledDay();
    // If the clock was ahead and settled_ is 20 while the day is 13, it falls to 14, and the next
    // settlement comes on day 15 instead of day 21.
    settled_ = std::min(settled_, day + 1);  // a clock that was ahead doesn't put off the next ones for long
    if (day > settled_) {
        // Missed days are settled in one call for each account, not one by one: from day 10 to 13,
        // evenings_ is 3. Unlike a new day, this reaches accounts that aren't logged in too.
        evenings_ = static_cast<std::uint32_t>(std::min(day - settled_, 7));
        settled_ = of<Settlement>().day = day;
        for (Account& account : accounts_) AtSettlement::callAll(account);
    }
    bool acted = false;
    while (!later_.empty() && later_.begin()->first <= engine::clock::seconds()) {
        // The entry leaves the queue before it is called, so a callback can add new ones through
        // later.
        const auto due = later_.extract(later_.begin());
        due.mapped()();
        acted = true;
    }
    // The transport stands first, so that it is polled even when a callback has already run.
    return transport_.poll() || acted;
}

void GameServer::later(double seconds, std::function<void()> callback) {
    later_.emplace(engine::clock::seconds() + seconds, std::move(callback));
}

void GameServer::receive(Transport::Session session, const engine::Frame& packet) {
    if (answersAfter_ <= 0) return answer(session, packet);
    // The callback holds its own copy of the packet, as the reference may not outlive this call.
    // By then the session may have closed, and its packet is dropped.
    later(answersAfter_, [=, this] {
        if (transport_.stands(session)) answer(session, packet);
    });
}

void GameServer::answer(Transport::Session session, const engine::Frame& packet) {
    // This cuts one connection and then disarms itself. With cutsAnswers_ the service still does
    // its work, though the session is already closed.
    if (packet.packetID == cutAt_) {
        cutAt_ = 0;
        transport_.close(session);
        if (!cutsAnswers_) return;
    }
    const Service* service = firstService;
    while (service && service->packetID_ != packet.packetID) service = service->next_;
    if (!service) return engine::complain(fmt::format("server: nobody answers packet {}", packet.packetID));
    Visitor visitor{*this, session};
    const auto player = players_.find(session);
    if (!service->answer(visitor, player == players_.end() ? nullptr : player->second, packet.fields))
        engine::complain(fmt::format("server: packet {} ends too early", packet.packetID));
    // The packet may have been his login.
    if (const auto now = players_.find(session); now != players_.end()) now->second->lastPacket = packet.packetID;
}

void GameServer::load(const std::string& savedGame) {
    try {
        savedGame_.emplace(savedGame);
    } catch (const std::exception& error) {
        // savedGame_ stays empty after a failure, which makes save return at once for the rest of
        // the game.
        return engine::complain(fmt::format("{}: {}. Players are lost once the game closes", savedGame, error.what()));
    }
    // Rows without an owner belong to the server itself; the others create their account when it
    // is first named.
    for (auto& [owner, part, json] : savedGame_->takeRows())
        (owner.empty() ? *this : static_cast<Parts&>(accountNamed(owner))).restore(part, std::move(json));
    // Ids and names are copied only after all rows are in, so the order of the rows doesn't
    // matter.
    for (Account& account : accounts_) {
        account.playerID = account.of<Role>().playerID;
        account.playerName = account.of<Role>().playerName;
    }
}

void GameServer::save() {
    if (!savedGame_) return;
    std::vector<Change> changes;
    collectChanges("", changes);
    for (Account& account : accounts_) {
        // Must come before the changes are collected, or a new name or id would be missed.
        account.of<Role>() = {account.playerID, account.playerName};
        account.collectChanges(account.accountName, changes);
    }
    if (changes.empty()) return;
    if (!savedGame_->write(changes)) return warnPlayers();
    // Only a successful write updates what counts as saved, so after a failure the same changes
    // are collected and tried again next time.
    for (Change& change : changes) *change.saved = std::move(change.json);
}

// Who plays in a window doesn't see the console.
void GameServer::warnPlayers() {
    constexpr std::uint32_t often = 60;
    const auto now = static_cast<std::uint32_t>(engine::clock::now());
    // At most one warning a minute, however often saving fails.
    if (now < unsavedToldUntil_) return;
    unsavedToldUntil_ = now + often;
    const packet::Broadcasting news{"存储空间已满或无法写入，现在的进度没有保存", now - 1, unsavedToldUntil_, 10};
    for (Account& account : accounts_)
        if (account.session) account.send(news);
}

Account& GameServer::accountNamed(const std::string& accountName) {
    if (Account* const known = findAccount(accountName)) return *known;
    Account& account = accounts_.emplace_back(accountName);
    account.transport = &transport_;
    return account;
}

bool GameServer::mayEnter(const std::string& accountName) const {
    const bool hasPassword = accountName.find("@@") != accountName.npos;  // others come without a channel
    return hasPassword ? letIn.contains(accountName) : !accountName.empty();
}

Account& GameServer::logIn(Transport::Session session, const std::string& accountName) {
    Account* const account = &accountNamed(accountName);
    // Before the role has a name there is nothing to play. Clients enter again by themselves until then, and would
    // throw each other out for ever.
    if (account->playerID && account->session && account->session != session) {
        // The old session leaves players_ before it is closed, so the handler for closing finds
        // nothing there to undo.
        players_.erase(account->session);
        transport_.close(account->session);
    }
    // Whoever played here before may have come in elsewhere since.
    if (const auto before = players_.find(session);
        before != players_.end() && before->second != account && before->second->session == session)
        before->second->session = 0;
    account->session = session;
    account->hasPlayed = true;
    account->lastPacket = 0;  // while he logs in
    players_[session] = account;
    return *account;
}

Account* GameServer::findAccount(const std::string& accountName) {
    for (Account& account : accounts_)
        if (account.accountName == accountName) return &account;
    return nullptr;
}

// The counter is saved with the server's parts, so ids continue after a restart.
std::uint64_t GameServer::newPlayerID() { return ++of<PlayerIDs>().last; }

Account* GameServer::findPlayer(std::uint64_t playerID) {
    // Accounts without a role have the id 0, so a search for 0 must find nobody instead of the
    // first of those.
    for (Account& account : accounts_)
        if (playerID && account.playerID == playerID) return &account;
    return nullptr;
}

Account* GameServer::findPlayerByName(std::string_view playerName) {
    for (Account& account : accounts_)
        if (account.playerID && account.playerName == playerName) return &account;
    return nullptr;
}

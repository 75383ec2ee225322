#pragma once
#include <functional>
#include <list>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>

#include "server/account.h"
#include "server/savedGame.h"

class GameServer;

// Each game server of the list has its own players.
inline std::string accountOn(std::uint16_t serverID, const std::string& accountName) {
    return accountName + "#" + std::to_string(serverID);
}
inline std::uint16_t gameServerOf(const Account& account) {
    return static_cast<std::uint16_t>(std::stoi(account.accountName.substr(account.accountName.rfind('#') + 1)));
}

// A connected client that may not have logged in yet.
struct Visitor {
    GameServer& server;
    Transport::Session session;

    template <class Packet>
    void send(const Packet& packet);
};

// Answers a packet. A feature writes, in a file of its own,
//
//     void readMail(Account& account, const ReadMail& request) { account.send(...); }
//     const Serves<readMail> servesReading;
//
// Functions that take an Account are called for logged-in players only; the few that take a Visitor, for everybody.
class Service {
public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

protected:
    explicit Service(std::uint16_t packetID);
    ~Service() = default;

private:
    friend class GameServer;
    // False if the packet ends before its fields do.
    virtual bool answer(Visitor& visitor, Account* account, std::string_view fields) const = 0;

    std::uint16_t packetID_;
    const Service* next_;
};

// The small game server: it keeps every account, answers requests by the plain rules of the game tables, and serves the
// files that a phone would download. What belongs to no single player is a part of its own: server.of<Guilds>()
class GameServer : public Parts {
public:
    // Plays on from the file, and saves there. Without one, or where none can be kept, everything is lost with the
    // server.
    explicit GameServer(const std::string& savedGame = "");
    ~GameServer();
    GameServer(const GameServer&) = delete;
    // Whether there is a file: another game may have it open.
    bool keeps() const { return savedGame_.has_value(); }
    // Where a damaged one was set aside for a new game, if that has happened.
    std::string aside() const { return savedGame_ ? savedGame_->aside() : ""; }
    // The one that runs in this program, for what scripts tell it.
    static GameServer& running();

    std::uint16_t port() const { return transport_.port(); }
    std::uint16_t httpPort() const { return transport_.httpPort(); }
    Transport& transport() { return transport_; }

    // From now on this client plays the account, which is made if it is new. Who played it before is disconnected.
    Account& logIn(Transport::Session session, const std::string& accountName);
    Account* findAccount(const std::string& accountName);
    Account* findPlayer(std::uint64_t playerID);
    Account* findPlayerByName(std::string_view playerName);
    std::uint64_t newPlayerID();
    std::list<Account>& accounts() { return accounts_; }
    // Who has shown his password, with his channel. Not kept: a new server wants to see it anew.
    std::set<std::string> letIn;
    bool mayEnter(const std::string& accountName) const;

    // Ends the link on which this packet comes next: before it is served, or with the answers still on their way.
    void cutAt(std::uint16_t packetID, bool served = false) { cutAt_ = packetID, cutsAnswers_ = served; }

    // How long each answer takes, in seconds.
    void answerAfter(double seconds) { answersAfter_ = seconds; }

    // Calls it after so many seconds, for what others do meanwhile. It is forgotten with the server: whatever must
    // happen all the same is looked for at a log-in.
    void later(double seconds, std::function<void()> callback);

    // For how many evenings the present settlement pays: a server that was away makes up for a week.
    std::uint32_t eveningsSettled() const { return evenings_; }

    // True if it did anything.
    bool poll();

private:
    void receive(Transport::Session session, const engine::Frame& packet);
    void answer(Transport::Session session, const engine::Frame& packet);
    Account& accountNamed(const std::string& accountName);
    void load(const std::string& savedGame);
    void save();
    void warnPlayers();

    std::list<Account> accounts_;
    std::unordered_map<Transport::Session, Account*> players_;
    std::uint16_t cutAt_ = 0;
    bool cutsAnswers_ = false;
    double answersAfter_ = 0;
    int today_, settled_;
    std::int64_t lastTime_ = 0;  // that the clock has shown
    std::uint32_t evenings_ = 1;
    std::uint32_t unsavedToldUntil_ = 0;
    std::multimap<double, std::function<void()>> later_;  // by the clock's seconds
    std::optional<SavedGame> savedGame_;
    Transport transport_;
};

template <class Packet>
void Visitor::send(const Packet& packet) {
    server.transport().send(session, packet);
}

template <auto Function>
class Serves;
template <class Who, class Packet, void (*Function)(Who&, const Packet&)>
class Serves<Function> final : Service {
public:
    Serves() : Service(Packet::packetID) {}

private:
    bool answer(Visitor& visitor, Account* account, std::string_view fields) const override {
        Packet packet;
        if (!engine::decode(fields, packet)) return false;
        if constexpr (std::is_same_v<Who, Visitor>)
            Function(visitor, packet);
        else if (account)
            Function(*account, packet);
        return true;
    }
};

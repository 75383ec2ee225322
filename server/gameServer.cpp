#include "server/gameServer.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/error.h"
#include "server/contentFiles.h"

namespace {
constinit const Service* firstService = nullptr;
constinit GameServer* runningServer = nullptr;
}  // namespace

Service::Service(std::uint16_t packetID) : packetID_(packetID), next_(firstService) { firstService = this; }

GameServer::GameServer(std::uint16_t port, std::uint16_t httpPort)
    : transport_(
          {.connected = [](Transport::Session) {},
           .received = [this](Transport::Session session, const engine::Frame& packet) { receive(session, packet); },
           .closed =
               [this](Transport::Session session) {
                   if (const auto found = players_.find(session); found != players_.end()) {
                       if (found->second->session == session) found->second->session = 0;
                       players_.erase(found);
                   }
               },
           .file = [this](std::string_view path) { return contentFile(*this, path); }},
          port, httpPort) {
    runningServer = this;
}

GameServer::~GameServer() {
    if (runningServer == this) runningServer = nullptr;
}

GameServer& GameServer::running() {
    if (!runningServer) throw std::runtime_error("the small server doesn't run");
    return *runningServer;
}

void GameServer::receive(Transport::Session session, const engine::Frame& packet) {
    if (packet.packetID == cutAt_) {
        cutAt_ = 0;
        return transport_.close(session);
    }
    const Service* service = firstService;
    while (service && service->packetID_ != packet.packetID) service = service->next_;
    if (!service) return engine::complain(fmt::format("server: nobody answers packet {}", packet.packetID));
    Visitor visitor{*this, session};
    const auto player = players_.find(session);
    if (!service->answer(visitor, player == players_.end() ? nullptr : player->second, packet.fields))
        engine::complain(fmt::format("server: packet {} ends too early", packet.packetID));
}

Account& GameServer::logIn(Transport::Session session, const std::string& accountName) {
    Account* account = findAccount(accountName);
    if (!account) {
        account = &accounts_.emplace_back(accountName);
        account->transport = &transport_;
    }
    // Before the role has a name there is nothing to play. Clients enter again by themselves until then, and would
    // throw each other out for ever.
    if (account->playerID && account->session && account->session != session) {
        players_.erase(account->session);
        transport_.close(account->session);
    }
    if (const auto before = players_.find(session); before != players_.end() && before->second != account)
        before->second->session = 0;
    account->session = session;
    players_[session] = account;
    return *account;
}

Account* GameServer::findAccount(const std::string& accountName) {
    for (Account& account : accounts_)
        if (account.accountName == accountName) return &account;
    return nullptr;
}

Account* GameServer::findPlayer(std::uint64_t playerID) {
    for (Account& account : accounts_)
        if (playerID && account.playerID == playerID) return &account;
    return nullptr;
}

Account* GameServer::findPlayerByName(std::string_view playerName) {
    for (Account& account : accounts_)
        if (account.playerID && account.playerName == playerName) return &account;
    return nullptr;
}

#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "server/transport.h"

// One player's things on the server, in memory. Each feature keeps its part in a struct of its own, made at the first
// use: account.of<Mailbox>().mails
class Account {
public:
    explicit Account(std::string name) : accountName(std::move(name)) {}
    Account(const Account&) = delete;
    Account& operator=(const Account&) = delete;

    template <class Part>
    Part& of() {
        auto& part = parts_[typeid(Part)];
        if (!part) part = std::make_shared<Part>();
        return *static_cast<Part*>(part.get());
    }
    // To the player's client; nothing while nobody plays the account.
    template <class Packet>
    void send(const Packet& packet) {
        if (session) transport->send(session, packet);
    }

    std::string accountName;
    std::uint64_t playerID = 0;  // 0 until the role has a name
    std::string playerName;
    Transport::Session session = 0;
    Transport* transport = nullptr;

private:
    std::unordered_map<std::type_index, std::shared_ptr<void>> parts_;
};

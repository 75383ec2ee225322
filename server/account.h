#pragma once
#include <cstdint>
#include <string>

#include "server/parts.h"
#include "server/transport.h"

// One player's things on the server. Each feature keeps its part: account.of<Mailbox>().mails
class Account : public Parts {
public:
    explicit Account(std::string name) : accountName(std::move(name)) {}
    Account(const Account&) = delete;
    Account& operator=(const Account&) = delete;

    // To the player's client; nothing while nobody plays the account.
    template <class Packet>
    void send(const Packet& packet) {
        if (session) transport->send(session, packet);
    }

    std::string accountName;
    std::uint64_t playerID = 0;  // 0 until the role has a name
    std::string playerName;
    Transport::Session session = 0;
    bool hasPlayed = false;        // since the server began
    std::uint16_t lastPacket = 0;  // that his client sent, before the one that is answered now
    Transport* transport = nullptr;
};

#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/clientNet.h"
#include "server/transport.h"

// Stands between client and server, hands on what both say, and remembers it.
class Eavesdropper {
public:
    explicit Eavesdropper(std::uint16_t serverPort);
    std::uint16_t port() const { return client_.port(); }
    bool poll() { return client_.poll() | server_.poll(); }

    // The first ones of each kind, by packet id.
    using Heard = std::map<std::uint16_t, std::vector<std::string>>;
    Heard requests, answers;

private:
    static void keep(Heard& heard, const engine::Frame& packet);

    Transport::Session session_ = 0;
    engine::ClientNet server_;
    Transport client_;
};

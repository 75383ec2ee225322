/*
 * Passes packets on between a client and the real server and keeps samples of both directions. A
 * client that connects makes it open its own link to the server; from then on requests go out
 * through server_ and answers come back through client_. If the link to the server fails or is
 * lost, the client's is closed as well.
 */
#include "tests/eavesdropper.h"

#include "model/packets/login.h"

Eavesdropper::Eavesdropper(std::uint16_t serverPort)
    : client_({.connected =
                   [this, serverPort](Transport::Session session) {
                       session_ = session;
                       server_.ConnectServer("127.0.0.1", serverPort);
                   },
               .received =
                   [this](Transport::Session session, const engine::Frame& packet) {
                       // A newer link may have replaced this one, and what still arrives on the
                       // old must not mix with it.
                       if (session != session_) return;
                       keep(requests, packet);
                       server_.sendFrame(packet.packetID, packet.fields);
                   },
               .closed =
                   [this](Transport::Session session) {
                       // The late end of an older link must not discard what the newer one is
                       // still waiting to send.
                       if (session == session_) server_.forgetUnsent();
                   },
               .file = [](std::string_view) { return std::nullopt; },
               .beforeAnswers = [] {}}) {
    server_.registerScriptHandler([this](const engine::Frame& frame) {
        keep(answers, frame);
        // He stands before the game servers, too.
        packet::Servers list;
        if (frame.packetID != packet::Servers::packetID || !engine::decode(frame.fields, list))
            return client_.sendBytes(session_, engine::makeFrame(frame.packetID, frame.fields));
        // With his own port in each row, the client's next link leads through him again.
        for (packet::ServerRow& row : list.accepted.value.servers) row.serverPort = port();
        client_.sendBytes(session_, engine::makeFrame(list));
    });
    server_.registerDisconnectionHandler([this] { client_.close(session_); });
    server_.registerConnectFailHandler([this] { client_.close(session_); });
}

void Eavesdropper::keep(Heard& heard, const engine::Frame& packet) {
    constexpr std::size_t most = 20;
    // Later packets of a kind are dropped once it has 20, which bounds the memory over a long
    // game.
    if (auto& kind = heard[packet.packetID]; kind.size() < most) kind.push_back(packet.fields);
}

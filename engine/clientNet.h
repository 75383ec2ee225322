#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/packet.h"

namespace engine {

// The link to the game server.
//
// What is sent in a frame leaves at its end, to the address that ConnectServer named last; while no link stands it
// waits. What the connection callbacks send goes ahead of what has waited. All callbacks come from `poll`, one at a
// time. What a reconnection's callback sends is for that link alone.
//
// A link counts as lost when the server closes it, sends what is no packet, or answers nothing for a minute and a half.
class ClientNet {
public:
    ClientNet();
    ~ClientNet();

    // Each keeps one callback.
    void registerScriptHandler(std::function<void(const Frame& packet)> received);
    void registerConnectionHandler(std::function<void()> connected);
    void registerConnectFailHandler(std::function<void()> failed);
    // Nothing connects again by itself: the callback may ask for it.
    void registerDisconnectionHandler(std::function<void()> lost);
    void registerStartReconnectionHandler(std::function<void()> begun);
    void registerReconnectionHandler(std::function<void()> reconnected);

    // Moves the link to this address.
    void ConnectServer(std::string host, std::uint16_t port);
    // To the same address again, at most once a second. Success is a reconnection, not a connection.
    void ReconnectServer();
    // Closes the link and at once opens a new one to the same address: for the server a new player, and no lost link.
    void Stop();

    template <class Packet>
    void send(const Packet& packet) {
        sendFrame(static_cast<std::uint16_t>(Packet::packetID), encode(packet));
    }
    void sendFrame(std::uint16_t packetID, std::string_view fields);
    // Whether a packet of that kind hasn't left yet.
    bool waits(std::uint16_t packetID) const;
    // Closes the link, and forgets what still waited for one.
    void forgetUnsent();

    // For the frame loop, after all else in the frame. True if it did anything.
    bool poll();

private:
    struct Link;
    std::unique_ptr<Link> link_;
};
extern ClientNet clientNet;

}  // namespace engine

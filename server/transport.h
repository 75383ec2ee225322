#pragma once
#include <cstdint>
#include <functional>
#include <list>
#include <optional>
#include <string>
#include <string_view>

#include "engine/packet.h"
#include "engine/socket.h"

// The links of the small game server, on this machine alone: packets in the frames of engine/packet.h, and files by
// HTTP. Nothing happens outside `poll`.
class Transport {
public:
    using Session = std::uint32_t;
    struct Handlers {
        std::function<void(Session)> connected;
        std::function<void(Session, const engine::Frame& packet)> received;
        std::function<void(Session)> closed;  // also after `close`
        // What lies at a path ("/config_test.xml", with a query if there was one), or nothing.
        std::function<std::optional<std::string>(std::string_view path)> file;
        // All packets that came are answered, and nothing has left yet.
        std::function<void()> beforeAnswers;
    };
    // Port 0 takes a free one. Throws if a port can't be had.
    explicit Transport(Handlers handlers, std::uint16_t port = 0, std::uint16_t httpPort = 0);

    std::uint16_t port() const { return port_; }
    std::uint16_t httpPort() const { return httpPort_.port(); }

    bool stands(Session session);
    // To a session that has gone nothing is sent.
    template <class Packet>
    void send(Session session, const Packet& packet) {
        sendBytes(session, engine::makeFrame(packet));
    }
    void sendBytes(Session session, std::string_view bytes);
    // Nothing more is received; what was sent before still leaves if the link takes it at once.
    void close(Session session);

    // Ends all links, and takes new ones only while it is open.
    void setOpen(bool open);
    // For downloads, in bytes a second; 0 is no limit.
    void setDownloadRate(double rate) { downloadRate_ = rate; }

    // True if it did anything.
    bool poll();

private:
    struct Link {
        Session session;
        engine::Socket socket;
        engine::FrameReader reader;
        std::string request, unsent;
        std::size_t sent = 0;
        double begun = 0;
        bool ended = false, told = false, answered = false;
    };
    Link* find(Session session);
    // Sends as much as the link takes, but no more than up to this byte.
    static bool flush(Link& link, std::size_t end = std::string::npos);
    bool receive(Link& link);
    bool serveFile(Link& link);

    Handlers handlers_;
    engine::Socket packetPort_, httpPort_;
    std::list<Link> links_, downloads_;
    Session last_ = 0;
    std::uint16_t port_ = 0;
    double downloadRate_ = 0;
};

/*
 * Runs two kinds of links from one loop: lasting sessions that exchange packets, and downloads
 * that get one answer and end. poll accepts links, hands complete packets to the handlers, tells
 * of ended sessions, and then sends what has gathered. sendBytes and close merely change a link's
 * state, so handlers can call them while poll goes through the list; links are removed at its end.
 */
#include "server/transport.h"

#include <algorithm>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/error.h"
#include "engine/lookUp.h"

using engine::guarded;

Transport::Transport(Handlers handlers, std::uint16_t port, std::uint16_t httpPort)
    : handlers_(std::move(handlers)),
      packetPort_(engine::Socket::listenHere(port)),
      httpPort_(engine::Socket::listenHere(httpPort)) {
    if (!packetPort_.isOpen()) throw std::runtime_error("port " + std::to_string(port) + " is taken");
    if (!httpPort_.isOpen()) throw std::runtime_error("port " + std::to_string(httpPort) + " is taken");
    // If port 0 was asked for, this is the number really taken, so setOpen can open the same one
    // again.
    port_ = packetPort_.port();
}

void Transport::setOpen(bool open) {
    packetPort_.close();
    if (open) {
        packetPort_ = engine::Socket::listenHere(port_);
        if (!packetPort_.isOpen()) throw std::runtime_error("port " + std::to_string(port_) + " is taken");
    } else {
        // Links are just marked here; the next poll tells the handlers and removes them. Downloads
        // and their port aren't touched.
        for (const Link& link : links_) close(link.session);
    }
}

Transport::Link* Transport::find(Session session) { return engine::lookUp(links_, session, &Link::session); }

bool Transport::stands(Session session) {
    const Link* const link = find(session);
    return link && !link->ended;
}

void Transport::sendBytes(Session session, std::string_view bytes) {
    if (Link* link = find(session); link && !link->ended) link->unsent.append(bytes);
}

void Transport::close(Session session) {
    if (Link* link = find(session)) link->ended = true;
}

bool Transport::flush(Link& link, std::size_t end) {
    if (end <= link.sent) return false;
    // With 300 of 1000 bytes sent and an end of 500, it offers the 200 bytes from 300 on. An end
    // beyond the text is cut by substr.
    const std::size_t sent = link.socket.send(std::string_view(link.unsent).substr(link.sent, end - link.sent));
    link.sent += sent;
    if (link.sent == link.unsent.size()) {
        link.unsent.clear();
        link.sent = 0;
    }
    return sent > 0;
}

bool Transport::receive(Link& link) {
    std::string bytes;
    const bool received = link.socket.receive(bytes);
    link.reader.add(bytes);
    // Looks at `ended` before each packet, as the handler of the last one may have closed the
    // link.
    engine::Frame packet;
    while (!link.ended && link.reader.next(packet)) guarded([&] { handlers_.received(link.session, packet); });
    // Comes after the loop, so packets that arrived just before the other side closed are still
    // handled.
    link.ended |= !link.socket.isOpen() || link.reader.broken();
    return received;
}

// One GET for each link.
bool Transport::serveFile(Link& link) {
    constexpr std::size_t longestRequest = 1 << 16;
    const bool received = link.socket.receive(link.request);
    if (!link.answered && link.request.find("\r\n\r\n") != link.request.npos) {
        link.answered = true;
        link.begun = engine::clock::seconds();
        // The path begins after "GET ": for "GET /a.xml HTTP/1.1" the next space is at 10, which
        // leaves the six characters "/a.xml".
        const std::size_t end = link.request.find(' ', 4);
        std::optional<std::string> file;
        if (link.request.starts_with("GET /") && end != link.request.npos)
            guarded([&] { file = handlers_.file(std::string_view(link.request).substr(4, end - 4)); });
        link.unsent = std::string("HTTP/1.1 ") + (file ? "200 OK" : "404 Not Found") +
                      "\r\nContent-Length: " + std::to_string(file ? file->size() : 0) +
                      "\r\nConnection: close\r\n\r\n" + file.value_or("");
    }
    // A total since the answer began, headers included, as flush expects: at 1000 bytes a second,
    // 2500 after 2.5 seconds.
    const double allowed = downloadRate_ * (engine::clock::seconds() - link.begun);
    const bool sent = flush(link, downloadRate_ > 0 ? static_cast<std::size_t>(allowed) : std::string::npos);
    link.ended =
        !link.socket.isOpen() || (link.answered && link.unsent.empty()) || link.request.size() > longestRequest;
    return received || sent;
}

bool Transport::poll() {
    bool worked = false;
    for (engine::Socket socket; (socket = packetPort_.accept()).isOpen(); worked = true) {
        Link& link = links_.emplace_back();
        link.session = ++last_;
        link.socket = std::move(socket);
        guarded([&] { handlers_.connected(link.session); });
    }
    for (engine::Socket socket; (socket = httpPort_.accept()).isOpen(); worked = true)
        downloads_.emplace_back().socket = std::move(socket);
    for (Link& link : links_) {
        if (!link.ended) worked |= receive(link);
        // The end of a link is told before newer ones are read: a client that comes back isn't there twice.
        if (!link.ended) continue;
        link.told = worked = true;
        guarded([&] { handlers_.closed(link.session); });
    }
    const bool answers = std::ranges::any_of(links_, [](const Link& link) { return !link.unsent.empty(); });
    if (handlers_.beforeAnswers && (worked || answers)) guarded(handlers_.beforeAnswers);
    for (Link& link : links_) worked |= flush(link);
    for (Link& link : downloads_) worked |= serveFile(link);
    // Goes by `told`, not `ended`: a link closed after the loop above, as by beforeAnswers, stays
    // until the next poll has told of its end.
    links_.remove_if([](const Link& link) { return link.told; });
    downloads_.remove_if([](const Link& link) { return link.ended; });
    return worked;
}

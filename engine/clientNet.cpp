/*
 * Runs one connection as a small state machine that poll() moves on step by step: wanted, looking
 * up, connecting, connected, or closed. Sending only queues, and connecting closes the old link
 * and notes the wish for a new one; the callbacks happen inside poll(). Each close() raises the
 * link's number, by which running code notices that a callback has ordered another link. Queued
 * packets outlive a link, apart from a reconnection's greetings.
 */
#include "engine/clientNet.h"

#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <deque>
#include <thread>
#include <utility>

#include "engine/clock.h"
#include "engine/error.h"
#include "engine/log.h"
#include "engine/socket.h"

namespace engine {

namespace {
constexpr double connectLimit = 10, answerLimit = 90, pauseBetweenReconnects = 1;

// Looks a host up without stopping the game. Nobody waits for one that is no longer wanted.
class Lookup {
public:
    Lookup(std::string host, std::uint16_t port) : result_(std::make_shared<Result>()) {
        // The search holds its own share of the result, so the thread may finish after this object
        // is gone.
        const auto find = [result = result_, host = std::move(host), port] {
            result->addresses = findAddresses(host, port);
            // Set after the addresses: whoever sees it may read them, and nobody should before.
            result->done = true;
        };
        // A simulated clock doesn't know how long a look-up takes.
        if (clock::simulated())
            find();
        else
            std::thread(find).detach();
    }
    bool done() const { return result_->done; }
    std::vector<sockaddr_storage>& addresses() { return result_->addresses; }

private:
    struct Result {
        std::atomic<bool> done = false;
        std::vector<sockaddr_storage> addresses;
    };
    std::shared_ptr<Result> result_;
};
}  // namespace

struct ClientNet::Link {
    enum class State : std::uint8_t { closed, wanted, lookingUp, connecting, connected };

    std::function<void(const Frame&)> received;
    std::function<void()> connected, failed, lost, reconnectBegun, reconnected;

    std::string host;
    std::uint16_t port = 0;
    State state = State::closed;
    bool isReconnect = false;
    // Callbacks may order another link: then the work on this one ends.
    unsigned number = 0;
    double notBefore = 0, begun = -pauseBetweenReconnects, unansweredSince = 0;
    bool unanswered = false;

    std::unique_ptr<Lookup> lookup;
    Socket socket;
    FrameReader reader;
    std::deque<std::string> unsent, waited;  // what waited for this link comes after what greets it
    std::size_t sentOfFirst = 0;
    std::size_t greetings = 0;  // of the unsent ones, the first few: a reconnection's own

    static void call(const std::function<void()>& callback) {
        if (callback) guarded(callback);
    }

    // Only notes the wish; a later poll() acts on it. A reconnection waits until a second after
    // the last attempt began: if that was at 20, it starts no earlier than 21, and by 50 there is
    // nothing left to wait for.
    void open(bool reconnect) {
        close();
        state = State::wanted;
        isReconnect = reconnect;
        notBefore = reconnect ? begun + pauseBetweenReconnects : 0;
    }

    // Keeps the host, the callbacks and the other unsent packets, and calls nobody, so it can go
    // before any callback.
    void close() {
        ++number;
        state = State::closed;
        socket.close();
        lookup.reset();
        reader = {};
        unanswered = false;
        sentOfFirst = 0;  // half a packet is worth nothing to the next link
        // Nor is what should have greeted this one: the next is greeted anew, and once.
        unsent.erase(unsent.begin(), unsent.begin() + static_cast<std::ptrdiff_t>(std::exchange(greetings, 0)));
    }

    bool begin() {
        if (clock::seconds() < notBefore) return false;
        begun = clock::seconds();
        state = State::lookingUp;
        lookup = std::make_unique<Lookup>(host, port);
        // Last, because the callback may order another link, whose state must then stay as it is.
        if (isReconnect) call(reconnectBegun);
        return true;
    }

    // Tries one address after the other.
    bool connectOn() {
        if (clock::seconds() - begun > connectLimit) return fail();
        if (state == State::lookingUp && !lookup->done()) return false;
        // While looking up there has been no attempt yet; calling that failed leads on to the
        // first address. With two addresses, a failed first one leads to the second, and a failed
        // second to an empty list and fail().
        Socket::Progress progress = state == State::connecting ? socket.connecting() : Socket::Progress::failed;
        if (progress == Socket::Progress::waiting) return false;
        if (progress == Socket::Progress::done) return succeed();
        auto& addresses = lookup->addresses();
        if (addresses.empty()) return fail();
        socket = Socket::connectTo(addresses.front());
        addresses.erase(addresses.begin());
        state = State::connecting;
        return true;
    }

    // Closes first, so that a link ordered by the callback isn't closed again.
    bool fail() {
        close();
        call(failed);
        return true;
    }

    bool succeed() {
        state = State::connected;
        // What has waited steps aside while the callback runs. With a and b waiting and g sent by
        // the callback, the queue becomes g, a, b.
        waited.swap(unsent);
        const unsigned current = number;
        call(isReconnect ? reconnected : connected);
        // If the callback ordered another link, its packets are no greeting of this one and stay
        // queued.
        if (isReconnect && number == current) greetings = unsent.size();
        unsent.insert(unsent.end(), std::make_move_iterator(waited.begin()), std::make_move_iterator(waited.end()));
        waited.clear();
        return true;
    }

    bool receive() {
        std::string bytes;
        const bool worked = socket.receive(bytes);
        if (worked) unanswered = false;
        reader.add(bytes);
        Frame packet;
        // A callback may close the link, which also replaces the reader; what was left in it is
        // dropped.
        for (const unsigned current = number; number == current && reader.next(packet);)
            if (received) guarded([&] { received(packet); });
        return worked;
    }

    bool send() {
        bool worked = false;
        while (!unsent.empty() && socket.isOpen()) {
            const std::size_t sent = socket.send(std::string_view(unsent.front()).substr(sentOfFirst));
            if (sent == 0) break;
            worked = true;
            // Counts from the first packet without an answer; later ones don't postpone the limit.
            if (!unanswered) unansweredSince = clock::seconds();
            unanswered = true;
            // Of 100 bytes the socket may take 60; the next call goes on from byte 60.
            sentOfFirst += sent;
            if (sentOfFirst < unsent.front().size()) break;
            unsent.pop_front();
            if (greetings) --greetings;
            sentOfFirst = 0;
        }
        return worked;
    }

    // Receives before judging the silence, so that an answer already there counts, and whole
    // packets are handed over before the link is reported lost.
    bool exchange() {
        const unsigned current = number;
        bool worked = receive();
        // The link is another one now: going on could close it and report it lost.
        if (number != current) return true;
        if (reader.broken()) complain("The server at " + host + " sent something that is no packet");
        const bool silent = unanswered && clock::seconds() - unansweredSince > answerLimit;
        if (!reader.broken() && !silent) worked |= send();
        if (socket.isOpen() && !reader.broken() && !silent) return worked;
        close();
        call(lost);
        return true;
    }
};

ClientNet clientNet;

ClientNet::ClientNet() : link_(std::make_unique<Link>()) {}
// Link is complete here, which unique_ptr needs to destroy it.
ClientNet::~ClientNet() = default;

void ClientNet::registerScriptHandler(std::function<void(const Frame&)> received) {
    link_->received = std::move(received);
}
void ClientNet::registerConnectionHandler(std::function<void()> connected) { link_->connected = std::move(connected); }
void ClientNet::registerConnectFailHandler(std::function<void()> failed) { link_->failed = std::move(failed); }
void ClientNet::registerDisconnectionHandler(std::function<void()> lost) { link_->lost = std::move(lost); }
void ClientNet::registerStartReconnectionHandler(std::function<void()> begun) {
    link_->reconnectBegun = std::move(begun);
}
void ClientNet::registerReconnectionHandler(std::function<void()> reconnected) {
    link_->reconnected = std::move(reconnected);
}

void ClientNet::ConnectServer(std::string host, std::uint16_t port) {
    link_->host = std::move(host);
    link_->port = port;
    link_->open(false);
}
void ClientNet::ReconnectServer() { link_->open(true); }
void ClientNet::Stop() { link_->open(false); }

void ClientNet::sendFrame(std::uint16_t packetID, std::string_view fields) {
    debugLog("**********send:%d**********", packetID);
    link_->unsent.push_back(makeFrame(packetID, fields));
}
// Reads each queued packet back. One that is half sent still counts, and waited is searched
// because the queue lies there during a connection callback.
bool ClientNet::waits(std::uint16_t packetID) const {
    const auto isOne = [&](const std::string& bytes) {
        FrameReader reader;
        reader.add(bytes);
        Frame frame;
        return reader.next(frame) && frame.packetID == packetID;
    };
    return std::ranges::any_of(link_->unsent, isOne) || std::ranges::any_of(link_->waited, isOne);
}
void ClientNet::forgetUnsent() {
    // Goes before the clearing: close() erases the greetings from the front of unsent, so they
    // must still be there.
    link_->close();
    link_->unsent.clear();
    link_->waited.clear();
}

bool ClientNet::poll() {
    switch (link_->state) {
        case Link::State::closed:
            return false;
        case Link::State::wanted:
            return link_->begin();
        case Link::State::lookingUp:
        case Link::State::connecting:
            return link_->connectOn();
        case Link::State::connected:
            return link_->exchange();
    }
    return false;
}

}  // namespace engine

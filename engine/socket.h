#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct sockaddr_storage;

namespace engine {

// One TCP link or listening port that never waits. Nothing is reported: whoever owns it asks in each frame.
class Socket {
public:
    Socket() = default;
    Socket(Socket&& other) noexcept : descriptor_(other.descriptor_) { other.descriptor_ = -1; }
    Socket& operator=(Socket&& other) noexcept;
    ~Socket() { close(); }

    // Begins to connect. `address` is one that `findAddresses` gave.
    static Socket connectTo(const sockaddr_storage& address);
    // Listens on this machine alone; port 0 takes a free one. Closed if the port can't be had.
    static Socket listenHere(std::uint16_t port);
    // The next one that asked for a link, or a closed socket.
    Socket accept() const;
    std::uint16_t port() const;

    bool isOpen() const { return descriptor_ >= 0; }
    void close();

    enum class Progress : std::uint8_t { waiting, done, failed };
    Progress connecting() const;

    // Appends what has arrived, at most about a megabyte at once. Closes itself when the peer has.
    bool receive(std::string& bytes);
    // How many of the bytes the system took; the rest is for later.
    std::size_t send(std::string_view bytes);

private:
    explicit Socket(int descriptor) : descriptor_(descriptor) {}
    int descriptor_ = -1;
};

// Where a host can be reached; empty if it is unknown. A name may take seconds, a number doesn't.
std::vector<sockaddr_storage> findAddresses(const std::string& host, std::uint16_t port);

}  // namespace engine

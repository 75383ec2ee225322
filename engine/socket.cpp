/*
 * Wraps non-blocking TCP sockets so that their owner can poll them without being held up.
 * `connectTo`, `listenHere` and `accept` pass each new descriptor through `prepared`, and a
 * failure yields a closed socket instead of an error. After `connectTo`, the owner asks
 * `connecting` until it is done, then uses `receive` and `send`, which close the socket when the
 * link breaks. `findAddresses` stands apart: it does wait, for the name to be resolved.
 */
#include "engine/socket.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace engine {

namespace {
#ifdef MSG_NOSIGNAL
// Makes a send to a peer that has gone fail with EPIPE instead of raising SIGPIPE.
constexpr int quietly = MSG_NOSIGNAL;
#else
constexpr int quietly = 0;
#endif

// A peer that has gone must not end the process, and small packets must not wait for more.
int prepared(int descriptor) {
    // Passes a failure through, so callers can wrap the result unchecked and get a closed socket.
    if (descriptor < 0) return descriptor;
    fcntl(descriptor, F_SETFL, fcntl(descriptor, F_GETFL) | O_NONBLOCK);
    fcntl(descriptor, F_SETFD, FD_CLOEXEC);
    const int on = 1;
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
#ifdef SO_NOSIGPIPE
    setsockopt(descriptor, SOL_SOCKET, SO_NOSIGPIPE, &on, sizeof on);
#endif
    return descriptor;
}

// The system wants the length of the address family in use, not of the whole storage. Whatever
// isn't IPv6 counts as IPv4.
socklen_t lengthOf(const sockaddr_storage& address) {
    return address.ss_family == AF_INET6 ? sizeof(sockaddr_in6) : sizeof(sockaddr_in);
}
}  // namespace

Socket& Socket::operator=(Socket&& other) noexcept {
    // The old descriptor passes to `other` and is closed when that ends, which for a temporary is
    // at once.
    std::swap(descriptor_, other.descriptor_);
    return *this;
}

void Socket::close() {
    if (descriptor_ >= 0) ::close(descriptor_);
    // Makes a second call harmless: the system may soon give the same number to another file.
    descriptor_ = -1;
}

Socket Socket::connectTo(const sockaddr_storage& address) {
    Socket socket(prepared(::socket(address.ss_family, SOCK_STREAM, 0)));
    const int result = ::connect(socket.descriptor_, reinterpret_cast<const sockaddr*>(&address), lengthOf(address));
    // A connect that doesn't block usually reports EINPROGRESS, which is no failure; `connecting`
    // tells how it ends.
    if (result != 0 && errno != EINPROGRESS) socket.close();
    return socket;
}

Socket Socket::listenHere(std::uint16_t port) {
    Socket socket(prepared(::socket(AF_INET, SOCK_STREAM, 0)));
    const int on = 1;
    // Lets a restarted program have its port again while old links on it still time out.
    setsockopt(socket.descriptor_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    if (bind(socket.descriptor_, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0 ||
        listen(socket.descriptor_, SOMAXCONN) != 0)
        socket.close();
    return socket;
}

// With nobody waiting, the system gives -1 and the result is closed, just as after an error. The
// new descriptor is prepared itself, since on Linux it doesn't inherit being non-blocking.
Socket Socket::accept() const { return Socket(prepared(::accept(descriptor_, nullptr, nullptr))); }

std::uint16_t Socket::port() const {
    sockaddr_in address{};
    socklen_t length = sizeof address;
    getsockname(descriptor_, reinterpret_cast<sockaddr*>(&address), &length);
    return ntohs(address.sin_port);
}

Socket::Progress Socket::connecting() const {
    pollfd waiting{descriptor_, POLLOUT, 0};
    if (!isOpen()) return Progress::failed;
    // A timeout of 0 only looks. The socket turns writable when the attempt ends, whether well or
    // badly, so the error below decides.
    if (poll(&waiting, 1, 0) <= 0) return Progress::waiting;
    int error = 0;
    socklen_t length = sizeof error;
    getsockopt(descriptor_, SOL_SOCKET, SO_ERROR, &error, &length);
    return error == 0 ? Progress::done : Progress::failed;
}

bool Socket::receive(std::string& bytes) {
    constexpr std::size_t piece = 1 << 14, most = 1 << 20;
    std::size_t received = 0;
    // Checked before each piece, so one call may go over `most` by almost 16 KB.
    while (isOpen() && received < most) {
        char buffer[piece];
        const ssize_t count = recv(descriptor_, buffer, sizeof buffer, 0);
        if (count > 0) {
            bytes.append(buffer, static_cast<std::size_t>(count));
            received += static_cast<std::size_t>(count);
        } else if (count == 0 || (errno != EAGAIN && errno != EWOULDBLOCK && errno != EINTR)) {
            close();
        } else if (errno != EINTR) {
            break;
        }
    }
    // True even if the socket closed in this same call: the owner should take the bytes before it
    // looks at `isOpen`.
    return received > 0;
}

std::size_t Socket::send(std::string_view bytes) {
    std::size_t sent = 0;
    while (isOpen() && sent < bytes.size()) {
        const ssize_t count = ::send(descriptor_, bytes.data() + sent, bytes.size() - sent, quietly);
        if (count >= 0)
            sent += static_cast<std::size_t>(count);
        else if (errno == EAGAIN || errno == EWOULDBLOCK)
            break;
        else if (errno != EINTR)
            close();
    }
    return sent;
}

std::vector<sockaddr_storage> findAddresses(const std::string& host, std::uint16_t port) {
    addrinfo wanted{};
    // Without a type, each address could come back once for every kind of socket.
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    std::vector<sockaddr_storage> addresses;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return addresses;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        if (each->ai_addrlen > sizeof(sockaddr_storage)) continue;
        std::memcpy(&addresses.emplace_back(), each->ai_addr, each->ai_addrlen);
    }
    freeaddrinfo(found);
    return addresses;
}

}  // namespace engine

#include "Classes/server/Socket.h"

#include "Classes/cards/TableTime.h"
#include "Classes/server/SocketException.h"
#include "app_core/http/ServerLog.h"
#include "engine/core/Core.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstring>

namespace {

// Longest time until a waiting call notices that the socket is to be closed.
constexpr double closeNoticeSeconds = 0.2;

std::string errorText() {
    return std::strerror(errno);
}

int64_t awakeMicros() {
    return engine::clock().awakeMicros();
}

constexpr double forEver = -1;

// Waits until the descriptor is ready or has failed. Returns the result of poll(), which is 0 after a timeout.
int pollFor(int descriptor, short events, double seconds) {
    pollfd waiting{descriptor, events, 0};
    return ::poll(&waiting, 1, seconds == forEver ? -1 : static_cast<int>(seconds * 1000));
}

void setOption(int descriptor, int level, int option, int value, const char* complaint) {
    if (::setsockopt(descriptor, level, option, &value, sizeof(value)) != 0)
        ServerLog::log(LOGLEVEL::ERROR, complaint);
}

std::string dottedAddress(const sockaddr_storage& address) {
    char text[INET6_ADDRSTRLEN] = "";
    if (address.ss_family == AF_INET)
        ::inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in&>(address).sin_addr, text, sizeof(text));
    else if (address.ss_family == AF_INET6)
        ::inet_ntop(AF_INET6, &reinterpret_cast<const sockaddr_in6&>(address).sin6_addr, text, sizeof(text));
    return text;
}

int portOf(const sockaddr_storage& address) {
    return ntohs(address.ss_family == AF_INET6 ? reinterpret_cast<const sockaddr_in6&>(address).sin6_port
                                               : reinterpret_cast<const sockaddr_in&>(address).sin_port);
}

// Returns the address's length, or 0 if the host is unknown. Prefers IPv4 addresses.
socklen_t findAddress(const std::string& host, int port, sockaddr_storage& address) {
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(host.c_str(), nullptr, &hints, &found) != 0 || !found)
        return 0;
    const addrinfo* chosen = found;
    while (chosen && chosen->ai_family != AF_INET)
        chosen = chosen->ai_next;
    if (!chosen)
        chosen = found;
    const socklen_t length = chosen->ai_addrlen;
    std::memcpy(&address, chosen->ai_addr, length);
    ::freeaddrinfo(found);

    if (address.ss_family == AF_INET6)
        reinterpret_cast<sockaddr_in6&>(address).sin6_port = htons(static_cast<uint16_t>(port));
    else
        reinterpret_cast<sockaddr_in&>(address).sin_port = htons(static_cast<uint16_t>(port));
    return length;
}

void closeLogged(int descriptor) {
    ::close(descriptor);
    ServerLog::log(LOGLEVEL::INFO, "closeSocketThread sock=" + std::to_string(descriptor));
}

} // namespace

void closeSocketThread(int descriptor) {
    if (!GameThreads::start(nullptr, [descriptor] { closeLogged(descriptor); }))
        closeLogged(descriptor);
}

class Socket::DescriptorUse {
public:
    explicit DescriptorUse(const Socket& usedSocket) : socket(usedSocket) {
        std::lock_guard lock(socket.descriptorMutex);
        if (socket.sock >= 0 && !socket.closeWhenUnused) {
            descriptor = socket.sock;
            ++socket.descriptorUsers;
        }
    }
    DescriptorUse(const DescriptorUse&) = delete;
    DescriptorUse& operator=(const DescriptorUse&) = delete;
    ~DescriptorUse() {
        if (descriptor >= 0) {
            std::lock_guard lock(socket.descriptorMutex);
            --socket.descriptorUsers;
            socket.closeDescriptorsIfUnused();
        }
    }

    explicit operator bool() const { return descriptor >= 0; }
    operator int() const { return descriptor; }

private:
    const Socket& socket;
    int descriptor = -1;
};

Socket::~Socket() {
    if (sock >= 0) {
        ServerLog::log(LOGLEVEL::INFO, "destructor called for Socket sock=" + std::to_string(sock));
        closeSocketThread(sock);
    }
    if (ipv4Sock >= 0) {
        ServerLog::log(LOGLEVEL::INFO, "destructor called for ipv4Sock Socket sock=" + std::to_string(ipv4Sock));
        closeSocketThread(ipv4Sock);
    }
}

std::shared_ptr<Socket> Socket::createNew() const {
    return std::make_shared<Socket>();
}

void Socket::Create() {
    if (isOpen()) {
        Close();
        CloseListeningSock();
    }
    std::lock_guard lock(descriptorMutex);
    sock = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    closeWhenUnused = false;
    engine::log("Socket: Socket created with id:%d", sock);
}

void Socket::CreateIpv6() {
    std::lock_guard lock(descriptorMutex);
    sock = ::socket(AF_INET6, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (sock >= 0)
        ServerLog::log(LOGLEVEL::INFO, "ipv6 Socket created");
}

bool Socket::isOpen() const {
    std::lock_guard lock(descriptorMutex);
    return sock >= 0 && !closeWhenUnused;
}

bool Socket::Connect(const std::string& host, int port) {
    {
        const DescriptorUse descriptor(*this);
        if (!descriptor)
            return false;
        engine::log("Socket::connecting %d", static_cast<int>(descriptor));
    }

    sockaddr_storage address{};
    const socklen_t addressLength = findAddress(host, port, address);
    if (addressLength == 0)
        return false;
    if (address.ss_family == AF_INET6) {
        {
            std::lock_guard lock(descriptorMutex);
            ipv4Sock = sock;
            sock = -1;
        }
        CreateIpv6();
    }

    const DescriptorUse descriptor(*this);
    if (!descriptor)
        return false;
    SetSocketBlockingEnabled(descriptor, false);
    bool connected = false;
    for (int attempt = 0; attempt < 2 && !connected && !closePending; ++attempt) {
        if (::connect(descriptor, reinterpret_cast<const sockaddr*>(&address), addressLength) == 0 ||
            errno == EISCONN) {
            connected = true;
        } else if (errno == EINPROGRESS || errno == EALREADY) {
            engine::log("EINPROGRESS in connect() - selecting");
            connected = waitUntilConnected(descriptor);
        } else {
            engine::log("Error connecting %d - %s", errno, errorText().c_str());
        }
    }
    SetSocketBlockingEnabled(descriptor, true);
    if (!connected)
        return false;
    setOption(descriptor, IPPROTO_TCP, TCP_NODELAY, 1, "failed to set TCP_NODELAY");

    // requestClose() sets closePending before it clears isConnected. So even if it runs on another thread right now,
    // isConnected is false in the end.
    isConnected = true;
    if (closePending)
        isConnected = false;
    return isConnected;
}

bool Socket::waitUntilConnected(int descriptor) {
    double left = connectSeconds;
    int ready = 0;
    while (ready == 0 && left > 0 && !closePending) {
        ready = pollFor(descriptor, POLLOUT, std::min(left, closeNoticeSeconds));
        left -= closeNoticeSeconds;
    }
    if (ready == 0 || (ready < 0 && errno == EINTR)) {
        engine::log("Timeout in select() - Cancelling!");
        return false;
    }
    if (ready < 0) {
        engine::log("Error connecting %d - %s", errno, errorText().c_str());
        return false;
    }
    int error = 0;
    socklen_t size = sizeof(error);
    if (::getsockopt(descriptor, SOL_SOCKET, SO_ERROR, &error, &size) != 0) {
        engine::log("Error in getsockopt() %d - %s", errno, errorText().c_str());
        return false;
    }
    if (error != 0) {
        engine::log("Error in delayed connection() %d - %s", error, std::strerror(error));
        return false;
    }
    return true;
}

void Socket::setServerSocketOptions() {
    const DescriptorUse descriptor(*this);
    const int on = 1;
    if (::setsockopt(descriptor, SOL_SOCKET, SO_REUSEADDR, &on, sizeof(on)) != 0)
        engine::log("setsockopt SO_REUSEADDR failed");
}

bool Socket::Bind(int port, bool loopbackOnly) {
    const DescriptorUse descriptor(*this);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(loopbackOnly ? INADDR_LOOPBACK : INADDR_ANY);
    return descriptor && ::bind(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
}

bool Socket::isPortFree(int port) {
    const int probe = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    ::setsockopt(probe, SOL_SOCKET, SO_REUSEADDR, &on, sizeof(on));
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    const bool isFree = ::bind(probe, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    ::close(probe);
    return isFree;
}

bool Socket::Listen() {
    const DescriptorUse descriptor(*this);
    return descriptor && ::listen(descriptor, 100) == 0;
}

int Socket::GetSockBindPort() const {
    const DescriptorUse descriptor(*this);
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    if (!descriptor || ::getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size) != 0)
        return 0;
    return portOf(address);
}

std::shared_ptr<Socket> Socket::Accept() {
    const DescriptorUse descriptor(*this);
    if (!descriptor)
        return nullptr;
    const int accepted = ::accept4(descriptor, nullptr, nullptr, SOCK_CLOEXEC);
    if (accepted < 0) {
        // Only these errors end the listening socket. All others concern one connection or are temporary.
        listenerDead = errno == EBADF || errno == EINVAL || errno == ENOTSOCK;
        if (const std::string error = errorText(); isOpen())
            engine::log("accept error occured: (%s)", error.c_str());
        return nullptr;
    }
    std::shared_ptr<Socket> socket = createNew();
    if (!socket) {
        ::shutdown(accepted, SHUT_RDWR);
        ::close(accepted);
        return nullptr;
    }
    socket->sock = accepted;
    socket->threadOwner = threadOwner;
    setOption(accepted, IPPROTO_TCP, TCP_NODELAY, 1, "failed to set TCP_NODELAY");
    socket->isConnected = true;
    return socket;
}

int Socket::sendExact(const void* data, int length) {
    if (!data || length < 1)
        return 0;
    int sent = 0;
    const DescriptorUse descriptor(*this);
    while (descriptor && sent < length && !closePending) {
        const ssize_t count = ::send(descriptor, static_cast<const char*>(data) + sent,
                                     static_cast<size_t>(length - sent), MSG_NOSIGNAL | MSG_DONTWAIT);
        if (count >= 0) {
            sent += static_cast<int>(count);
        } else if (errno == EAGAIN || errno == EWOULDBLOCK) {
            pollFor(descriptor, POLLOUT, closeNoticeSeconds);
        } else if (errno != EINTR) {
            noteError(errno);
            ServerLog::log(LOGLEVEL::TRACE, "sent error");
            break;
        }
    }
    return sent;
}

int Socket::readExact(void* buffer, int length) {
    ServerLog::log(LOGLEVEL::TRACE, "before readExact");
    const double limit = readSeconds;
    const int64_t start = limit > 0 ? awakeMicros() : 0;
    int received = 0;
    {
        const DescriptorUse descriptor(*this);
        while (descriptor && received < length && !closePending) {
            const ssize_t count = ::recv(descriptor, static_cast<char*>(buffer) + received,
                                         static_cast<size_t>(length - received), MSG_DONTWAIT);
            if (count > 0) {
                received += static_cast<int>(count);
                lastDataMicros = awakeMicros();
            } else if (count == 0) {
                noteEndOfStream();
                break;
            } else if (errno == EAGAIN || errno == EWOULDBLOCK) {
                const double spent = limit > 0 ? static_cast<double>(awakeMicros() - start) / 1e6 : 0;
                const double left = limit > 0 ? std::max(limit - spent, 0.0) : forEver;
                if (pollFor(descriptor, POLLIN, left) == 0)
                    break;
            } else if (errno != EINTR) {
                noteError(errno);
                break;
            }
        }
    }
    if (received != length)
        throw SocketException(shared_from_this());
    return length;
}

bool Socket::Close() {
    // Set the time first, since other threads need it as soon as they see that the connection is lost.
    noteDisconnection();
    if (isConnected.exchange(false)) {
        ServerLog::log(LOGLEVEL::TRACE, "closing socket\n");
        ::shutdown(DescriptorUse(*this), SHUT_RDWR);
    }
    return true;
}

bool Socket::Shutdown() {
    if (isConnected.exchange(false)) {
        ServerLog::log(LOGLEVEL::TRACE, "shutdown socket\n");
        ::shutdown(DescriptorUse(*this), SHUT_RDWR);
    }
    return true;
}

void Socket::markToClose(bool doubtfulPeer) {
    if (doubtfulPeer)
        isDoubtFulPeer = true;
    ignoresPeer = true;
    requestClose();
}

void Socket::requestClose() {
    noteDisconnection();
    closePending = true;
    isConnected = false;
    // Shutting down only the reading side wakes the reader but sends nothing, so that the peer then gets a reset.
    closeWhenUnusedAfter(SHUT_RD);
    wakeThreads();
}

bool Socket::CloseListeningSock() {
    closeWhenUnusedAfter(SHUT_RDWR);
    return true;
}

std::shared_ptr<const void> Socket::keepOpen() {
    return {new DescriptorUse(*this), [self = shared_from_this()](const DescriptorUse* use) { delete use; }};
}

void Socket::closeWhenUnusedAfter(int shutdownHow) {
    std::lock_guard lock(descriptorMutex);
    if (sock < 0 || closeWhenUnused)
        return;
    const linger resetOnClose{1, 0};
    ::setsockopt(sock, SOL_SOCKET, SO_LINGER, &resetOnClose, sizeof(resetOnClose));
    ::shutdown(sock, shutdownHow);
    closeWhenUnused = true;
    closeDescriptorsIfUnused();
}

void Socket::closeDescriptorsIfUnused() const {
    if (!closeWhenUnused || descriptorUsers > 0)
        return;
    for (int* descriptor : {&sock, &ipv4Sock}) {
        if (*descriptor >= 0) {
            ::close(*descriptor);
            *descriptor = -1;
        }
    }
}

void Socket::noteEndOfStream() {
    // If this side has closed the connection, the end of the stream doesn't show that the peer did.
    if (isConnected && !closePending)
        sawEnd = true;
}

void Socket::noteError(int error) {
    // After EPIPE, the peer has closed the connection and refuses further data.
    if (error == EPIPE)
        noteEndOfStream();
    else
        sawError = true;
}

void Socket::noteDisconnection() {
    int64_t never = 0;
    disconnectionTime.compare_exchange_strong(never, tableSecs());
}

bool Socket::setKeepAlive(int idleSeconds) {
    const DescriptorUse descriptor(*this);
    const int interval = idleSeconds > -3 && idleSeconds < 3 ? 1 : idleSeconds / 3;
    const struct {
        int level;
        int option;
        int value;
    } options[] = {
        {SOL_SOCKET, SO_KEEPALIVE, 1},
        {IPPROTO_TCP, TCP_KEEPIDLE, idleSeconds},
        {IPPROTO_TCP, TCP_KEEPINTVL, interval},
        {IPPROTO_TCP, TCP_KEEPCNT, 3},
    };
    return std::all_of(std::begin(options), std::end(options), [&](const auto& option) {
        return ::setsockopt(descriptor, option.level, option.option, &option.value, sizeof(option.value)) == 0;
    });
}

bool Socket::SetDefaultSocketOptions() {
    const DescriptorUse descriptor(*this);
    const timeval oneSecond{1, 0};
    for (const int option : {SO_RCVTIMEO, SO_SNDTIMEO})
        if (::setsockopt(descriptor, SOL_SOCKET, option, &oneSecond, sizeof(oneSecond)) != 0)
            engine::log("failed to set sockopt");
    return true;
}

void Socket::SetSocketBlockingEnabled(int descriptor, bool blocking) {
    const int flags = ::fcntl(descriptor, F_GETFL, 0);
    if (flags < 0) {
        engine::log("Error fcntl(..., F_GETFL) (%s)", errorText().c_str());
        return;
    }
    if (::fcntl(descriptor, F_SETFL, blocking ? flags & ~O_NONBLOCK : flags | O_NONBLOCK) < 0)
        engine::log("Error fcntl(..., F_SETFL) (%s)", errorText().c_str());
}

std::string Socket::GetPeerName() const {
    const DescriptorUse descriptor(*this);
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    ::getpeername(descriptor, reinterpret_cast<sockaddr*>(&address), &size);
    return dottedAddress(address);
}

std::string Socket::GetSockName() const {
    const DescriptorUse descriptor(*this);
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    ::getsockname(descriptor, reinterpret_cast<sockaddr*>(&address), &size);
    return dottedAddress(address);
}

bool Socket::GetPeerAddress(char* buffer, size_t size) const {
    const DescriptorUse descriptor(*this);
    sockaddr_storage address{};
    socklen_t addressSize = sizeof(address);
    if (!descriptor || ::getpeername(descriptor, reinterpret_cast<sockaddr*>(&address), &addressSize) != 0)
        return false;
    std::snprintf(buffer, size, "%s:%d", dottedAddress(address).c_str(), portOf(address));
    return true;
}

uint32_t Socket::Resolve(const std::string& name) {
    addrinfo hints{};
    hints.ai_family = AF_INET;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (::getaddrinfo(name.c_str(), nullptr, &hints, &found) != 0 || !found)
        return 0;
    const uint32_t address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr.s_addr;
    ::freeaddrinfo(found);
    return address;
}

/*
 * Sends one short fixed text as a UDP broadcast to the local network. startServer() works out the
 * target before it opens a socket, then lets prepare() set the socket up, sends the datagram and
 * closes the socket again, so no descriptor outlives a call. The port given to
 * initSharedInstance() is the destination port. The sending port is left to the system.
 */
#include "Classes/server/unused/UDPServerDiscoveryClient.h"

#include "Classes/server/Socket.h"
#include "engine/core/Core.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace {

constexpr const char* broadcastHost = "255.255.255.255";
// The text that is broadcast, including its terminating zero.
constexpr char probe[] = "TESTDATA";

std::unique_ptr<UDPServerDiscoveryClient> instance;

// Prepares the socket for broadcasts, on any address and port. Logs an error and returns false if that fails.
bool prepare(int descriptor) {
    const int on = 1;
    // The system refuses to send to a broadcast address unless this option is set.
    if (::setsockopt(descriptor, SOL_SOCKET, SO_BROADCAST, &on, sizeof(on)) != 0) {
        engine::log("setsockopt (SO_BROADCAST)%s", std::strerror(errno));
        return false;
    }
    // The zeroed fields carry meaning here: port 0 lets the system pick a free port, and address 0
    // stands for every local interface.
    sockaddr_in any{};
    any.sin_family = AF_INET;
    if (::bind(descriptor, reinterpret_cast<const sockaddr*>(&any), sizeof(any)) != 0) {
        engine::log("cannot bind port");
        return false;
    }
    return true;
}

} // namespace

void UDPServerDiscoveryClient::initSharedInstance(int32_t port) {
    // A second call destroys the former object, so pointers that inst() returned earlier must not
    // be used afterwards.
    instance = std::make_unique<UDPServerDiscoveryClient>(port);
}

UDPServerDiscoveryClient* UDPServerDiscoveryClient::inst() {
    return instance.get();
}

bool UDPServerDiscoveryClient::startServer() {
    sockaddr_in target{};
    target.sin_family = AF_INET;
    target.sin_port = htons(static_cast<uint16_t>(port));
    // The broadcast address resolves to itself. For an unknown name, this returns 0.
    target.sin_addr.s_addr = Socket::Resolve(broadcastHost);
    if (target.sin_addr.s_addr == 0) {
        engine::log("UDPServerDiscoveryClient: unknown host");
        return false;
    }
    engine::log("UDPServerDiscoveryClient: sending data to '%s' (IP : %s)", broadcastHost, broadcastHost);

    const int descriptor = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (descriptor < 0) {
        engine::log("cannot open socket");
        return false;
    }
    bool sent = false;
    if (prepare(descriptor)) {
        // sendto() returns the number of bytes sent, or -1. The probe has 8 letters and a
        // terminating zero, so only a result of 9 counts as success.
        sent = ::sendto(descriptor, probe, sizeof(probe), 0, reinterpret_cast<const sockaddr*>(&target),
                        sizeof(target)) == static_cast<ssize_t>(sizeof(probe));
        if (!sent)
            engine::log("cannot send data %d", errno);
    }
    ::close(descriptor);
    return sent;
}

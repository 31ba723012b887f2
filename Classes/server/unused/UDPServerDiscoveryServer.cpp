/*
 * Receives UDP datagrams on one fixed port and logs the text and the sender of each. startServer()
 * opens a socket and prepare() binds it, and if either fails, the call ends with false. After
 * that, the loop keeps the calling thread for good, and no answer goes back to the sender.
 */
#include "Classes/server/unused/UDPServerDiscoveryServer.h"

#include "engine/core/Core.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr uint16_t listenPort = 1500;
// Longer datagrams are cut: of 150 bytes, the first 100 are logged and recvfrom() drops the rest.
constexpr size_t maxDatagram = 100;

std::unique_ptr<UDPServerDiscoveryServer> instance;

// Logs an error and returns false if the socket can't listen.
bool prepare(int descriptor) {
    const int on = 1;
    if (::setsockopt(descriptor, SOL_SOCKET, SO_BROADCAST, &on, sizeof(on)) != 0) {
        engine::log("UDPServerDiscoveryServer: setsockopt (SO_BROADCAST)");
        return false;
    }
    sockaddr_in any{};
    any.sin_family = AF_INET;
    any.sin_port = htons(listenPort);
    if (::bind(descriptor, reinterpret_cast<const sockaddr*>(&any), sizeof(any)) != 0) {
        engine::log("UDPServerDiscoveryServer: cannot bind port number %d", listenPort);
        return false;
    }
    return true;
}

} // namespace

void UDPServerDiscoveryServer::initSharedInstance(int32_t port) {
    // Replaces and destroys an earlier instance, which must not be listening any more at that
    // time.
    instance = std::make_unique<UDPServerDiscoveryServer>(port);
}

UDPServerDiscoveryServer* UDPServerDiscoveryServer::inst() {
    return instance.get();
}

bool UDPServerDiscoveryServer::startServer() {
    const int descriptor = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (descriptor < 0) {
        engine::log("UDPServerDiscoveryServer: cannot open socket");
        return false;
    }
    // prepare() leaves the descriptor open when it fails, so it is closed here.
    if (!prepare(descriptor)) {
        ::close(descriptor);
        return false;
    }
    engine::log("UDPServerDiscoveryServer: waiting for data on port UDP %u", listenPort);
    while (true) {
        // The extra byte terminates the string, even if the datagram has no terminating zero.
        char data[maxDatagram + 1] = {};
        sockaddr_in sender{};
        // recvfrom() reads this as the size of the buffer and overwrites it with the size of the
        // address, so it is set anew in each round.
        socklen_t senderLength = sizeof(sender);
        // Waits until a datagram comes. An empty one returns 0, which isn't an error, and is
        // logged with an empty text.
        if (::recvfrom(descriptor, data, maxDatagram, 0, reinterpret_cast<sockaddr*>(&sender), &senderLength) < 0) {
            engine::log("UDPServerDiscoveryServer: cannot receive data");
            continue;
        }
        char address[INET_ADDRSTRLEN] = "";
        ::inet_ntop(AF_INET, &sender.sin_addr, address, sizeof(address));
        engine::log("UDPServerDiscoveryServer: from %s:UDP%u : %s", address, ntohs(sender.sin_port), data);
    }
}

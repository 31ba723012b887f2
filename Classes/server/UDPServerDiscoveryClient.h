#pragma once

#include <cstdint>
#include <memory>

// Asks the local network for game servers by a broadcast.
class UDPServerDiscoveryClient {
public:
    static void initSharedInstance(int32_t port);
    // Null before that.
    static UDPServerDiscoveryClient* inst();

    explicit UDPServerDiscoveryClient(int32_t probedPort) : port(probedPort) {}
    // Sends one probe.
    bool startServer();

private:
    int32_t port;
};

#pragma once

#include <cstdint>
#include <memory>

// Searches for game servers in the local network with a broadcast. The game never uses it.
class UDPServerDiscoveryClient {
public:
    static void initSharedInstance(int32_t port);
    // Returns null before initSharedInstance().
    static UDPServerDiscoveryClient* inst();

    explicit UDPServerDiscoveryClient(int32_t probedPort) : port(probedPort) {}
    // Sends one broadcast. Returns whether that succeeded.
    bool startServer();

private:
    int32_t port;
};

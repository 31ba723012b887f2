#pragma once

#include <cstdint>
#include <memory>

// Prints the probes that reach this device.
class UDPServerDiscoveryServer {
public:
    static void initSharedInstance(int32_t port);
    // Null before that.
    static UDPServerDiscoveryServer* inst();

    explicit UDPServerDiscoveryServer(int32_t serverPort) : port(serverPort) {}
    // Returns only when it cannot listen: call it on a thread of its own.
    bool startServer();

private:
    int32_t port;
};

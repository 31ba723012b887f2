#pragma once

#include <cstdint>
#include <memory>

// Logs the broadcasts of UDPServerDiscoveryClient that this device receives. The game never uses it.
class UDPServerDiscoveryServer {
public:
    static void initSharedInstance(int32_t port);
    // Returns null before initSharedInstance().
    static UDPServerDiscoveryServer* inst();

    explicit UDPServerDiscoveryServer(int32_t serverPort) : port(serverPort) {}
    // Listens for broadcasts until the app ends, so call it on a separate thread. Returns false if it can't listen.
    bool startServer();

private:
    int32_t port;
};

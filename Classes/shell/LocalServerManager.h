#pragma once

#include "app_core/events/Signal.h"

#include <memory>
#include <mutex>
#include <vector>

class HostedServer;

// The game servers inside the app: offline tables are their rooms. They are made once, run until the process ends, and
// know what the player owns.
class LocalServerManager {
public:
    static LocalServerManager& getInstance();

    // Makes the servers of this edition, and installs the tournaments on offer. Any thread.
    void checkAndInitServers();
    // Main thread only.
    void startServers();
    // The servers stay for the next start.
    void stopServers();
    void updateBalances();

    const std::vector<std::unique_ptr<HostedServer>>& getServers() const { return servers; }

private:
    LocalServerManager();

    std::mutex creation;
    std::vector<std::unique_ptr<HostedServer>> servers;
    ScopedConnection balanceConnection;
};

#pragma once

#include "app_core/events/Signal.h"

#include <memory>
#include <mutex>
#include <vector>

class HostedServer;

// The game servers inside the app, which run the offline tables. They are created once and run until the process ends.
// updateBalances() passes them the player's current XP and chips.
class LocalServerManager {
public:
    static LocalServerManager& getInstance();

    // Creates the servers of this edition and loads the available tournaments. Thread-safe.
    void checkAndInitServers();
    // Starts the servers. Main thread only.
    void startServers();
    // Stops the servers, but keeps them for the next start.
    void stopServers();
    void updateBalances();

    const std::vector<std::unique_ptr<HostedServer>>& getServers() const { return servers; }

private:
    LocalServerManager();

    std::mutex creation;
    std::vector<std::unique_ptr<HostedServer>> servers;
    ScopedConnection balanceConnection;
};

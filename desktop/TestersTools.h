#pragma once

#include "app_core/events/Signal.h"

#include <mutex>
#include <string>

class GameServer;

// What the testers' options switch on. Settings are to be changed before anything has read them, as by changeSetting.
namespace desktop {

// The testers' mode, for this device.
void openTestersMode();
// Lets the panel's test download come from the backend, unless the tester has named another place.
void offerTestDownloads(int backendPort);

// The way into the admin console, and what the console hears there: who plays at the online poker tables. Any thread
// may ask.
class AdminAccess {
public:
    // Opens it for this run; nobody gets in before.
    void open(const std::string& code, int backendPort);
    // The tables that are told of; null before they go.
    void watch(GameServer* pokerTables);
    // The status as JSON, for who knows both credentials, one a line; empty for others.
    std::string tell(const std::string& credentials) const;

private:
    mutable std::mutex mutex;
    std::string expected;
    GameServer* tables = nullptr;
};

// Sends that many automatic players to the online poker tables once loading has ended.
class TestClients {
public:
    explicit TestClients(int count);

private:
    ScopedConnection connection;
};

} // namespace desktop

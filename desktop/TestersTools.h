#pragma once

#include "app_core/events/Signal.h"

#include <mutex>
#include <string>

class GameServer;

// Implements the command line's options for testers. Some of these functions change settings, so call them before
// anything reads the settings (see changeSetting).
namespace desktop {

// Enables the QA interface, the game's own tools for testers, on this device.
void openTestersMode();
// In the QA interface, testers can download changed assets. Sets the backend's port for that, unless the tester has set
// another one.
void offerTestDownloads(int backendPort);

// Opens the admin console and provides what it shows: who plays at the online poker tables. Thread-safe.
class AdminAccess {
public:
    // Lets testers who enter this code open the console during this run. Without this call nobody can.
    void open(const std::string& code, int backendPort);
    // Sets the server whose tables are reported. Pass null before it is destroyed.
    void watch(GameServer* pokerTables);
    // Returns who plays at the tables, as JSON, or an empty string unless `credentials` contains the two secrets that
    // open() created, one per line.
    std::string tell(const std::string& credentials) const;

private:
    mutable std::mutex mutex;
    std::string expected;
    GameServer* tables = nullptr;
};

// Sends automatic players to the online poker tables once loading has ended.
class TestClients {
public:
    explicit TestClients(int count);

private:
    ScopedConnection connection;
};

} // namespace desktop

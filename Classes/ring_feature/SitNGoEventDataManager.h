#pragma once

#include "app_core/events/Signal.h"

#include <memory>

class SitNGoEventConfig;

// The tournament event that is on: its tournaments join the others, its tile waits for its pictures. Main thread only.
class SitNGoEventDataManager {
public:
    static SitNGoEventDataManager& getInstance();

    // An unusable file leaves the event as it is.
    void parseCDNConfigJsonFile();
    // For the lobby: a file that came while the player sat at a table.
    void readWaitingFile();
    void addEventConfigsToSitNGoConfigs() const;
    bool shouldShowTileOnDashboard() const;
    bool doesTrophyFileExists() const;
    void downloadTrophyImage() const;
    // Notes the event's leaderboard: its rewards come after its end.
    void checkandAddEventConfigInfoInFutureEvent() const;

    // Null without an event; it may be over.
    std::shared_ptr<SitNGoEventConfig> eventConfig;

private:
    SitNGoEventDataManager() = default;
    void initSignalConnections();

    bool fileWaits = false;
    ScopedConnection fileConnection;
    ScopedConnection parsedConnection;
};

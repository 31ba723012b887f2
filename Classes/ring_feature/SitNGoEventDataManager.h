#pragma once

#include "app_core/events/Signal.h"

#include <memory>

class SitNGoEventConfig;

// The current tournament event. Adds its tournaments to the others, and shows its tile once the pictures are
// downloaded. Main thread only.
class SitNGoEventDataManager {
public:
    static SitNGoEventDataManager& getInstance();

    // Reads the event from the downloaded configuration. If the file can't be used, the old event is kept.
    void parseCDNConfigJsonFile();
    // Called by the lobby. Reads a file that was downloaded while the player was at a table.
    void readWaitingFile();
    void addEventConfigsToSitNGoConfigs() const;
    bool shouldShowTileOnDashboard() const;
    bool doesTrophyFileExists() const;
    void downloadTrophyImage() const;
    // Stores the event's leaderboard as a FutureEvent, since its rewards are available only after the event.
    void checkandAddEventConfigInfoInFutureEvent() const;

    // Null if there is no event. The event may have ended already.
    std::shared_ptr<SitNGoEventConfig> eventConfig;

private:
    SitNGoEventDataManager() = default;
    void initSignalConnections();

    bool fileWaits = false;
    ScopedConnection fileConnection;
    ScopedConnection parsedConnection;
};

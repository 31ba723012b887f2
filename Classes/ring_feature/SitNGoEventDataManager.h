#pragma once

#include <memory>

class SitNGoEventConfig;

// The tournament event that is on. Main thread only.
class SitNGoEventDataManager {
public:
    static SitNGoEventDataManager& getInstance();

    void parseCDNConfigJsonFile();
    bool shouldShowTileOnDashboard() const;

    // Null without an event.
    std::shared_ptr<SitNGoEventConfig> eventConfig;
};

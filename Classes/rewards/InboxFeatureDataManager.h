#pragma once

#include "app_core/events/Signal.h"

#include <memory>
#include <vector>

enum class ECurrency : int32_t;
class InboxFeatureConfigFromServer;
class InboxFeatureTileSpec;

// The player's messages, as the newest configuration has them. Main thread only.
class InboxFeatureDataManager {
public:
    static InboxFeatureDataManager& getInstance();

    void init();
    void initSignalsAndCallbacks();
    // Null until one came.
    std::shared_ptr<InboxFeatureConfigFromServer> getConfig() const { return config; }
    bool sanityCheck() const;
    // Those that the player may see now: new ones first, then by priority. Who draws several takes the list once.
    std::vector<std::shared_ptr<InboxFeatureTileSpec>> getAllTileSpecs();
    // Whether a message brings some that the player has not collected yet.
    bool hasGift(ECurrency currency);
    void parseCDNConfigJsonFile();

private:
    InboxFeatureDataManager();

    std::shared_ptr<InboxFeatureConfigFromServer> config;
    ScopedConnection configFetched;
};

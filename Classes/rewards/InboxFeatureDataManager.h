#pragma once

#include "app_core/events/Signal.h"

#include <memory>
#include <vector>

enum class ECurrency : int32_t;
class InboxFeatureConfigFromServer;
class InboxFeatureTileSpec;

// The player's inbox messages from the latest configuration. Main thread only.
class InboxFeatureDataManager {
public:
    static InboxFeatureDataManager& getInstance();

    void init();
    void initSignalsAndCallbacks();
    // Returns null until a configuration has been received.
    std::shared_ptr<InboxFeatureConfigFromServer> getConfig() const { return config; }
    bool sanityCheck() const;
    // Returns the messages that the player may see now: unseen ones first, then by priority. To show several messages,
    // call it once and keep the list.
    std::vector<std::shared_ptr<InboxFeatureTileSpec>> getAllTileSpecs();
    // Returns whether a message has a reward in this currency that isn't collected yet.
    bool hasGift(ECurrency currency);
    void parseCDNConfigJsonFile();

private:
    InboxFeatureDataManager();

    std::shared_ptr<InboxFeatureConfigFromServer> config;
    ScopedConnection configFetched;
};

#pragma once

#include "app_core/GenericFeatureConfig.h"

class SitNGoConfig;

// A tournament event: when it is on, its own tournament, and how the lobby announces it.
class SitNGoEventConfig : public GenericFeatureConfig {
public:
    // The event's own tournament; null without one.
    std::shared_ptr<SitNGoConfig> getOneSitngoConfig() const {
        return sitngoConfigs.empty() ? nullptr : sitngoConfigs.front();
    }

    std::vector<std::shared_ptr<SitNGoConfig>> sitngoConfigs;
    std::string eventName;
    // What the tile in the lobby plays; empty for nothing.
    std::string nameOfAnimOnTile;
};

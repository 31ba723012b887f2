#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class SitNGoConfig;

// A tournament event: when it is on, its own tournament, and how it is announced.
class SitNGoEventConfig : public GenericFeatureConfig {
public:
    // Null when it cannot be used. Tournaments that can't be read are left out.
    static std::shared_ptr<SitNGoEventConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() override;

    // The event's own tournament, whose trophy is the event's; null without one.
    std::shared_ptr<SitNGoConfig> getOneSitngoConfig() const {
        return sitngoConfigs.empty() ? nullptr : sitngoConfigs.front();
    }

    std::vector<std::shared_ptr<SitNGoConfig>> sitngoConfigs;
    std::string eventName;
    std::string eventTitle;
    std::string eventSubTitle;
    // Beside the result of its games.
    std::string eventLeftSubTitle;
    // What the tile in the lobby plays; empty for nothing.
    std::string nameOfAnimOnTile;
    // Empty for an event without a leaderboard.
    std::string leaderboardScoreDurationType;
    std::string leaderboardName;
};

#pragma once

#include "app_core/content/GenericFeatureConfig.h"

class SitNGoConfig;

// A tournament event: its dates, its own tournament, and its texts.
class SitNGoEventConfig : public GenericFeatureConfig {
public:
    // Returns null if the configuration can't be used. Skips invalid tournaments.
    static std::shared_ptr<SitNGoEventConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() override;

    // Returns the event's own tournament, which earns the event's trophy, or null if there is none.
    std::shared_ptr<SitNGoConfig> getOneSitngoConfig() const {
        return sitngoConfigs.empty() ? nullptr : sitngoConfigs.front();
    }

    std::vector<std::shared_ptr<SitNGoConfig>> sitngoConfigs;
    std::string eventName;
    std::string eventTitle;
    std::string eventSubTitle;
    // A text in the popup with the result of one of the event's tournaments.
    std::string eventLeftSubTitle;
    // The animation of the tile in the lobby, or empty.
    std::string nameOfAnimOnTile;
    // Empty for an event without a leaderboard.
    std::string leaderboardScoreDurationType;
    std::string leaderboardName;
};

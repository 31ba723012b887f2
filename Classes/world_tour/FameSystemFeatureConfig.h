#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// The current season of the fame leagues. Times are in seconds since 1970, by the server's clock.
class FameSystemFeatureConfig : public GenericFeatureConfig {
public:
    void setDefaultValues() override;

    static std::unique_ptr<FameSystemFeatureConfig> createObject();
    // Returns null if the JSON is unusable.
    static std::shared_ptr<FameSystemFeatureConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    // These return -1 if the time is missing.
    int64_t getSeassonStartTime() const;
    int64_t getSeassonEndTime() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;
};

#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// The season that is on in the fame leagues. Times are the server's, in seconds.
class FameSystemFeatureConfig : public GenericFeatureConfig {
public:
    void setDefaultValues() override;

    static std::unique_ptr<FameSystemFeatureConfig> createObject();
    // Null when it cannot be used.
    static std::shared_ptr<FameSystemFeatureConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    // -1 when it is not named.
    int64_t getSeassonStartTime() const;
    int64_t getSeassonEndTime() const;
    std::string getCurrentSeasonName() const;
    std::string getPreviousSeasonName() const;
};

#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// An announcement: when it is on, the package that shows it, and where its button leads.
class WhatsNewConfig : public GenericFeatureConfig {
public:
    static std::shared_ptr<WhatsNewConfig> createObject();
    // Null when the common part is incomplete.
    static std::shared_ptr<WhatsNewConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    std::string assetsZIPURL;
    std::string assetsVersionURL;
    // Each announcement has a folder of its own, below the writable directory.
    std::string assetsLocalStoragePath;
    int32_t buttonDestination = 0;
};

#pragma once

#include "app_core/content/GenericFeatureConfig.h"

// An announcement: its dates, the package with its popup, and where the popup's button leads.
class WhatsNewConfig : public GenericFeatureConfig {
public:
    static std::shared_ptr<WhatsNewConfig> createObject();
    // Returns null if the fields of GenericFeatureConfig are incomplete.
    static std::shared_ptr<WhatsNewConfig> createFromJsonObject(const rapidjson::Value& json);
    bool populateFromJson(const rapidjson::Value& json);

    std::string assetsZIPURL;
    std::string assetsVersionURL;
    // Folder for the announcement's package, inside the writable directory. Each announcement has its own.
    std::string assetsLocalStoragePath;
    int32_t buttonDestination = 0;
};

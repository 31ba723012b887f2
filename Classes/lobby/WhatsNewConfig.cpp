#include "Classes/lobby/WhatsNewConfig.h"

#include "app_core/text/Utils.h"

std::shared_ptr<WhatsNewConfig> WhatsNewConfig::createObject() {
    const auto config = std::make_shared<WhatsNewConfig>();
    config->init();
    return config;
}

std::shared_ptr<WhatsNewConfig> WhatsNewConfig::createFromJsonObject(const rapidjson::Value& json) {
    const auto config = createObject();
    return config->populateFromJson(json) ? config : nullptr;
}

bool WhatsNewConfig::populateFromJson(const rapidjson::Value& json) {
    try {
        if (!GenericFeatureConfig::populateFromJson(json))
            return false;
    } catch (const std::logic_error&) {
        return false;
    }
    const auto text = [this](const char* key) {
        const auto found = strConfigMap.find(key);
        return found == strConfigMap.end() ? std::string() : found->second;
    };
    assetsZIPURL = text("assetsZIPURL");
    assetsVersionURL = text("assetsVersionURL");
    assetsLocalStoragePath = text("assetsLocalStoragePath");
    buttonDestination = Utils::stringToInt(text("buttonDestination"));
    return true;
}

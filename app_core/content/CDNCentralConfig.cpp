#include "app_core/content/CDNCentralConfig.h"

#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<CDNCentralConfig> CDNCentralConfig::createFromJsonObject(const rapidjson::Value& json) {
    auto config = std::make_shared<CDNCentralConfig>();
    config->populateFromJson(json);
    return config;
}

void CDNCentralConfig::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    ZvJsonUtils::extractStringMapFromJson(json, configURLMap, "configURLMap");
}

std::string CDNCentralConfig::getConfigURL(ECDNConfigType type) const {
    return getConfigURLForKey(ECDNConfigType_toString(type));
}

std::string CDNCentralConfig::getConfigURLForKey(const std::string& key) const {
    const auto found = configURLMap.find(key);
    return found == configURLMap.end() ? "" : found->second;
}

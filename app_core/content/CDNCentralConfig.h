#pragma once

#include "app_core/content/ECDNConfigType.h"
#include "engine/core/JsonFwd.h"

#include <map>
#include <memory>
#include <string>

// The current address of each configuration's package, relative to the address of the CDN.
class CDNCentralConfig {
public:
    static std::shared_ptr<CDNCentralConfig> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { configURLMap.clear(); }

    // Empty if no address is known for the type.
    std::string getConfigURL(ECDNConfigType type) const;
    std::string getConfigURLForKey(const std::string& key) const;

    // The addresses of the packages, by the name of their ECDNConfigType.
    std::map<std::string, std::string> configURLMap;
};

#pragma once

#include "app_core/content/ECDNConfigType.h"
#include "engine/core/JsonFwd.h"

#include <map>
#include <memory>
#include <string>

// Where the package of each configuration lies today, relative to the content network's address.
class CDNCentralConfig {
public:
    static std::shared_ptr<CDNCentralConfig> createFromJsonObject(const rapidjson::Value& json);
    void populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { configURLMap.clear(); }

    // Empty when the type has none.
    std::string getConfigURL(ECDNConfigType type) const;
    std::string getConfigURLForKey(const std::string& key) const;

    // By the type's text.
    std::map<std::string, std::string> configURLMap;
};

#pragma once

#include "app_core/content/EAppFeature.h"
#include "app_core/http/RestAPIDataState.h"
#include "engine/core/Json.h"

#include <functional>
#include <map>
#include <memory>

class GenericFeatureConfig;

// Fetches the features' configurations from the REST server, and refreshes them when they are old. Each feature
// registers a parser that creates its own type of configuration. Main thread only.
class GenericFeatureConfigManager {
public:
    // Creates a feature's configuration from the server's response. If it returns null, because the response is
    // invalid, the earlier configuration is kept.
    using Parser = std::function<std::shared_ptr<GenericFeatureConfig>(const rapidjson::Document&)>;

    static GenericFeatureConfigManager& getInstance();

    void registerFeatureConfigParserCallback(EAppFeature feature, Parser parser);
    void checkAndFetchFeatureConfig(EAppFeature feature);
    // Returns true if a configuration is missing or old.
    bool isAnyConfigOld() const;
    // Fetches all configurations that are missing or old.
    void checkAndFetchAllFeatureConfigs();
    // Fetches the configuration even if it is still fresh.
    void fetchFeatureConfig(EAppFeature feature);
    // Makes the next checkAndFetchFeatureConfig() fetch the configuration.
    void invalidateFeatureConfig(EAppFeature feature);
    void onServerFetchResult(EAppFeature feature, bool success);
    // Returns true once the server has responded, even if it has no valid configuration for the feature.
    bool hasCome(EAppFeature feature) const;
    // Null until it has arrived.
    std::shared_ptr<GenericFeatureConfig> getFeatureConfig(EAppFeature feature) const;

private:
    GenericFeatureConfigManager();
    void parse(EAppFeature feature, const rapidjson::Document& document);

    std::map<EAppFeature, RestAPIDataState> fetchStates;
    std::map<EAppFeature, std::shared_ptr<GenericFeatureConfig>> configs;
    std::map<EAppFeature, Parser> parsers;
};

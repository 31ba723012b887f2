#pragma once

#include "app_core/content/EAppFeature.h"
#include "app_core/http/RestAPIDataState.h"
#include "engine/core/Json.h"

#include <functional>
#include <map>
#include <memory>

class GenericFeatureConfig;

// Fetches the features' configurations from the REST server, and again when they have grown old. Each feature registers
// the parser that makes its own kind of configuration. Main thread only.
class GenericFeatureConfigManager {
public:
    // Null for a document that cannot be used; then the earlier configuration stays.
    using Parser = std::function<std::shared_ptr<GenericFeatureConfig>(const rapidjson::Document&)>;

    static GenericFeatureConfigManager& getInstance();

    void registerFeatureConfigParserCallback(EAppFeature feature, Parser parser);
    void checkAndFetchFeatureConfig(EAppFeature feature);
    // In any case.
    void fetchFeatureConfig(EAppFeature feature);
    // The next check fetches.
    void invalidateFeatureConfig(EAppFeature feature);
    void onServerFetchResult(EAppFeature feature, bool success);
    // Null until one came.
    std::shared_ptr<GenericFeatureConfig> getFeatureConfig(EAppFeature feature) const;

private:
    GenericFeatureConfigManager();
    void parse(EAppFeature feature, const rapidjson::Document& document);

    std::map<EAppFeature, RestAPIDataState> fetchStates;
    std::map<EAppFeature, std::shared_ptr<GenericFeatureConfig>> configs;
    std::map<EAppFeature, Parser> parsers;
};

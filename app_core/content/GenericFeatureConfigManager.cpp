#include "app_core/content/GenericFeatureConfigManager.h"

#include "app_core/content/GenericFeatureConfig.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestGet.h"

namespace {

struct FetchedFeature {
    EAppFeature feature;
    int32_t dataType;
    int64_t refreshIntervalMs;
};

// The features whose configurations are refreshed when they are old. checkAndFetchFeatureConfig() ignores all others.
constexpr FetchedFeature fetchedFeatures[] = {
    {EAppFeature::SAGA_MAP, 19, 900'000},
    {EAppFeature::WHATS_NEW, 20, 18'000'000},
    {EAppFeature::REFERRAL, 20, 18'000'000},
    {EAppFeature::FAME_SYSTEM, 21, 1'800'000'000},
};

constexpr RestGetTexts consoleTexts = {":: callback success block  ", ":: callback catch block  ",
                                       ":: request failed block "};

} // namespace

GenericFeatureConfigManager::GenericFeatureConfigManager() {
    for (const auto& [feature, dataType, refreshIntervalMs] : fetchedFeatures)
        fetchStates.emplace(feature, RestAPIDataState(dataType, refreshIntervalMs));
}

GenericFeatureConfigManager& GenericFeatureConfigManager::getInstance() {
    static GenericFeatureConfigManager instance;
    return instance;
}

void GenericFeatureConfigManager::registerFeatureConfigParserCallback(EAppFeature feature, Parser parser) {
    parsers[feature] = std::move(parser);
}

void GenericFeatureConfigManager::checkAndFetchFeatureConfig(EAppFeature feature) {
    const auto state = fetchStates.find(feature);
    if (state == fetchStates.end() || !state->second.refreshNeeded())
        return;
    state->second.onDataFetchStart();
    fetchFeatureConfig(feature);
}

bool GenericFeatureConfigManager::isAnyConfigOld() const {
    return std::ranges::any_of(fetchStates, [](const auto& state) { return state.second.refreshNeeded(); });
}

void GenericFeatureConfigManager::checkAndFetchAllFeatureConfigs() {
    for (const FetchedFeature& fetched : fetchedFeatures)
        checkAndFetchFeatureConfig(fetched.feature);
}

void GenericFeatureConfigManager::fetchFeatureConfig(EAppFeature feature) {
    URLParams params;
    params.addParam("featureName", EAppFeature_toString(feature));
    restGet(
        "fetchFeatureConfig", "/genericfeatureconfig/getconfig", params,
        [this, feature](const rapidjson::Document& document, bool success) {
            if (success)
                parse(feature, document);
            onServerFetchResult(feature, success);
        },
        consoleTexts);
}

void GenericFeatureConfigManager::parse(EAppFeature feature, const rapidjson::Document& document) {
    const auto parser = parsers.find(feature);
    if (parser == parsers.end())
        return;
    if (auto config = parser->second(document))
        configs[feature] = std::move(config);
}

void GenericFeatureConfigManager::invalidateFeatureConfig(EAppFeature feature) {
    if (const auto state = fetchStates.find(feature); state != fetchStates.end())
        state->second.markInvalid();
}

void GenericFeatureConfigManager::onServerFetchResult(EAppFeature feature, bool success) {
    const auto state = fetchStates.find(feature);
    if (state == fetchStates.end())
        return;
    if (!success) {
        state->second.errorOccurred();
        return;
    }
    state->second.successFullyFetched();
    SignalManager::onGenericFeatureConfigFetch(static_cast<int>(feature));
}

bool GenericFeatureConfigManager::hasCome(EAppFeature feature) const {
    const auto state = fetchStates.find(feature);
    return state != fetchStates.end() && state->second.hasCome();
}

std::shared_ptr<GenericFeatureConfig> GenericFeatureConfigManager::getFeatureConfig(EAppFeature feature) const {
    const auto found = configs.find(feature);
    return found == configs.end() ? nullptr : found->second;
}

/*
 * Fetches configurations per feature from the server, parses them with registered callbacks and
 * keeps the latest result. A check consults the feature's fetch state, marks the start and sends
 * the request; the answer goes through onAnswer() to the parser and then to onServerFetchResult(),
 * which updates the state and signals success. Parsers should be registered before an answer
 * arrives, since an answer is not kept for later parsing.
 */
#include "app_core/GenericFeatureConfigManager.h"

#include "app_core/AppConfig.h"
#include "app_core/GenericFeatureConfig.h"
#include "app_core/RestAPIAuthHandler.h"
#include "app_core/SignalManager.h"
#include "app_core/URLUtils.h"

namespace {

struct FetchedFeature {
    EAppFeature feature;
    int32_t dataType;
    // In milliseconds: 900'000 is 15 minutes, 18'000'000 is 5 hours and 1'800'000'000 is 500
    // hours.
    int64_t refreshIntervalMs;
};

// Other features have no state and are never fetched by a check.
constexpr FetchedFeature fetchedFeatures[] = {
    {EAppFeature::SAGA_MAP, 19, 900'000},
    {EAppFeature::WHATS_NEW, 20, 18'000'000},
    {EAppFeature::REFERRAL, 20, 18'000'000},
    {EAppFeature::FAME_SYSTEM, 21, 1'800'000'000},
};

} // namespace

GenericFeatureConfigManager::GenericFeatureConfigManager() {
    for (const auto& [feature, dataType, refreshIntervalMs] : fetchedFeatures)
        fetchStates.emplace(feature, RestAPIDataState(dataType, refreshIntervalMs));
}

GenericFeatureConfigManager& GenericFeatureConfigManager::getInstance() {
    static GenericFeatureConfigManager instance;
    return instance;
}

// A second registration for the same feature replaces the first.
void GenericFeatureConfigManager::registerFeatureConfigParserCallback(EAppFeature feature, Parser parser) {
    parsers[feature] = std::move(parser);
}

void GenericFeatureConfigManager::checkAndFetchFeatureConfig(EAppFeature feature) {
    const auto state = fetchStates.find(feature);
    if (state == fetchStates.end() || !state->second.refreshNeeded())
        return;
    // The start is recorded before the request goes out, so the state is up to date whenever the
    // answer comes.
    state->second.onDataFetchStart();
    fetchFeatureConfig(feature);
}

// Sends the request without consulting the fetch state; that decision belongs to
// checkAndFetchFeatureConfig().
void GenericFeatureConfigManager::fetchFeatureConfig(EAppFeature feature) {
    URLParams params;
    params.addParam("featureName", EAppFeature_toString(feature));
    const auto request = engine::make<ZvTxHttpRequest>(EHttpRequestType::REST, params);
    request->setMethod(0);
    request->baseUrl = URLUtils::constructURL(AppConfig::Ins().rest_server_base_url, "/genericfeatureconfig/getconfig");
    RestAPIAuthHandler::getInstance().submitRequest(
        request, [this, feature](const rapidjson::Document& document, auto*) { onAnswer(feature, document); },
        [this, feature](const rapidjson::Document&, auto*) {
            onServerFetchResult(feature, false);
            std::printf("\n error!!! fetchFeatureConfig:: request failed block ");
        });
}

// The configuration is stored before success is reported, so listeners find the new one. Without a
// parser, or when it returns null, the previous entry stays and the fetch still counts as
// successful; listeners must therefore be ready for a null configuration. A parser that throws
// also leaves the previous entry, but counts as a failure.
void GenericFeatureConfigManager::onAnswer(EAppFeature feature, const rapidjson::Document& document) {
    std::printf("\n success!!! fetchFeatureConfig:: callback success block  ");
    try {
        if (const auto parser = parsers.find(feature); parser != parsers.end())
            if (auto config = parser->second(document))
                configs[feature] = std::move(config);
    } catch (const std::exception&) {
        onServerFetchResult(feature, false);
        std::printf("\n error!!! fetchFeatureConfig:: callback catch block  ");
        return;
    }
    onServerFetchResult(feature, true);
}

// Touches the fetch state alone: the stored configuration stays available until a later answer
// replaces it.
void GenericFeatureConfigManager::invalidateFeatureConfig(EAppFeature feature) {
    if (const auto state = fetchStates.find(feature); state != fetchStates.end())
        state->second.markInvalid();
}

// A failure is recorded without a signal, and a feature without a fetch state gets neither record
// nor signal.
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

// Null until an answer for the feature has been parsed. The shared pointer keeps an older
// configuration alive for its holder after a newer one takes its place.
std::shared_ptr<GenericFeatureConfig> GenericFeatureConfigManager::getFeatureConfig(EAppFeature feature) const {
    const auto found = configs.find(feature);
    return found == configs.end() ? nullptr : found->second;
}

#include "Classes/rewards/InboxFeatureDataManager.h"

#include "Classes/rewards/InboxFeatureConfigFromServer.h"
#include "Classes/rewards/InboxFeaturePreferenceDataManager.h"
#include "Classes/rewards/InboxFeatureTileSpec.h"
#include "Classes/rewards/InboxTileActionHandler.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"

namespace {

constexpr auto configType = ECDNConfigType::INBOX_CONFIG;

} // namespace

InboxFeatureDataManager& InboxFeatureDataManager::getInstance() {
    static InboxFeatureDataManager instance;
    return instance;
}

InboxFeatureDataManager::InboxFeatureDataManager() {
    if (AppConfig::Ins().inbox_feature_enabled)
        initSignalsAndCallbacks();
}

void InboxFeatureDataManager::init() {
    initSignalsAndCallbacks();
}

void InboxFeatureDataManager::initSignalsAndCallbacks() {
    configFetched = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::CDN_CONFIG && state.subType == static_cast<int64_t>(configType))
            parseCDNConfigJsonFile();
    });
}

bool InboxFeatureDataManager::sanityCheck() const {
    return config && GameClock::isServerTimeKnown() && config->allConditionsSatisfied();
}

std::vector<std::shared_ptr<InboxFeatureTileSpec>> InboxFeatureDataManager::getAllTileSpecs() {
    if (!sanityCheck())
        return {};
    // Until the time of the first launch is set, every gift counts as collected.
    GameUserPreferences::Inst().checkAndSetFirstLaunchServerTimeStamp(AppConfig::Ins().getCurrentServerTimeSecs());

    InboxFeaturePreferenceDataManager& records = InboxFeaturePreferenceDataManager::getInstance();
    InboxTileActionHandler* handler = InboxTileActionHandler::getInstance().get();
    using Tile = std::shared_ptr<InboxFeatureTileSpec>;
    std::vector<std::pair<bool, Tile>> seenAndTile;
    for (const Tile& tile : config->getTileSpecs())
        if (handler && handler->canShowTile(tile))
            seenAndTile.emplace_back(records.isTileSeen(tile), tile);
    std::ranges::stable_sort(seenAndTile, [](const auto& a, const auto& b) {
        return a.first != b.first ? b.first : a.second->sortingPriority > b.second->sortingPriority;
    });

    std::vector<Tile> tiles;
    tiles.reserve(seenAndTile.size());
    for (auto& [seen, tile] : seenAndTile)
        tiles.push_back(std::move(tile));
    records.updatePreferenceDataForTileSpecs(tiles, config->getTileSpecs());
    return tiles;
}

bool InboxFeatureDataManager::hasGift(ECurrency currency) {
    return std::ranges::any_of(getAllTileSpecs(), [currency](const std::shared_ptr<InboxFeatureTileSpec>& tile) {
        return tile->tileType == EInboxTileType::REWARD_FROM_SERVER &&
               GenericPrize::getCurrencyPrizeFromVector(tile->rewards, static_cast<int32_t>(currency)) > 0 &&
               !InboxFeaturePreferenceDataManager::getInstance().isTileRewardCollected(tile);
    });
}

void InboxFeatureDataManager::parseCDNConfigJsonFile() {
    const bool readable = readCDNConfigFile(configType, config);
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), readable, readable ? config : nullptr);
}

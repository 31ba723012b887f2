/*
 * Keeps the current event and drives it by signals. A downloaded file sets a flag and is read at
 * once or, while the player is at a table, when the lobby asks again. Reading hands the event's
 * tournaments to the shared store and then sends a signal, which this class also receives, to
 * fetch the trophy's pictures and store the leaderboard record. The check for the tile relies on
 * the same event and store, and requests the pictures again if the main one is missing.
 */
#include "Classes/ring_feature/SitNGoEventDataManager.h"

#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/ui/TilePictures.h"
#include "app_core/content/AssetPathHelper.h"
#include "app_core/content/CDNCentralConfigAssetDownloadHelper.h"
#include "app_core/content/CDNConfigFile.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/RestAPIDataState.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "engine/files/Files.h"

namespace {

constexpr auto configType = ECDNConfigType::SITNGO_EVENT_CONFIG;
// Only tournaments of these types belong to an event.
constexpr int32_t eventTypes[] = {1, 5};
// How long after the event the rewards of its leaderboard are available.
constexpr int64_t rewardSeconds = 86400;

// Returns the event's own tournament, or null if the event isn't active.
std::shared_ptr<SitNGoConfig> runningTournament() {
    // A copy of the shared pointer, so the event stays alive here even if eventConfig is replaced.
    const auto event = SitNGoEventDataManager::getInstance().eventConfig;
    return event && event->allConditionsSatisfied() ? event->getOneSitngoConfig() : nullptr;
}

} // namespace

SitNGoEventDataManager& SitNGoEventDataManager::getInstance() {
    // The outer static runs the lambda once, so the signals are connected only once, and only
    // after the manager is fully constructed.
    static SitNGoEventDataManager& instance = []() -> SitNGoEventDataManager& {
        static SitNGoEventDataManager manager;
        manager.initSignalConnections();
        return manager;
    }();
    return instance;
}

void SitNGoEventDataManager::initSignalConnections() {
    // This signal reports other data too, so both the data type and the configuration type must
    // match.
    fileConnection = SignalManager::onRestServerDataChange.connect([this](const RestAPIDataState& state) {
        if (state.dataType != RestAPIDataState::CDN_CONFIG || state.subType != static_cast<int64_t>(configType))
            return;
        fileWaits = true;
        readWaitingFile();
    });
    // Receives the signal that parseCDNConfigJsonFile sends. After a failed read, success is false
    // and config is null, so nothing is downloaded or stored for the old event.
    parsedConnection = SignalManager::onParsingCDNConfigJsonFile.connect(
        [this](int type, bool success, const std::shared_ptr<GenericFeatureConfig>& config) {
            if (!success || !config || type != static_cast<int>(configType))
                return;
            downloadTrophyImage();
            checkandAddEventConfigInfoInFutureEvent();
        });
}

void SitNGoEventDataManager::parseCDNConfigJsonFile() {
    const bool readable = readCDNConfigFile(configType, eventConfig);
    // Runs after a failed read too, since eventConfig then still holds the old event. It's null
    // only if no event has been read so far.
    if (const auto tournament = eventConfig ? eventConfig->getOneSitngoConfig() : nullptr)
        FutureEventsManager::getInstance().followEnd(FutureEventTypes::trophyProgress,
                                                     {{FutureEventKeys::COLLECTABLE_ID, tournament->collectableID}},
                                                     eventConfig->getStartTime(), eventConfig->getEndTime());
    // Comes before the signal, so its receivers already find the tournaments of an active event in
    // the store.
    addEventConfigsToSitNGoConfigs();
    SignalManager::onParsingCDNConfigJsonFile(static_cast<int>(configType), readable, readable ? eventConfig : nullptr);
}

// Reads the next event, but not while the player is at a table: the table and its result refer to the old event, and
// the player's crowns expire with it.
void SitNGoEventDataManager::readWaitingFile() {
    const BaseSceneManager* scenes = BaseSceneManager::getInst();
    const bool isAtTable = scenes && scenes->getCurrentScene() == SceneEnum::IN_GAME;
    // The table is checked first, so the flag survives until the player has left. It's reset
    // before the file is read, so several downloads during one game lead to a single read.
    if (!isAtTable && std::exchange(fileWaits, false))
        parseCDNConfigJsonFile();
}

void SitNGoEventDataManager::addEventConfigsToSitNGoConfigs() const {
    const auto store = SitNGoConfigManager::getInstance();
    if (!store || !eventConfig || !eventConfig->allConditionsSatisfied())
        return;
    // For example, a tournament with eventType 5 is added, while one with eventType 2 stays in the
    // event's list but never reaches the store from here.
    for (const auto& tournament : eventConfig->sitngoConfigs)
        if (std::ranges::find(eventTypes, tournament->eventType) != std::end(eventTypes))
            store->addConfig(EGameId::SITNGO, tournament);
}

bool SitNGoEventDataManager::shouldShowTileOnDashboard() const {
    const auto store = SitNGoConfigManager::getInstance();
    const auto tournament = runningTournament();
    // The tile needs an active event whose trophy is known to the store, and the downloaded base
    // package. If one of these is missing, no picture is requested.
    if (!store || !tournament || !store->getConfigForCollectableID(tournament->collectableID) ||
        !CDNCentralConfigAssetDownloadHelper::getInstance().isBasePackageAssetDownloaded(configType))
        return false;
    if (doesTrophyFileExists())
        return true;
    downloadTrophyImage();
    // There is no signal for the end of the download, so refresh the tiles as soon as the file exists.
    refreshTilesOnceThere(AssetPathHelper::getPathForCollectableV2Main(tournament->collectableID));
    // Checked again, because the file may exist by now. Otherwise the tile stays hidden until the
    // refresh.
    return doesTrophyFileExists();
}

// Looks at eventConfig directly instead of runningTournament, so it also answers for an event that
// isn't active.
bool SitNGoEventDataManager::doesTrophyFileExists() const {
    const auto tournament = eventConfig ? eventConfig->getOneSitngoConfig() : nullptr;
    return tournament && engine::files::exists(AssetPathHelper::getPathForCollectableV2Main(tournament->collectableID));
}

void SitNGoEventDataManager::downloadTrophyImage() const {
    const auto tournament = runningTournament();
    if (!tournament)
        return;
    // Download the picture of the trophy's name too. Otherwise the name of another trophy would be shown.
    const int trophy = tournament->collectableID;
    // Each picture is checked separately, so if only one of the two is missing, only that one is
    // requested.
    for (const std::string& path :
         {AssetPathHelper::getPathForCollectableV2Main(trophy), AssetPathHelper::getPathForCollectableV2Name(trophy)})
        if (!engine::files::exists(path))
            DownloadManager::getinstance().downloadFileTakeURLFromPath(path);
}

void SitNGoEventDataManager::checkandAddEventConfigInfoInFutureEvent() const {
    const auto tournament = eventConfig ? eventConfig->getOneSitngoConfig() : nullptr;
    if (!tournament || eventConfig->leaderboardScoreDurationType.empty())
        return;
    // The same maps serve as the filter for the old record and as the content of the new one, so a
    // later call can find what this one stored.
    const FutureEvent::IntegerMap numbers{{FutureEventKeys::BUY_IN_AMOUNT, tournament->buyInAmount},
                                          {FutureEventKeys::COLLECTABLE_ID, tournament->collectableID}};
    const FutureEvent::StringMap texts{
        {FutureEventKeys::SCORE_DURATION_TYPE, eventConfig->leaderboardScoreDurationType}};
    FutureEventsManager& events = FutureEventsManager::getInstance();
    // With an end time of 1000000, the record expires at 1086400.
    const int64_t expiry = eventConfig->getEndTime() + rewardSeconds;
    const auto stored = events.getFutureEventsByFilter(FutureEventTypes::sitNGoEvent, numbers, texts);
    // Reading an unchanged event again ends here, without a new record or another write to the
    // file.
    if (!stored.empty() && stored.front()->expiryTime == expiry)
        return;
    // The event's end has changed, or the last event had the same leaderboard.
    events.clearFutureEventByFilter(FutureEventTypes::sitNGoEvent, numbers, texts);
    const auto record = events.createFutureEvent(FutureEventTypes::sitNGoEvent);
    record->integerMap = numbers;
    record->stringMap = texts;
    record->addStringToMap(FutureEventKeys::LEADERBOARD_NAME, eventConfig->leaderboardName);
    record->expiryTime = expiry;
    events.addFutureEvent(record);
    // The record has to be added before this, or the file would be written without it.
    events.saveToFile();
}

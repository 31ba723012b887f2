#include "Classes/world_tour/SagaMapConfig.h"
#include "Classes/world_tour/SagaMapLocationInfo.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/UserSagaMapLocationInfo.h"
#include "Classes/world_tour/UserSagaMapLocationManager.h"
#include "app_core/content/AssetDownloadQueueV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/events/TimeUtils.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/files/Files.h"

#include <filesystem>

using GameUserPreferencesKeys::EVENT_LOCATION_LAST_DOWNLOAD_TIME;

namespace {

constexpr int32_t basePriority = 22;
constexpr int32_t packPriority = 21;
constexpr int64_t secondsBetweenBaseChecks = 900;

// Each location's package has its own folder, such as "cdn_others/sagamapv1/location_12". Packages of locations that
// are no longer configured are found by this name and deleted.
constexpr const char* packsFolder = "cdn_others/sagamapv1";
constexpr std::string_view packPrefix = "location_";

// Returns whether the path is a folder for downloads. Paths come from the server, so check them before writing or
// deleting files there.
bool isDownloadFolder(const std::string& path) {
    const auto parts = std::filesystem::path(path).lexically_normal();
    const auto second = parts.begin() == parts.end() ? parts.end() : std::next(parts.begin());
    return ZvFileUtils::isPlainPath(path) && *parts.begin() == "cdn_others" && second != parts.end() &&
           !second->empty();
}

void download(const std::shared_ptr<AssetDownloadTask>& task) {
    if (!isDownloadFolder(task->storagePath))
        return;
    AssetDownloadQueueV2::inst().checkAndAddTask(task);
    AssetDownloadQueueV2::inst().checkAndStartNewDownload();
}

bool isQueued(const std::string& name) {
    return AssetDownloadQueueV2::inst().isDownloading(name, true);
}

// Returns the id of the location to which the folder belongs, or -1.
int64_t locationOfFolder(const std::string& folder) {
    if (!folder.starts_with(packPrefix))
        return -1;
    const std::string number = folder.substr(packPrefix.size());
    const int64_t id = Utils::stringToInt64(number);
    const bool isLocation = (id >= 0 && id < 200) || (id >= 10000 && id < 10200);
    return isLocation && Utils::int64ToString(id) == number ? id : -1;
}

} // namespace

// The base package

bool SagaMapManager::isBasePackageAssetDownloaded(bool notWhileQueued) const {
    return sanityCheck() && !(notWhileQueued && isBasePackageAssetDownloading()) &&
           engine::files::exists(getPathForBasePackage()) && engine::files::exists(getPathForBuyInPopupCSB()) &&
           engine::files::exists(getPathForMapPopupCSB());
}

bool SagaMapManager::isBasePackageAssetDownloading() const {
    return sanityCheck() && isQueued(getConfig()->assetsZIPURL);
}

bool SagaMapManager::qualifiesForBasePackageAssetDownload() const {
    return sanityCheck() && qualifiesForMainMenuTileShow();
}

void SagaMapManager::checkAndDownloadAllAssets() {
    checkAndDownloadBasePackageAsset();
    checkAndDownloadActiveLocationAssets();
}

void SagaMapManager::checkAndDownloadBasePackageAsset() {
    const int64_t now = TimeUtils::steadySecs();
    if (!qualifiesForBasePackageAssetDownload() || now - lastBasePackageCheckTime < secondsBetweenBaseChecks)
        return;
    lastBasePackageCheckTime = now;
    const auto config = getConfig();
    download(AssetDownloadTask::create(config->assetsZIPURL, EAssetDownloadType::SAGA_MAP, basePriority,
                                       config->assetsVersionURL, config->assetsZIPURL, config->assetsLocalStoragePath));
}

// The packages of the locations

// Returns the locations whose packages are needed: those where the player is, and the next one on the path.
std::set<int64_t> SagaMapManager::neededLocations() const {
    std::set<int64_t> needed;
    for (const auto& record : UserSagaMapLocationManager::getInstance().getAllActiveUserLocations()) {
        const auto location = getLocation(record->locationId);
        if (!location)
            continue;
        if (location->locationType == ESagaMapLocationType::PATH) {
            needed.insert(location->locationId);
            if (const int64_t next = getNextLocation(location->locationId); getLocation(next))
                needed.insert(next);
        } else if (location->isActiveWRTTime(GameClock::nowMs())) {
            needed.insert(location->locationId);
        }
    }
    return needed;
}

bool SagaMapManager::doWeNeedAssetsForLocation(int64_t locationId) const {
    return neededLocations().contains(locationId);
}

bool SagaMapManager::isExpired(const SagaMapLocationInfo& location) const {
    return location.locationType == ESagaMapLocationType::EVENT &&
           GameUserPreferences::Inst().getInt64ForKey(EVENT_LOCATION_LAST_DOWNLOAD_TIME, -1) != location.startTime;
}

bool SagaMapManager::isLocationAssetExpired(int64_t locationId) const {
    const auto location = getLocation(locationId);
    return location && isExpired(*location);
}

bool SagaMapManager::isLocationAssetDownloaded(int64_t locationId) const {
    const auto location = getLocation(locationId);
    return location && engine::files::exists(location->assetsLocalStoragePath) &&
           engine::files::exists(getPathForBuyInPopupLocationImage(locationId));
}

bool SagaMapManager::isLocationDashboardTileDownloaded(int64_t locationId) const {
    return isLocationAssetDownloaded(locationId) &&
           engine::files::exists(getPathForLocationSpecificDashboardTile(locationId));
}

bool SagaMapManager::isLocationAssetDownloading(int64_t locationId) const {
    const auto location = getLocation(locationId);
    return location && isQueued(location->assetsZIPURL);
}

std::shared_ptr<AssetDownloadTask>
SagaMapManager::createDownloadTaskForLocationAssets(const LocationPtr& location) const {
    if (!location)
        return nullptr;
    const auto type = location->locationType == ESagaMapLocationType::EVENT
                          ? EAssetDownloadType::SAGA_MAP_EVENT_LOCATION
                          : EAssetDownloadType::SAGA_MAP_LOCATION;
    return AssetDownloadTask::create(location->assetsZIPURL, type, packPriority, location->assetsVersionURL,
                                     location->assetsZIPURL, location->assetsLocalStoragePath);
}

void SagaMapManager::doStartDownloadingLocationAsset(int64_t locationId) {
    if (const auto task = createDownloadTaskForLocationAssets(getLocation(locationId)))
        download(task);
}

void SagaMapManager::checkAndDownloadActiveLocationAssets() {
    if (!sanityCheck())
        return;
    const std::set<int64_t> needed = neededLocations();
    for (const auto& location : getConfig()->locationInfos)
        if (needed.contains(location->locationId) && !isLocationAssetDownloaded(location->locationId))
            doStartDownloadingLocationAsset(location->locationId);
}

void SagaMapManager::onDownloadEnd(int result, int type, const std::string& zipURL) {
    const auto config = getConfig();
    const bool isEvent = type == static_cast<int>(EAssetDownloadType::SAGA_MAP_EVENT_LOCATION);
    if (result >= 0 || !config || (!isEvent && zipURL != config->assetsZIPURL))
        return;
    if (isEvent)
        for (const auto& location : config->locationInfos)
            if (location->assetsZIPURL == zipURL)
                GameUserPreferences::Inst().setInt64ForKey(EVENT_LOCATION_LAST_DOWNLOAD_TIME, location->startTime);
    SignalManager::onTimeOverSignal(SignalManager::lobbyTiles);
}

void SagaMapManager::deleteAllUnusedAssets() {
    // Keep everything until the player's locations are known.
    if (!sanityCheck() || getConfig()->locationInfos.empty() ||
        !UserSagaMapLocationManager::getInstance().isUserDataReady())
        return;
    const std::set<int64_t> needed = neededLocations();
    std::set<int64_t> kept = needed;
    for (const auto& location : getConfig()->locationInfos) {
        if (isQueued(location->assetsZIPURL)) {
            kept.insert(location->locationId);
            continue;
        }
        if ((needed.contains(location->locationId) && !isExpired(*location)) ||
            !isDownloadFolder(location->assetsLocalStoragePath) ||
            !engine::files::exists(engine::files::writablePath() + location->assetsLocalStoragePath))
            continue;
        // Delete the package's stored version number first. Otherwise, if the app is killed in between, the deleted
        // package counts as downloaded.
        AssetDownloadQueueV2::inst().deleteVersionForTask(createDownloadTaskForLocationAssets(location));
        ZvFileUtils::getInstance().deleteDirectory(location->assetsLocalStoragePath);
    }
    for (const std::string& folder : engine::files::list(engine::files::writablePath() + packsFolder))
        if (const int64_t id = locationOfFolder(folder); id >= 0 && !kept.contains(id))
            ZvFileUtils::getInstance().deleteDirectory(std::string(packsFolder) + "/" + folder);
}

// Paths

std::string SagaMapManager::getPathForBasePackage() const {
    const auto config = getConfig();
    return config ? config->assetsLocalStoragePath : "";
}

std::string SagaMapManager::baseFile(const std::string& name) const {
    return sanityCheck() ? getPathForBasePackage() + name : "";
}

std::string SagaMapManager::packFile(int64_t locationId, const std::string& name) const {
    const auto location = getLocation(locationId);
    return location ? location->assetsLocalStoragePath + name : "";
}

std::string SagaMapManager::nodeFile(int64_t locationId, ESagaMapUserLocationState state,
                                     const std::string& detail) const {
    const auto location = getLocation(locationId);
    if (!location)
        return "";
    return location->locationType == ESagaMapLocationType::EVENT
               ? baseFile("/NODE_ALLSTATES_" + detail + "_EVENT.csb")
               : baseFile("/NODE_" + ESagaMapUserLocationState_toString(state) + "_" + detail + ".csb");
}

std::string SagaMapManager::getPathForBuyInPopupCSB() const {
    return getPathForBasePackage() + "/BuyinPopupForSagaMap.csb";
}

std::string SagaMapManager::getPathForMapPopupCSB() const {
    return getPathForBasePackage() + "/WorldTourPopup.csb";
}

std::string SagaMapManager::getPathForAlbumPopupCSB() const {
    return getPathForBasePackage() + "/SagamapAlbumPopup.csb";
}

std::string SagaMapManager::getPathForInfoPopupCSB() const {
    return getPathForBasePackage() +
           (isTeenPattiEdition() ? "/SagamapInfoPopup_teenpatti.csb" : "/SagamapInfoPopup.csb");
}

std::string SagaMapManager::getPathForIntroPopupCSB() const {
    return getPathForBasePackage() + "/SagamapIntroPopup.csb";
}

std::string SagaMapManager::getPathForPointsGainCSBV3() const {
    return getPathForBasePackage() + "/travelpoint_gain_animationv4.csb";
}

std::string SagaMapManager::getPathForInGameHUDIcon() const {
    return getPathForBasePackage() + "/ingame_sagamap_hud_icon.csb";
}

std::string SagaMapManager::getPathForInGameInfoPopup() const {
    return getPathForBasePackage() +
           (isTeenPattiEdition() ? "/SagamapInGameInfoPopup_teenpatti.csb" : "/SagamapInGameInfoPopup.csb");
}

std::string SagaMapManager::getPathForInGameLocationCompleteCSB() const {
    return getPathForBasePackage() + "/ingame_location_complete_animation.csb";
}

std::string SagaMapManager::getPathForDefaultPointsIcon() const {
    return getPathForBasePackage() + "/plane_icon.png";
}

std::string SagaMapManager::getPathForDefaultPointsIconV2() const {
    return getPathForBasePackage() + "/ui/plane_icon.png";
}

std::string SagaMapManager::getPathForDownloadAnimation() const {
    return baseFile("/download_animation_node1.csb");
}

std::string SagaMapManager::getPathForUnlockAnimation(int64_t locationId) const {
    return getLocation(locationId) ? baseFile("/NODE_ANIMATION_COMPLETE.csb") : "";
}

std::string SagaMapManager::getPathForLocationNodeLow(int64_t locationId, ESagaMapUserLocationState state) const {
    return nodeFile(locationId, state, "LOW");
}

std::string SagaMapManager::getPathForLocationNodeHigh(int64_t locationId, ESagaMapUserLocationState state) const {
    return nodeFile(locationId, state, "HIGH");
}

std::string SagaMapManager::getPathForCompletionRewardPopupCSB() const {
    return baseFile("/SagamapRewardsPopup.csb");
}

std::string SagaMapManager::getPathForCompletionRewardCurrencyTile(ECurrency currency) const {
    return baseFile("/SagamapRewardsPopup_TILE_" + ECurrency_toString(currency) + ".csb");
}

std::string SagaMapManager::getPathForCompletionRewardCollectableTile() const {
    return baseFile("/SagamapRewardsPopup_TILE_COLLECTABLE.csb");
}

std::string SagaMapManager::getPathForParticipationRewardPopupCSB() const {
    return baseFile("/SagamapRewardsPopup_participation.csb");
}

std::string SagaMapManager::getPathForParticipationRewardCurrencyTile(ECurrency currency) const {
    return baseFile("/SagamapRewardsPopup_TILE_" + ECurrency_toString(currency) + "_participation.csb");
}

std::string SagaMapManager::getPathForParticipationRewardCollectableTile() const {
    return baseFile("/SagamapRewardsPopup_TILE_COLLECTABLE_participation.csb");
}

std::string SagaMapManager::getPathForLocationFlag(int64_t locationId) const {
    const std::string own = baseFile("/flag/flag_" + Utils::int64ToString(locationId) + ".png");
    return engine::files::exists(own) ? own : baseFile("/flag/flag_10001.png");
}

std::string SagaMapManager::getPathForBuyInPopupLocationImage(int64_t locationId) const {
    return packFile(locationId, "/buy_in_image_0.jpg");
}

std::string SagaMapManager::getPathForLocationSpecificDashboardTile(int64_t locationId) const {
    return packFile(locationId, "/dashboard_tile.png");
}

std::string SagaMapManager::getPathForTableBG(int64_t locationId) const {
    return packFile(locationId, "/table_bg_0.jpg");
}

std::string SagaMapManager::getPathForEventLocationPointsIcon(int64_t locationId) const {
    return packFile(locationId, "/plane_icon_qorin_island.png");
}

#pragma once

#include "Classes/world_tour/ESagaMapUserLocationState.h"
#include "Classes/world_tour/EventLocationNodeState.h"
#include "app_core/events/Signal.h"

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

class AssetDownloadTask;
class GenericPrize;
class SagaMapConfig;
class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
enum class ECurrency : int32_t;

// The world tour: whether it is on, what the player wins for it at the tables and gets at its places, and the
// downloaded packages that it shows (SagaMapManagerAssets.cpp). While the tour cannot be used, questions have an empty
// answer and nothing else happens. Main thread only.
class SagaMapManager {
public:
    using LocationPtr = std::shared_ptr<SagaMapLocationInfo>;

    static SagaMapManager& getInstance();
    void init();
    void initSignalsAndCallbacks();

    // Null until one was fetched.
    std::shared_ptr<SagaMapConfig> getConfig() const;
    // Whether the tour can be used at all.
    bool sanityCheck() const;
    // Null for an unknown one.
    LocationPtr getLocation(int64_t locationId) const;
    // The neighbours on the path; -1 for none.
    int64_t getPreviousLocation(int64_t locationId) const;
    int64_t getNextLocation(int64_t locationId) const;

    // Travel points, for the location of the current table.
    int64_t getPointsForPotWin(int64_t pot) const;
    void onPotWin(int64_t pot);
    void addPointsOnPotWin(int64_t locationId, int64_t points);

    EventLocationNodeState getEventLocationState(const LocationPtr& location) const;
    bool isElidigibleForParticipationReward(const LocationPtr& location,
                                            const std::shared_ptr<UserSagaMapLocationInfo>& record) const;
    // Seconds for an event's countdown; 0 when there is none.
    int64_t getRemainingTimeToShow(const LocationPtr& location, int64_t serverMs) const;

    // Pays a location's rewards, once, and moves the player on. With the flag for completing it, else for taking part.
    void claimRewards(int64_t locationId, bool completed);
    // These only pay. False for an unknown location.
    bool collectUserRewardsForLocation(int64_t locationId);
    bool collectParticipationRewardsForLocation(int64_t locationId);
    void doCollectPrizes(const std::vector<GenericPrize>& prizes, const LocationPtr& location);

    // "12/30"
    std::string getProgressText(int64_t points, int64_t required) const;
    std::string getProgressTextForLocation(int64_t locationId) const;
    // Calls the player back to the tour; empty when nothing waits for him.
    std::string getLocalNotificationString() const;

    // True also when there is nothing to wait for.
    bool loadingScreenCanProceed() const;
    void checkAndGetUserDataFromServer();
    bool shouldShowTileOnDashboard() const;
    bool qualifiesForMainMenuTileShow() const;
    bool shouldShowEventTileOnDashboard() const;
    bool isDashboardTileNotifVisible() const;
    bool canShowWorldTourPopup() const;
    bool shouldShowEventRelatedInboxTile() const;

    // Packages. The base is shared by all locations, and each location has one of its own.
    bool isBasePackageAssetDownloaded(bool notWhileQueued) const;
    bool isBasePackageAssetDownloading() const;
    bool qualifiesForBasePackageAssetDownload() const;
    void checkAndDownloadAllAssets();
    void checkAndDownloadBasePackageAsset();
    void checkAndDownloadActiveLocationAssets();
    bool doWeNeedAssetsForLocation(int64_t locationId) const;
    // It belongs to an earlier run of the event.
    bool isLocationAssetExpired(int64_t locationId) const;
    bool isLocationAssetDownloaded(int64_t locationId) const;
    bool isLocationDashboardTileDownloaded(int64_t locationId) const;
    bool isLocationAssetDownloading(int64_t locationId) const;
    void doStartDownloadingLocationAsset(int64_t locationId);
    std::shared_ptr<AssetDownloadTask> createDownloadTaskForLocationAssets(const LocationPtr& location) const;
    void deleteAllUnusedAssets();

    // Files of the packages, there or not.
    std::string getPathForBasePackage() const;
    std::string getPathForBuyInPopupCSB() const;
    std::string getPathForMapPopupCSB() const;
    std::string getPathForAlbumPopupCSB() const;
    std::string getPathForInfoPopupCSB() const;
    std::string getPathForIntroPopupCSB() const;
    std::string getPathForPointsGainCSBV3() const;
    std::string getPathForInGameHUDIcon() const;
    std::string getPathForInGameInfoPopup() const;
    std::string getPathForInGameLocationCompleteCSB() const;
    std::string getPathForDefaultPointsIcon() const;
    std::string getPathForDefaultPointsIconV2() const;
    std::string getPathForDownloadAnimation() const;
    std::string getPathForUnlockAnimation(int64_t locationId) const;
    std::string getPathForLocationNodeLow(int64_t locationId, ESagaMapUserLocationState state) const;
    std::string getPathForLocationNodeHigh(int64_t locationId, ESagaMapUserLocationState state) const;
    std::string getPathForCompletionRewardPopupCSB() const;
    std::string getPathForCompletionRewardCurrencyTile(ECurrency currency) const;
    std::string getPathForCompletionRewardCollectableTile() const;
    std::string getPathForParticipationRewardPopupCSB() const;
    std::string getPathForParticipationRewardCurrencyTile(ECurrency currency) const;
    std::string getPathForParticipationRewardCollectableTile() const;
    std::string getPathForLocationFlag(int64_t locationId) const;
    std::string getPathForBuyInPopupLocationImage(int64_t locationId) const;
    std::string getPathForLocationSpecificDashboardTile(int64_t locationId) const;
    std::string getPathForTableBG(int64_t locationId) const;
    std::string getPathForEventLocationPointsIcon(int64_t locationId) const;

    // Of the table that is being played; -1 when it belongs to none.
    int64_t currentLocationId = -1;
    // Where the map looks when it opens after a table.
    int64_t locationIdToFocus = -1;
    bool hasAutoZoomed = false;

private:
    SagaMapManager();

    void onDownloadEnd(int result, int type, const std::string& zipURL);
    std::set<int64_t> neededLocations() const;
    bool isExpired(const SagaMapLocationInfo& location) const;
    // In the base package; empty while the tour cannot be used.
    std::string baseFile(const std::string& name) const;
    // In a location's package.
    std::string packFile(int64_t locationId, const std::string& name) const;
    std::string nodeFile(int64_t locationId, ESagaMapUserLocationState state, const std::string& detail) const;

    // Seconds of the device; the base package is asked for now and then only.
    int64_t lastBasePackageCheckTime = 0;
    ScopedConnection downloads;
    ScopedConnection configs;
    ScopedConnection purchases;
    ScopedConnection registrations;
};

#pragma once

#include "Classes/world_tour/ESagaMapUserLocationState.h"
#include "Classes/world_tour/EventLocationNodeState.h"
#include "app_core/events/Signal.h"
#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

class AssetDownloadTask;
class SagaMapConfig;
class SagaMapLocationInfo;
class UserSagaMapLocationInfo;
enum class ECurrency : int32_t;

// The world tour: whether it's available, the travel points and rewards that players get, and the downloaded assets
// (SagaMapManagerAssets.cpp). While it isn't available, getters return empty values and other calls do nothing. Main
// thread only.
class SagaMapManager {
public:
    using LocationPtr = std::shared_ptr<SagaMapLocationInfo>;

    static SagaMapManager& getInstance();
    void init();
    void initSignalsAndCallbacks();

    // Returns null until a configuration is downloaded.
    std::shared_ptr<SagaMapConfig> getConfig() const;
    // Returns whether the world tour is available.
    bool sanityCheck() const;
    // Returns null for an unknown id.
    LocationPtr getLocation(int64_t locationId) const;
    // These two return the neighbours of a location on the path, or -1 if there is none.
    int64_t getPreviousLocation(int64_t locationId) const;
    int64_t getNextLocation(int64_t locationId) const;

    // Travel points for winning a pot of this many chips. onPotWin() adds them to the location of the current table.
    int64_t getPointsForPotWin(int64_t pot) const;
    void onPotWin(int64_t pot);
    void addPointsOnPotWin(int64_t locationId, int64_t points);

    EventLocationNodeState getEventLocationState(const LocationPtr& location) const;
    bool isElidigibleForParticipationReward(const LocationPtr& location,
                                            const std::shared_ptr<UserSagaMapLocationInfo>& record) const;
    // Returns the seconds that the event's countdown shows, or 0 if it has none.
    int64_t getRemainingTimeToShow(const LocationPtr& location, int64_t serverMs) const;

    // Pays a location's rewards once and updates the player's progress. Pays for completing the location if `completed`
    // is set, otherwise for taking part.
    void claimRewards(int64_t locationId, bool completed);
    // Returns what the player has earned at an event and not collected yet.
    GenericPrize::Prizes getUncollectedRewards(const LocationPtr& event,
                                               const std::shared_ptr<UserSagaMapLocationInfo>& record) const;
    // These two only pay the rewards, and don't update the progress. They return false for an unknown location.
    bool collectUserRewardsForLocation(int64_t locationId);
    bool collectParticipationRewardsForLocation(int64_t locationId);
    void doCollectPrizes(const std::vector<GenericPrize>& prizes, const LocationPtr& location);

    // Returns a text such as "12/30".
    std::string getProgressText(int64_t points, int64_t required) const;
    std::string getProgressTextForLocation(int64_t locationId) const;
    // Returns the text of a notification that invites the player back to the tour, or an empty one if there is no
    // reason to.
    std::string getLocalNotificationString() const;

    // Returns false only while the player's progress is being fetched.
    bool loadingScreenCanProceed() const;
    void checkAndGetUserDataFromServer();
    bool shouldShowTileOnDashboard() const;
    bool qualifiesForMainMenuTileShow() const;
    bool shouldShowEventTileOnDashboard() const;
    bool isDashboardTileNotifVisible() const;
    bool canShowWorldTourPopup() const;
    bool shouldShowEventRelatedInboxTile() const;

    // Assets. All locations share the base package, and each location has its own package.

    // With `notWhileQueued`, returns false while a new version of the package is being downloaded.
    bool isBasePackageAssetDownloaded(bool notWhileQueued) const;
    bool isBasePackageAssetDownloading() const;
    bool qualifiesForBasePackageAssetDownload() const;
    void checkAndDownloadAllAssets();
    void checkAndDownloadBasePackageAsset();
    void checkAndDownloadActiveLocationAssets();
    bool doWeNeedAssetsForLocation(int64_t locationId) const;
    // Returns whether the location's package belongs to an earlier run of its event.
    bool isLocationAssetExpired(int64_t locationId) const;
    bool isLocationAssetDownloaded(int64_t locationId) const;
    bool isLocationDashboardTileDownloaded(int64_t locationId) const;
    bool isLocationAssetDownloading(int64_t locationId) const;
    void doStartDownloadingLocationAsset(int64_t locationId);
    std::shared_ptr<AssetDownloadTask> createDownloadTaskForLocationAssets(const LocationPtr& location) const;
    void deleteAllUnusedAssets();

    // Paths of files in the packages. The files may be missing.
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

    // The location of the current table, or -1 if the table isn't part of the tour.
    int64_t currentLocationId = -1;
    // The location that the map zooms to if the player opens it after leaving a table.
    int64_t locationIdToFocus = -1;
    bool hasAutoZoomed = false;

private:
    SagaMapManager();

    void onDownloadEnd(int result, int type, const std::string& zipURL);
    std::set<int64_t> neededLocations() const;
    bool isExpired(const SagaMapLocationInfo& location) const;
    // Returns the path of a file in the base package, or an empty one while the tour isn't available.
    std::string baseFile(const std::string& name) const;
    // Returns the path of a file in the location's package.
    std::string packFile(int64_t locationId, const std::string& name) const;
    // Returns the path of the scene file that shows a location in this state. `detail` is "LOW" for the marker on the
    // map, or "HIGH" for the texts above it.
    std::string nodeFile(int64_t locationId, ESagaMapUserLocationState state, const std::string& detail) const;

    // When the app last checked for a new version of the base package, by TimeUtils::steadySecs(). It does so at most
    // every 15 minutes.
    int64_t lastBasePackageCheckTime = 0;
    ScopedConnection downloads;
    ScopedConnection configs;
    ScopedConnection purchases;
    ScopedConnection registrations;
};

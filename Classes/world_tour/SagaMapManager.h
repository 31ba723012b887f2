#pragma once

#include <cstdint>
#include <memory>
#include <string>

class SagaMapLocationInfo;

// The world tour: its locations, whether it is on, and the table that the player plays for it. Main thread only.
class SagaMapManager {
public:
    static SagaMapManager& getInstance();

    bool sanityCheck() const;
    // True also when there is nothing to wait for.
    bool loadingScreenCanProceed() const;
    void checkAndGetUserDataFromServer();
    bool shouldShowTileOnDashboard() const;
    bool qualifiesForMainMenuTileShow() const;
    bool shouldShowEventTileOnDashboard() const;
    bool isDashboardTileNotifVisible() const;
    bool canShowWorldTourPopup() const;
    bool shouldShowEventRelatedInboxTile() const;
    // Calls the player back to the tour; empty when nothing waits for him.
    std::string getLocalNotificationString() const;

    // Null for an unknown one.
    std::shared_ptr<SagaMapLocationInfo> getLocation(int64_t locationId) const;
    // Travel points, for the location of the current table.
    int64_t getPointsForPotWin(int64_t pot) const;
    void onPotWin(int64_t pot);
    std::string getProgressText(int64_t points, int64_t required) const;

    void deleteAllUnusedAssets();
    void checkAndDownloadAllAssets();
    bool isBasePackageAssetDownloaded(bool notWhileQueued) const;
    // Files of the downloaded packages; empty without them.
    std::string getPathForIntroPopupCSB() const;
    std::string getPathForBuyInPopupCSB() const;
    std::string getPathForBuyInPopupLocationImage(int64_t locationId) const;
    std::string getPathForTableBG(int64_t locationId) const;
    std::string getPathForInGameHUDIcon() const;
    std::string getPathForInGameInfoPopup() const;
    std::string getPathForInGameLocationCompleteCSB() const;
    std::string getPathForPointsGainCSBV3() const;

    // Of the table that is being played; -1 when it belongs to none.
    int64_t currentLocationId = -1;
    // Where the map looks when it opens after a table.
    int64_t locationIdToFocus = -1;
    bool hasAutoZoomed = false;
};

#include "Classes/world_tour/SagaMapManager.h"

// The world tour is missing: it is never on.

SagaMapManager& SagaMapManager::getInstance() {
    static SagaMapManager instance;
    return instance;
}

bool SagaMapManager::sanityCheck() const {
    return false;
}

bool SagaMapManager::loadingScreenCanProceed() const {
    return true;
}

void SagaMapManager::checkAndGetUserDataFromServer() {}

bool SagaMapManager::shouldShowTileOnDashboard() const {
    return false;
}

bool SagaMapManager::qualifiesForMainMenuTileShow() const {
    return false;
}

bool SagaMapManager::shouldShowEventTileOnDashboard() const {
    return false;
}

bool SagaMapManager::isDashboardTileNotifVisible() const {
    return false;
}

bool SagaMapManager::canShowWorldTourPopup() const {
    return false;
}

bool SagaMapManager::shouldShowEventRelatedInboxTile() const {
    return false;
}

std::string SagaMapManager::getLocalNotificationString() const {
    return "";
}

std::shared_ptr<SagaMapLocationInfo> SagaMapManager::getLocation(int64_t) const {
    return nullptr;
}

int64_t SagaMapManager::getPointsForPotWin(int64_t) const {
    return 0;
}

void SagaMapManager::onPotWin(int64_t) {}

std::string SagaMapManager::getProgressText(int64_t, int64_t) const {
    return "";
}

void SagaMapManager::deleteAllUnusedAssets() {}

void SagaMapManager::checkAndDownloadAllAssets() {}

bool SagaMapManager::isBasePackageAssetDownloaded(bool) const {
    return false;
}

std::string SagaMapManager::getPathForIntroPopupCSB() const {
    return "";
}

std::string SagaMapManager::getPathForBuyInPopupCSB() const {
    return "";
}

std::string SagaMapManager::getPathForBuyInPopupLocationImage(int64_t) const {
    return "";
}

std::string SagaMapManager::getPathForTableBG(int64_t) const {
    return "";
}

std::string SagaMapManager::getPathForInGameHUDIcon() const {
    return "";
}

std::string SagaMapManager::getPathForInGameInfoPopup() const {
    return "";
}

std::string SagaMapManager::getPathForInGameLocationCompleteCSB() const {
    return "";
}

std::string SagaMapManager::getPathForPointsGainCSBV3() const {
    return "";
}

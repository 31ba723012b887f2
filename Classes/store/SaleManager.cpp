#include "Classes/store/SaleManager.h"

// Sales are missing: none ever starts.

SaleManager& SaleManager::getInstance() {
    static SaleManager instance;
    return instance;
}

SaleInAppItemV2* SaleManager::getOneActiveSale() const {
    return nullptr;
}

void SaleManager::checkAndTriggerSales(int) {}

void SaleManager::initializeSaleAssetDownload() {}

void SaleManager::checkAndRestartAssetDownloads() {}

bool SaleManager::areSaleAssetsReady(const InAppItemV2*) const {
    return false;
}

#include "Classes/lobby/WhatsNewManager.h"

// News are missing: there is never anything new.

WhatsNewManager& WhatsNewManager::getInstance() {
    static WhatsNewManager instance;
    return instance;
}

void WhatsNewManager::checkAndDownloadBasePackageAsset() {}

bool WhatsNewManager::isBasePackageAssetDownloaded() const {
    return false;
}

std::string WhatsNewManager::getPathForWhatsNewPopupCSB() const {
    return "";
}

bool WhatsNewManager::qualifiesForPopupShow() const {
    return false;
}

void WhatsNewManager::onPopupShow() {}

int WhatsNewManager::getPopupButtonDestination() const {
    return 0;
}

#include "Classes/platform/CrossPromoManager.h"

// The promotion is missing: nothing is paid.

CrossPromoManager& CrossPromoManager::getInstance() {
    static CrossPromoManager instance;
    return instance;
}

void CrossPromoManager::checkAndShowPrizePopup() {}

#include "Classes/store/StoreDiscountSaleManager.h"

// Discounts are missing: none ever runs.

StoreDiscountSaleManager& StoreDiscountSaleManager::getInstance() {
    static StoreDiscountSaleManager instance;
    return instance;
}

bool StoreDiscountSaleManager::isStoreDiscountRunning() const {
    return false;
}

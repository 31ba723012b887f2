#include "Classes/store/StoreDiscountSaleManager.h"

#include "Classes/store/InAppItemV2.h"

// Discounts are missing: none ever runs, and a pack brings what it says.

StoreDiscountSaleManager& StoreDiscountSaleManager::getInstance() {
    static StoreDiscountSaleManager instance;
    return instance;
}

bool StoreDiscountSaleManager::isStoreDiscountRunning() const {
    return false;
}

int64_t StoreDiscountSaleManager::getFinalAmountAfterDiscount(const InAppItemV2* item, bool) const {
    return item ? item->getCurrency1Amount() : 0;
}

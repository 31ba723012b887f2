#include "Classes/store/PurchaseHelper.h"

// Purchases are missing: nothing can be bought.

PurchaseHelper& PurchaseHelper::getInstance() {
    static PurchaseHelper instance;
    return instance;
}

void PurchaseHelper::payForProductId(const std::string&, bool) {}

void PurchaseHelper::updateUserPlayStoreBillingLocale() {}

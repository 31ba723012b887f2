#pragma once

#include <string>

// The way of a purchase: from a tap over the phone's store to the wallet. Main thread only.
class PurchaseHelper {
public:
    static PurchaseHelper& getInstance();

    void payForProductId(const std::string& productId, bool validatedByServer);
    // Asks the phone's store for the country by which the player pays.
    void updateUserPlayStoreBillingLocale();
};

#pragma once

// A discount on the whole store: some packs give more for a while. Main thread only.
class StoreDiscountSaleManager {
public:
    static StoreDiscountSaleManager& getInstance();

    bool isStoreDiscountRunning() const;
};

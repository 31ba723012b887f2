#pragma once

#include <cstdint>

class InAppItemV2;

// A discount on the whole store: some packs give more for a while. Main thread only.
class StoreDiscountSaleManager {
public:
    static StoreDiscountSaleManager& getInstance();

    bool isStoreDiscountRunning() const;
    // What the pack brings now; with the snapshot, what it brought when the purchase began.
    int64_t getFinalAmountAfterDiscount(const InAppItemV2* item, bool useSnapshot) const;
};

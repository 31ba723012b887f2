#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <map>
#include <string>

class InAppItemV2;
class SaleInAppItemV2;

// A discount on the whole store: some packs give more for a while. Main thread only.
class StoreDiscountSaleManager {
public:
    using Percentages = std::map<std::string, int64_t>;

    // What comes on top of every pack, in percent.
    struct Bonus {
        int64_t league = 0;
        int64_t pass = 0;
    };

    // Held by every popup that shows what packs bring: what it says is what the player gets, also when a discount or a
    // season ends before he has paid.
    class Snapshot {
    public:
        Snapshot() { getInstance().lockDiscountMap(); }
        ~Snapshot() { getInstance().releaseDiscountMap(); }
        Snapshot(const Snapshot&) = delete;
        Snapshot& operator=(const Snapshot&) = delete;
    };

    static StoreDiscountSaleManager& getInstance();

    // Null while there is no discount.
    SaleInAppItemV2* getActiveStoreSaleItem() const;
    bool isStoreDiscountRunning() const;
    // In percent. With the snapshot, what it was when the popup opened; a product that it doesn't name has what it has
    // now.
    int32_t getPercentExtraChipsForProductId(const std::string& productId, bool useSnapshot) const;
    // What the pack brings of its first currency; 0 for none.
    int64_t getFinalAmountAfterDiscount(const InAppItemV2* item, bool useSnapshot) const;
    // With the snapshot, what it was when the popup opened.
    Bonus getBonus() const;

    // All that an offer names. The phone's store may report a payment days later, and it has to bring what was offered
    // for it.
    struct Terms {
        // One or two, with what a discount adds.
        GenericPrize::Prizes currencies;
        // What league and pass add to these, in percent.
        int64_t bonusPercent = 0;
        // As they stand.
        GenericPrize::Prizes extraRewards;
    };
    void noteTerms(const InAppItemV2& item) const;
    bool areTermsNoted(const InAppItemV2& item) const;
    // Those that were noted, else those of now. The note goes.
    Terms takeTerms(const InAppItemV2& item) const;
    static int64_t addExtra(int64_t amount, int32_t percent);

    static int32_t getPercentDiscountFromMap(const Percentages& map, const std::string& productId);

    // The first one takes the snapshot, and it goes with the last.
    void lockDiscountMap();
    void releaseDiscountMap();

private:
    // Those of now.
    Terms getTerms(const InAppItemV2& item) const;

    Percentages lockedMap;
    Bonus lockedBonus;
    int holders = 0;
};

#pragma once

#include "app_core/wallet/GenericPrize.h"

#include <cstdint>
#include <map>
#include <string>

class InAppItemV2;
class SaleInAppItemV2;

// The store's discounts: for a limited time, some packs bring more for the same price. Main thread only.
class StoreDiscountSaleManager {
public:
    using Percentages = std::map<std::string, int64_t>;

    // What the league and the battle pass add to every pack, in percent.
    struct Bonus {
        int64_t league = 0;
        int64_t pass = 0;
    };

    // Freezes the discounts and bonuses while it exists. Every popup that shows what packs bring must hold one, so that
    // players get what it says, even if a discount or season ends before they have paid.
    class Snapshot {
    public:
        Snapshot() { getInstance().lockDiscountMap(); }
        ~Snapshot() { getInstance().releaseDiscountMap(); }
        Snapshot(const Snapshot&) = delete;
        Snapshot& operator=(const Snapshot&) = delete;
    };

    static StoreDiscountSaleManager& getInstance();

    // Returns the sale that defines the current discounts, or null if there are none.
    SaleInAppItemV2* getActiveStoreSaleItem() const;
    bool isStoreDiscountRunning() const;
    // Returns the discount that applies now, in percent. If `useSnapshot` is set and a Snapshot has frozen a discount
    // for this product, returns that one instead.
    int32_t getPercentExtraChipsForProductId(const std::string& productId, bool useSnapshot) const;
    // Returns how much of its first currency the pack brings, including the discount, or 0 for null.
    int64_t getFinalAmountAfterDiscount(const InAppItemV2* item, bool useSnapshot) const;
    // Returns what the league and the battle pass add to every pack. While a Snapshot exists, returns the values from
    // when it was taken.
    Bonus getBonus() const;

    // Everything that an offer includes. The phone's store may report a payment days later, and the player must still
    // get what was offered.
    struct Terms {
        // One or two currencies, including the discount.
        GenericPrize::Prizes currencies;
        // What the league and the battle pass add to the currencies, in percent.
        int64_t bonusPercent = 0;
        // Rewards to which no bonus is added.
        GenericPrize::Prizes extraRewards;
    };
    void noteTerms(const InAppItemV2& item) const;
    bool areTermsNoted(const InAppItemV2& item) const;
    // Returns the terms that noteTerms() has saved, and deletes them. If there are none, returns the current terms.
    Terms takeTerms(const InAppItemV2& item) const;
    static int64_t addExtra(int64_t amount, int32_t percent);

    static int32_t getPercentDiscountFromMap(const Percentages& map, const std::string& productId);

    // Only for Snapshot. The first lock freezes the discounts. They stay frozen until every lock has been released.
    void lockDiscountMap();
    void releaseDiscountMap();

private:
    // Returns the terms for buying the item now.
    Terms getTerms(const InAppItemV2& item) const;

    Percentages lockedMap;
    Bonus lockedBonus;
    int holders = 0;
};

#pragma once

#include "Classes/store/StoreDiscountSaleManager.h"
#include "Classes/store/StorePopup.h"
#include "app_core/events/Signal.h"

class PurchasePopupScrollView;

// All packs of chips and gems, in one row. Nothing opens it; the game uses ShopMainPopup.
class PurchasePopup2 : public StorePopup {
public:
    static engine::RefPtr<PurchasePopup2> show();
    static engine::RefPtr<PurchasePopup2> create();

    void scrollToGems();
    void scrollToCoins();
    void setCloseAfterPurchase(bool closes) { closesAfterPurchase = closes; }

    bool init() override;

protected:
    void dropCallbacks() override;

private:
    void addPacks();
    void showFameBonus();
    void scrollTo(float percent);

    PurchasePopupScrollView* list = nullptr;
    bool closesAfterPurchase = false;
    ScopedConnection purchases;
    std::optional<StoreDiscountSaleManager::Snapshot> discounts;
};

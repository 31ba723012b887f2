#pragma once

#include "app_core/ui_core/Popup.h"

// All packs of chips and gems, side by side.
class PurchasePopup2 : public Popup {
public:
    static engine::RefPtr<PurchasePopup2> show();
    void scrollToGems();
    void scrollToCoins();
    void setCloseAfterPurchase(bool closes);
};

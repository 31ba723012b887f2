#include "Classes/store/PurchasePopup2.h"

// The popup is missing: it never opens.

engine::RefPtr<PurchasePopup2> PurchasePopup2::show() {
    return nullptr;
}

void PurchasePopup2::scrollToGems() {}

void PurchasePopup2::scrollToCoins() {}

void PurchasePopup2::setCloseAfterPurchase(bool) {}

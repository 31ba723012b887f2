#include "Classes/store/ShopMainPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The shop is missing: it never opens.

engine::RefPtr<ShopMainPopup> ShopMainPopup::show() {
    return nullptr;
}

void ShopMainPopup::showTab(EShopMainPopupTab tab) {
    sayComingSoon();
    if (const auto shop = show())
        shop->goToTab(tab);
}

void ShopMainPopup::showAfterActivityIndicator(EShopMainPopupTab) {
    sayComingSoon();
}

void ShopMainPopup::goToTab(EShopMainPopupTab) {}

#include "Classes/store/ShopMainPopup.h"

// The shop is missing: it never opens.

engine::RefPtr<ShopMainPopup> ShopMainPopup::show() {
    return nullptr;
}

void ShopMainPopup::showTab(EShopMainPopupTab tab) {
    if (const auto shop = show())
        shop->goToTab(tab);
}

void ShopMainPopup::showAfterActivityIndicator(EShopMainPopupTab) {}

void ShopMainPopup::goToTab(EShopMainPopupTab) {}

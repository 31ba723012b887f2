#pragma once

#include "app_core/ui_core/SlideInPopup.h"

#include <cstdint>

// The shop.
class ShopMainPopup : public SlideInPopup {
public:
    enum class EShopMainPopupTab : int32_t { FEATURED = 0, ITEM_SHOP = 1, CHIPS = 2, GEMS = 3 };

    // Null when the shop cannot open.
    static engine::RefPtr<ShopMainPopup> show();
    // Both steps in one.
    static void showTab(EShopMainPopupTab tab);
    // Covers the half second that the shop takes to open.
    static void showAfterActivityIndicator(EShopMainPopupTab tab);
    void goToTab(EShopMainPopupTab tab);
};

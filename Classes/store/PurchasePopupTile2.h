#pragma once

#include "engine/widgets/Widget.h"

// One pack of chips or gems.
class PurchasePopupTile2 : public engine::Widget {
public:
    // What a VIP member gets.
    static void showVIPInfoPopup();
};

#pragma once

#include "app_core/ui_core/SlideInPopup.h"

class SaleInAppItemV2;

// Offers the running sale in its own layout.
class SalePopupNew : public SlideInPopup {
public:
    static engine::RefPtr<SalePopupNew> show(SaleInAppItemV2* sale);
};

#include "Classes/store/AdaptivePurchasePopupHelper.h"

#include "app_core/ui_core/Popup.h"

// The offer is missing: none is made.

AdaptivePurchasePopupHelper& AdaptivePurchasePopupHelper::getInstance() {
    static AdaptivePurchasePopupHelper instance;
    return instance;
}

engine::RefPtr<Popup> AdaptivePurchasePopupHelper::showAdaptivePurchasePopup(const std::shared_ptr<GenericPrize>&,
                                                                             EAdaptivePurchasePopupSource) {
    return nullptr;
}

#include "Classes/rewards/InboxFeatureUIHelper.h"

#include "Classes/ui/popups/ComingSoon.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The inbox is missing: it never opens.

InboxFeatureUIHelper& InboxFeatureUIHelper::getInstance() {
    static InboxFeatureUIHelper instance;
    return instance;
}

engine::RefPtr<zvui::GenericTwoButtonPopupV2> InboxFeatureUIHelper::showMainPopup() {
    sayComingSoon();
    return nullptr;
}

void InboxFeatureUIHelper::updateNotificationCountOnDashboard(engine::Node*) {}

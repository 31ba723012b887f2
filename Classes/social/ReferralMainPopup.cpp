#include "Classes/social/ReferralMainPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens, and the player hears so.

engine::RefPtr<ReferralMainPopup> ReferralMainPopup::show(int) {
    sayComingSoon();
    return nullptr;
}

void ReferralMainPopup::showShareTextIntent() {
    sayComingSoon();
}

#include "Classes/social/ReferralMainPopup.h"

// The popup is missing: it never opens.

engine::RefPtr<ReferralMainPopup> ReferralMainPopup::show(int) {
    return nullptr;
}

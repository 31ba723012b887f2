#include "Classes/social/FacebookInvitePopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens, and the player hears so.

engine::RefPtr<FacebookInvitePopup> FacebookInvitePopup::show() {
    sayComingSoon();
    return nullptr;
}

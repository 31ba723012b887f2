#include "Classes/social/ProfilePicSelectionPopup.h"

#include "Classes/ui/popups/ComingSoon.h"

// The popup is missing: it never opens, and the player hears so.

engine::RefPtr<ProfilePicSelectionPopup> ProfilePicSelectionPopup::show() {
    sayComingSoon();
    return nullptr;
}

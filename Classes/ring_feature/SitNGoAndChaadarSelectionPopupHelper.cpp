#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"

#include "Classes/ui/popups/ComingSoon.h"
#include "zvui/GenericTwoButtonPopupV2.h"

// The popup is missing: it never opens.

engine::RefPtr<zvui::GenericTwoButtonPopupV2> SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(EGameId) {
    sayComingSoon();
    return nullptr;
}

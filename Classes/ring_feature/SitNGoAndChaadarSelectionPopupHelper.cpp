#include "Classes/ring_feature/SitNGoAndChaadarSelectionPopupHelper.h"

#include "zvui/GenericTwoButtonPopupV2.h"

// The popup is missing: it never opens.

engine::RefPtr<zvui::GenericTwoButtonPopupV2> SitNGoAndChaadarSelectionPopupHelper::showSelectionPopup(EGameId) {
    return nullptr;
}

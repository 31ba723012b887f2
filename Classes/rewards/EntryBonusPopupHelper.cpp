#include "Classes/rewards/EntryBonusPopupHelper.h"

#include "zvui/GenericTwoButtonPopupV2.h"

// Entry bonuses are missing: none is shown.

bool EntryBonusPopupHelper::shouldShowPopup() {
    return false;
}

engine::RefPtr<zvui::GenericTwoButtonPopupV2> EntryBonusPopupHelper::showPopup(int) {
    return nullptr;
}

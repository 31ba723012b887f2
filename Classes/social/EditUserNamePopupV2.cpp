#include "Classes/social/EditUserNamePopupV2.h"

// The popup is missing: it never opens.

engine::RefPtr<EditUserNamePopupV2> EditUserNamePopupV2::show() {
    return nullptr;
}

void EditUserNamePopupV2::checkAndShowForTheFirstTime() {}

#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Asks for a name, and says at once what is wrong with it.
class EditUserNamePopupV2 : public SlideInPopup {
public:
    static engine::RefPtr<EditUserNamePopupV2> show();
    // Once, for players without a social login.
    static void checkAndShowForTheFirstTime();
};

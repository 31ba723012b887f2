#pragma once

#include "app_core/ui_core/SlideInPopup.h"

// Four closed cards, one of which is the player's gift.
class SecretGiftPopupV2 : public SlideInPopup {
public:
    static engine::RefPtr<SecretGiftPopupV2> show();
};

#pragma once

#include "app_core/ui_core/Popup.h"

// Asks whether the player likes the game.
class RateAppPromptPopup : public Popup {
public:
    static engine::RefPtr<RateAppPromptPopup> show();
};

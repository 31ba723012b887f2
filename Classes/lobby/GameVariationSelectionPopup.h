#pragma once

#include "app_core/ui_core/Popup.h"

// Lets the player choose a variation of Teen Patti.
class GameVariationSelectionPopup : public Popup {
public:
    static engine::RefPtr<GameVariationSelectionPopup> show();
};

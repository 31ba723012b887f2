#pragma once

#include "app_core/ui_core/Popup.h"

// Decides when the player is asked to rate the app.
class RateAppInternalPopup : public Popup {
public:
    static bool shouldShowButtonOnMainMenu();
    static void checkAndPromptRateApp();
    static void checkAndPromptRateAppAfterEntryBonus();
};

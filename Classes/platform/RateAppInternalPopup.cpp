#include "Classes/platform/RateAppInternalPopup.h"

// Ratings are missing: nobody is asked.

bool RateAppInternalPopup::shouldShowButtonOnMainMenu() {
    return false;
}

void RateAppInternalPopup::checkAndPromptRateApp() {}

void RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus() {}

#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// The question whether players like the game, before they are asked to rate it. The static functions decide when to
// ask: if the player has won, has enough chips, and wasn't asked recently.
class RateAppInternalPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static bool shouldShowButtonOnMainMenu();
    static bool shouldPromptUserToRate();
    static void checkAndPromptRateApp();
    static void checkAndPromptRateAppAfterEntryBonus();

    static engine::RefPtr<GenericTwoButtonPopupV2> show();
    static engine::RefPtr<RateAppInternalPopup> create(const std::string& text, const std::string& title,
                                                       const std::string& left, const std::string& right);
};

#pragma once

#include "zvui/GenericTwoButtonPopupV2.h"

// Decides when the player is asked to rate the app: when he has won, has chips, and has not been asked lately. Also
// asks whether he likes the game, before it leads him on.
class RateAppInternalPopup : public zvui::GenericTwoButtonPopupV2 {
public:
    static bool shouldShowButtonOnMainMenu();
    static bool shouldPromptUserToRate();
    static void checkAndPromptRateApp();
    static void checkAndPromptRateAppAfterEntryBonus();

    static engine::RefPtr<GenericTwoButtonPopupV2> show();
    static engine::RefPtr<RateAppInternalPopup> create(const std::string& title, const std::string& text,
                                                       const std::string& left, const std::string& right);
    // Unlike the base's, it takes the title first.
    bool initWithText(const std::string& title, const std::string& text, const std::string& left,
                      const std::string& right) override;
};

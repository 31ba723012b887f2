#pragma once

// The question whether players like the game, before they are asked to rate it. The static functions decide when to
// ask: if the player has won, has enough chips, and wasn't asked recently.
class RateAppInternalPopup {
public:
    static bool shouldShowButtonOnMainMenu();
    static bool shouldPromptUserToRate();
    static void checkAndPromptRateApp();
    static void checkAndPromptRateAppAfterEntryBonus();

    static void show();
};

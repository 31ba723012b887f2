#pragma once

// A separate way to start Match Cards, which takes no key. No screen uses it yet. Main thread only.
class MatchCardsMiniGameUIHelper {
public:
    static MatchCardsMiniGameUIHelper& getInstance();

    void showMatchCardsMiniGameBuyInPopup();
};

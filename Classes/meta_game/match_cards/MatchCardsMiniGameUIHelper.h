#pragma once

// An entry of its own to Match Cards, which takes no key. No screen opens it yet. Main thread only.
class MatchCardsMiniGameUIHelper {
public:
    static MatchCardsMiniGameUIHelper& getInstance();

    void showMatchCardsMiniGameBuyInPopup();
};

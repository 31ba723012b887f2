#pragma once

// Pays the player for another game of ours that he has tried. Main thread only.
class CrossPromoManager {
public:
    static CrossPromoManager& getInstance();

    void checkAndShowPrizePopup();
};

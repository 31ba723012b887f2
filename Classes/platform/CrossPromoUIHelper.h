#pragma once

// Offers another game of ours, and the reward for trying it.
class CrossPromoUIHelper {
public:
    static void checkAndShowCrossPromoPopup();
    static void checkAndShowCrossPromoRewardPopup();
};

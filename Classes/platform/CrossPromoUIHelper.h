#pragma once

// Popups that recommend another of our games, and reward players who have tried it. Main thread only.
class CrossPromoUIHelper {
public:
    static CrossPromoUIHelper& getInstance();

    // Each popup opens only if the campaign allows it and no other popup is open.
    void checkAndShowCrossPromoPopup() const;
    void checkAndShowCrossPromoRewardPopup() const;

private:
    CrossPromoUIHelper() = default;
};

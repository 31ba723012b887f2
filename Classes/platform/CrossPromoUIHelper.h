#pragma once

// Recommends another game of ours, and pays the player who has tried it. Main thread only.
class CrossPromoUIHelper {
public:
    static CrossPromoUIHelper& getInstance();

    // Each only when it is due and nothing else is open.
    void checkAndShowCrossPromoPopup() const;
    void checkAndShowCrossPromoRewardPopup() const;

private:
    CrossPromoUIHelper() = default;
};

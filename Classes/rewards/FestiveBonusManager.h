#pragma once

// A bonus on days that the configuration names. Main thread only.
class FestiveBonusManager {
public:
    static FestiveBonusManager& getInstance();

    bool shouldGiveBonus() const;
    void onBonusGiven();
};

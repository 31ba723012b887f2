#pragma once

#include <cstdint>

// A bonus for each of the player's first days. Main thread only.
class EntryBonusManagerV2 {
public:
    static EntryBonusManagerV2& getInstance();

    // -1 while nobody knows the player's first day.
    int getNextBonusIndex() const;
    int64_t getNextBonusAmount() const;
    bool isBonusClaimable(int dayIndex) const;
    void onBonusClaimed(int dayIndex);

    bool enabled = false;
};

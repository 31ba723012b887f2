#pragma once

#include <cstdint>
#include <string>

// A bonus for each of the player's first days. Main thread only.
class EntryBonusManagerV2 {
public:
    static EntryBonusManagerV2& getInstance();

    // -1 while nobody knows the player's first day.
    int getNextBonusIndex() const;
    int64_t getNextBonusAmount() const;
    // Tomorrow's day, and the seconds until it begins; 0 and -1 without one.
    int getNextNextBonusIndex() const;
    int64_t getTimeRemainingForNextNextBonus() const;
    int64_t getBonusAmountForIndex(int day) const;
    std::string getNotificationTextForBonus(int day) const;
    bool isBonusClaimable(int dayIndex) const;
    void onBonusClaimed(int dayIndex);

    bool enabled = false;
};

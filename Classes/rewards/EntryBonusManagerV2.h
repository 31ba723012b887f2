#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// A bonus for each of the player's first days. Day 0 is the day on which the app first checked for a bonus. Days begin
// at 13:00 GMT, in the Teen Patti edition at 03:00. There is no bonus until the server has responded to this run's
// registration. Main thread only.
class EntryBonusManagerV2 {
public:
    static EntryBonusManagerV2& getInstance();

    bool sanityCheck() const;
    // Returns the start of the current day, in seconds since 1970.
    int64_t getTodaysDayStartTimestamp() const;
    void checkAndSetFirstBonusEpoch();
    int64_t getFirstBonusStartEpoch();

    // Today's bonus. The index is -1 if the player's first day isn't known, and continues to grow after the last bonus.
    int getNextBonusIndex();
    int64_t getNextBonusAmount();
    int64_t getNextBonusStartTime();
    // Tomorrow's bonus, and the seconds until it's available. If there is none, the amount is 0 and the time is -1.
    int getNextNextBonusIndex();
    int64_t getNextNextBonusAmount();
    int64_t getTimeRemainingForNextNextBonus();

    int64_t getBonusAmountForIndex(int day) const;
    std::string getNotificationTextForBonus(int day) const;
    // Returns whether the bonus of this day wasn't collected yet. The bonuses of skipped days are lost.
    bool isBonusClaimable(int dayIndex) const;
    void onBonusClaimed(int dayIndex);
    // If the last collected bonus is more than a day in the future, the clock was wrong. It counts as today's then.
    void checkAndCorrectLastClaim();
    void onUserCreationFromServer();

    bool enabled = false;

private:
    EntryBonusManagerV2();
    // Marks today's bonus as received. It welcomes new players, and this one had it on their first device.
    void onAccountRestored();

    bool serverUserKnown = false;
    ScopedConnection userCreated;
    ScopedConnection balances;
};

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
    // Returns whether the bonus of this day wasn't collected yet. Ask only for days on which the bonus was shown.
    bool isBonusClaimable(int dayIndex);
    void onBonusClaimed(int dayIndex);
    void onUserCreationFromServer();

    bool enabled = false;

private:
    EntryBonusManagerV2();
    // If an earlier version of the app has paid a bonus of a day after tomorrow, the clock was ahead. Only that day and
    // those until today count as collected then.
    void checkAndCorrectLastClaim();
    // Called when a player's account was restored. On this device's first day, marks the bonus as collected: it
    // welcomes new players, and this one had it on the other device. Later bonuses are for everybody.
    void onAccountRestored();

    bool serverUserKnown = false;
    ScopedConnection userCreated;
    ScopedConnection balances;
};

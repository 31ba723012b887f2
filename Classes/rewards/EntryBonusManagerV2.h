#pragma once

#include "app_core/events/Signal.h"

#include <cstdint>
#include <string>

// A bonus for each of the player's first days. A day begins at 13:00 GMT, in edition 9 at 03:00; day 0 is the one on
// which the bonus was first asked for. Nothing is due before the server has answered this run's registration. Main
// thread only.
class EntryBonusManagerV2 {
public:
    static EntryBonusManagerV2& getInstance();

    bool sanityCheck() const;
    // Unix seconds.
    int64_t getTodaysDayStartTimestamp() const;
    void checkAndSetFirstBonusEpoch();
    int64_t getFirstBonusStartEpoch();

    // Today's. -1 while nobody knows the player's first day; it runs on after the last bonus.
    int getNextBonusIndex();
    int64_t getNextBonusAmount();
    int64_t getNextBonusStartTime();
    // Tomorrow's, and the seconds until it begins; 0 and -1 without one.
    int getNextNextBonusIndex();
    int64_t getNextNextBonusAmount();
    int64_t getTimeRemainingForNextNextBonus();

    int64_t getBonusAmountForIndex(int day) const;
    std::string getNotificationTextForBonus(int day) const;
    // A day that was skipped is lost.
    bool isBonusClaimable(int dayIndex) const;
    void onBonusClaimed(int dayIndex);
    // One of a day that lies more than one ahead was claimed by a wrong clock, and stands for today's.
    void checkAndCorrectLastClaim();
    void onUserCreationFromServer();

    bool enabled = false;

private:
    EntryBonusManagerV2();

    bool serverUserKnown = false;
    ScopedConnection userCreated;
};

#pragma once

#include <cstdint>
#include <string_view>

// The current time for everything that depends on the calendar: events, seasons, bonuses, gifts, quests, and what is
// shown again after a while. It is the server's time, or the device's time until the server's is known. The device's
// clock may be wrong, and the player can change it. So always use this class to check whether something has ended, or
// how long ago it was.
//
// Moments are in Unix seconds. Main thread only.
class GameClock {
public:
    static int64_t now();
    static int64_t nowMs();
    // Until this is true, don't delete or take away anything because its time is up.
    static bool isServerTimeKnown();

    // Returns true if the end has been reached.
    static bool isOver(int64_t end) { return secondsUntil(end) <= 0; }
    // Use this one before deleting or taking away something. It returns false until the server's time is known.
    static bool isSurelyOver(int64_t end) { return isServerTimeKnown() && isOver(end); }
    // Negative if the moment has passed.
    static int64_t secondsUntil(int64_t moment) { return moment - now(); }
    // Never negative. A moment below 1 means never, and returns a very long time.
    static int64_t secondsSince(int64_t moment);

    // These use moments that are stored in the preferences under a key.
    static int64_t getMoment(std::string_view key, int64_t fallback = -1);
    static int64_t secondsSince(std::string_view key) { return secondsSince(getMoment(key)); }
    static void setMomentToNow(std::string_view key);
    // Corrects a past moment that isn't stored in the preferences. If it is in the future, it was saved while the clock
    // was wrong and would block whatever waits for it, so it is set to now. Returns true if it was changed and must be
    // saved. Moments with a key are corrected automatically.
    static bool mend(int64_t& moment);

    // Returns the time of the last period that a feature stored under the key, or -1 if there is none. A period is for
    // example a season or the day of a ranking, and its time is its start or end. `running` is the time of the current
    // period. Treat it as new only if it is later than the returned one, because the clock may have been set back.
    //
    // If the stored time is more than `length` after `running`, or more than ten years before it, the clock was wrong
    // when it was saved, or is wrong now. The function then returns -1, so that the feature stores the current period.
    // If the next period is the one that was stored first, or a later one, it returns that one again, as if the clock
    // had never been wrong.
    static int64_t getLastPeriod(std::string_view key, int64_t running, int64_t length);
};

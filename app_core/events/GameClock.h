#pragma once

#include <cstdint>
#include <string_view>

// What time it is for all that goes by the calendar: events, seasons, bonuses, gifts, quests, and what is shown again
// after a while. It is the server's time, and the device's only while that is unknown: the player may change the
// device's, and some devices are simply wrong. Nobody else compares an end with a clock or subtracts a stored time.
//
// Moments are Unix seconds. Main thread only.
class GameClock {
public:
    static int64_t now();
    static int64_t nowMs();
    // Until it is, nothing is deleted or taken away because its time is up.
    static bool isServerTimeKnown();

    // Whether what lasts until then is over. Its last second is the one before.
    static bool isOver(int64_t end) { return secondsUntil(end) <= 0; }
    // The same for what is deleted or taken away then: only the server's time ends it.
    static bool isSurelyOver(int64_t end) { return isServerTimeKnown() && isOver(end); }
    // Below 0 afterwards.
    static int64_t secondsUntil(int64_t moment) { return moment - now(); }
    // Never below 0. What never happened, a moment below 1, was very long ago.
    static int64_t secondsSince(int64_t moment);

    // Moments in the preferences, each under its key.
    static int64_t getMoment(std::string_view key, int64_t fallback = -1);
    static int64_t secondsSince(std::string_view key) { return secondsSince(getMoment(key)); }
    static void setMomentToNow(std::string_view key);
    // For a moment that is kept elsewhere. One in the future was written by a wrong clock, and waiting for it would
    // stop what depends on it: it becomes now. True when the owner has to save it. (Those with a key do this by
    // themselves.)
    static bool mend(int64_t& moment);

    // The start or the end of the last period, such as a season or a ranking's day, that was noted under the key; -1
    // before the first. Only a later one is new: a clock that steps back shows an old one. A note that lies more than a
    // whole length ahead of the running period was written by a wrong clock, and is forgotten.
    static int64_t getLastPeriod(std::string_view key, int64_t running, int64_t length);
};

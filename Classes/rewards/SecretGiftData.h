#pragma once

#include <cstdint>
#include <vector>

// Which secret gift the player gets next, and when: he waits longer with each. It lives in the preferences and reckons
// with the server's time. Main thread only.
class SecretGiftData {
public:
    // Seconds until the next gift; -1 without the server's time. A new player's first question starts the clock.
    static int64_t getRemainingTime();
    static int getRefillTime(int lastGiftIndex);
    static bool isSecretGiftReadyToClaim();
    static bool isServerError();
    // What a reminder promises.
    static int64_t getNextGift();
    // Chips under the four cards, shuffled.
    static std::vector<int64_t> getTileAmounts();

    // Counts as a gift taken.
    static void onGiftGiven();
    // -1 before the first.
    static int getLastGiftIndex();
    static void setLastGiftIndex(int index);
};

#pragma once

#include <cstdint>
#include <vector>

// The time and the amounts of the secret gifts. The player waits longer after each gift. Stored in the preferences,
// with the server's time. Main thread only.
class SecretGiftData {
public:
    // Returns the seconds until the next gift, or -1 if the server's time is unknown. A new player's waiting time
    // begins with the first call.
    static int64_t getRemainingTime();
    static int getRefillTime(int lastGiftIndex);
    static bool isSecretGiftReadyToClaim();
    static bool isServerError();
    // Returns an amount for advertising the next gift. The player may get more or less, depending on which of four
    // cards they pick.
    static int64_t getNextGift();
    // Returns the chips under the four cards, in random order.
    static std::vector<int64_t> getTileAmounts();

    // Records that the player got a gift.
    static void onGiftGiven();
    // Returns -1 before the first gift.
    static int getLastGiftIndex();
    static void setLastGiftIndex(int index);
};

#pragma once

#include <cstdint>
#include <vector>

// Which secret gift the player gets next, and when. Main thread only.
class SecretGiftData {
public:
    // Seconds until the next gift; -1 without the server's time.
    static int64_t getRemainingTime();
    static bool isSecretGiftReadyToClaim();
    // Chips under the four cards, shuffled.
    static std::vector<int64_t> getTileAmounts();
    static void setLastGiftIndex(int index);
};

#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

// Refills a currency while its balance is below a cap: each full interval is worth an amount, credited when the owner
// applies it. It goes on while the app is closed, by the server's clock. All times passed in are server times in
// milliseconds; an unknown one (-1) changes nothing. Main thread only.
class CurrencyGenerator {
public:
    // Made on first use.
    static CurrencyGenerator& getInstance(ECurrency currency);
    static void deleteInstance(ECurrency currency);

    void initialize(ECurrency currency, int64_t intervalSecs, int64_t amount, int64_t cap);
    bool isInitialized() const { return initialized; }

    // Holds the server's time in seconds at which the timer started, -1 while it stands still.
    std::string getTimerPrefKey() const;
    bool isSaturated() const;
    // Starts the timer below the cap, stops it at the cap. One that began in the future, by a clock that was wrong,
    // starts anew. Cheap enough for every frame.
    void checkAndResetTimer(int64_t nowMs);
    int64_t getNumOfRefillsLapsed(int64_t nowMs) const;
    // What had run past the last full interval is dropped.
    void applyGeneratedAmount(int64_t nowMs);
    void resetAfterCollection(int64_t nowMs);
    // Seconds to the next refill, -1 when the time is unknown.
    int64_t getRemainingTime(int64_t nowMs) const;

private:
    int64_t timerStart() const;
    void setTimerStart(int64_t seconds);

    bool initialized = false;
    int64_t refillIntervalSecs = 1200;
    int64_t amountPerRefill = 1;
    int64_t cap = 5;
    ECurrency generated = ECurrency::GEMS;
    ScopedConnection balanceConnection;
};

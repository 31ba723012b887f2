#pragma once

#include "app_core/events/Signal.h"
#include "app_core/wallet/ECurrency.h"

// Refills a currency while its balance is below a cap. Each full interval earns a fixed amount, which is credited when
// the owner calls applyGeneratedAmount(). The timer also runs while the app is closed.
//
// All times passed in are server times in milliseconds. An unknown time (-1) changes nothing. Main thread only.
class CurrencyGenerator {
public:
    // Creates the generator on first use.
    static CurrencyGenerator& getInstance(ECurrency currency);
    static void deleteInstance(ECurrency currency);

    void initialize(ECurrency currency, int64_t intervalSecs, int64_t amount, int64_t cap);
    bool isInitialized() const { return initialized; }

    // The preference that stores the server time, in seconds, at which the timer started, or -1 while it is stopped.
    std::string getTimerPrefKey() const;
    bool isSaturated() const;
    // Starts the timer if the balance is below the cap, and stops it at the cap. Restarts it if its start is in the
    // future because of a wrong clock. Fast enough to be called in every frame.
    void checkAndResetTimer(int64_t nowMs);
    int64_t getNumOfRefillsLapsed(int64_t nowMs) const;
    // Credits all full intervals and restarts the timer, so an incomplete interval is lost.
    void applyGeneratedAmount(int64_t nowMs);
    void resetAfterCollection(int64_t nowMs);
    // Returns the seconds until the next refill, or -1 if the time is unknown.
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

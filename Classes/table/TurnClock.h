#pragma once

#include "Classes/table/StateQueue.h"

// Finds out when the current turn began, as a time of this device.
class TurnClock {
public:
    using StatePtr = StateQueue::StatePtr;

    // Stores in a new state when its turn began, as a time of Clock::bootMicros. The server's clock decides, since the
    // turn's first state may have arrived late. Only the states of a server on this device are always in time.
    // `isBack` is true for the first state after a reconnect.
    void note(VADGameStateClass& state, int64_t arrivalMicros, bool isBack, bool isServerHere);
    // Returns whether the device has slept since the turn began, and the server with it.
    bool hasSlept() const;
    // Adds that time to the current turn and to those of the states that belong to it.
    void skipSleep(const std::vector<StatePtr>& states);
    // Returns the phase of the newest state, or -1 if there is none.
    int32_t getPhase() const { return turn.phase; }

private:
    struct Turn {
        int32_t phase = -1;
        int64_t handId = 0;
        int64_t startTime = 0;
        int32_t cardSet = 0;
        bool operator==(const Turn&) const = default;
    };

    int64_t estimateStart(const Turn& before, int64_t arrivalMicros, bool isBack);

    // The turn in the newest state, and when it began.
    Turn turn;
    int64_t startMicros = 0;
    // Whether the server is on this device, and so sleeps with it.
    bool sleepsWithServer = false;
    // How long the device had slept in total when the turn began.
    int64_t sleptBefore = 0;
    // How far Clock::bootMicros is ahead of the server's clock, measured at the turn that arrived fastest.
    std::optional<int64_t> clockDifference;
};

#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <vector>

class VADGameStateClass;

// The states that a table still has to show, in the order of arrival. If the table can't keep up, some are skipped.
class StateQueue {
public:
    using StatePtr = std::shared_ptr<VADGameStateClass>;

    enum class EArrival : uint8_t {
        IN_TIME,
        // The state may be old, or the player has missed what happened before it.
        LATE,
        // The first state after a reconnect, which is late, too.
        BACK
    };

    struct Entry {
        StatePtr state;
        // The state that arrived before this one, or null.
        StatePtr before;
        // Counted from 1, in the order of arrival.
        int64_t number = 0;
        // The player hasn't seen the states before this one, so the table shows it without animations.
        bool isMissed = false;
        // The server may not have received what the player chose before this state.
        bool isBack = false;
    };

    // Returns false if nothing has happened in the game since the state before.
    bool push(const StatePtr& state, EArrival arrival);
    // Removes the next state and returns it, or nothing if none is waiting. With `keepNewest`, the newest state stays
    // in the queue.
    std::optional<Entry> takeNext(bool keepNewest = false);
    // Removes all states. Returns the newest one, or null if none was waiting.
    StatePtr takeNewest();

    bool isEmpty() const { return waiting.empty(); }
    // Returns whether several states are waiting, of which only the newest still matters.
    bool isBehind() const { return waiting.size() > 1 && waiting.back().isMissed; }
    // Returns the number of the newest state, even if it's no longer waiting.
    int64_t getNewestNumber() const { return newestNumber; }
    std::vector<StatePtr> getStates() const;

private:
    void skip();

    std::deque<Entry> waiting;
    StatePtr newest;
    int64_t newestNumber = 0;
    bool hasTaken = false;
};

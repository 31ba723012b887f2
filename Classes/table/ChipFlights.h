#pragma once

#include <cstdint>
#include <memory>
#include <vector>

// A place for chips at a table: the pot, or a player's stack or bet. Players are identified by the id of their hand.
struct ChipPlace {
    enum EKind : uint8_t { STACK, BET, POT };
    EKind kind = POT;
    int64_t handId = 0;

    bool operator==(const ChipPlace&) const = default;
};

// Chips that fly from one place to another.
struct ChipFlight {
    enum EState : uint8_t { WAITS, FLIES, HAS_LANDED };
    int64_t amount;
    ChipPlace from;
    ChipPlace to;
    EState state = WAITS;
};
using ChipFlightPtr = std::shared_ptr<ChipFlight>;

// Computes the displayed amounts while chips fly. The game state moves chips immediately. On the screen, they count at
// their old place until their flight starts, and at the new one after they have landed.
class ChipFlights {
public:
    // Adds chips that the state has moved. The animation keeps the returned flight and updates its state. Once the
    // flight is released, its chips count as landed.
    ChipFlightPtr add(int64_t amount, ChipPlace from, ChipPlace to);
    // Returns the amount to display for a place. `balance` is its amount in the game state.
    int64_t count(ChipPlace place, int64_t balance) const;
    // Returns whether any flight was added, started or landed since the last call.
    bool takeNews();

private:
    struct Entry {
        std::weak_ptr<ChipFlight> flight;
        ChipFlight::EState lastSeen;
    };
    std::vector<Entry> entries;
    bool hasNew = false;
};

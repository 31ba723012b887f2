#pragma once

#include <cstdint>
#include <memory>
#include <vector>

// Where chips lie at a table: in the pot, or in a player's stack or bet, which have his hand's id.
struct ChipPlace {
    enum EKind : uint8_t { STACK, BET, POT };
    EKind kind = POT;
    int64_t handId = 0;

    bool operator==(const ChipPlace&) const = default;
};

// Chips on their way from one place to another.
struct ChipFlight {
    enum EState : uint8_t { WAITS, FLIES, HAS_LANDED };
    int64_t amount;
    ChipPlace from;
    ChipPlace to;
    EState state = WAITS;
};
using ChipFlightPtr = std::shared_ptr<ChipFlight>;

// The server moves chips at once. On the table they count where they lie until they leave, and where they belong once
// they have landed.
class ChipFlights {
public:
    // Chips that the state has moved. Who shows their way holds the flight and keeps its state; once nobody holds it
    // any more they have landed.
    ChipFlightPtr add(int64_t amount, ChipPlace from, ChipPlace to);
    // What lies there when the state says that it is this much.
    int64_t count(ChipPlace place, int64_t balance) const;
    // Whether chips have left or landed, or new ones wait, since the last call.
    bool takeNews();

private:
    struct Entry {
        std::weak_ptr<ChipFlight> flight;
        ChipFlight::EState lastSeen;
    };
    std::vector<Entry> entries;
    bool hasNew = false;
};

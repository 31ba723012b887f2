#pragma once

#include "Classes/rooms/PokerGameState.h"

// A poker table on which a tournament is played.
class SitNGoGameState : public PokerGameState {
public:
    SitNGoGameState(int seats, int64_t smallBlind, int64_t buyIn, int64_t turnTimeout)
        : PokerGameState(seats, smallBlind, buyIn, buyIn, turnTimeout) {
        gameId = EGameId::SITNGO;
    }
    explicit SitNGoGameState(const PokerGameState& other) : PokerGameState(other) {}
};

#pragma once

#include "Classes/cards/VADGameStateClass.h"

// A Teen Patti table: the limits of its stakes, a side show that was asked for, and the cards that count as jokers.
class TeenPattiGameState : public VADGameStateClass {
public:
    // Unlike the base class, the turn's time comes first among the amounts.
    TeenPattiGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                       int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    // How often a player may bet blind before his cards are turned up to him.
    int32_t blindLimit;
    // The highest stake, as a blind player pays it.
    int64_t chaalLimit;
    int64_t potLimit;
    // The hand that was asked for a side show, -1 for none.
    int64_t sideShowHandId = -1;
    std::vector<int16_t> jokerCardIds;
};

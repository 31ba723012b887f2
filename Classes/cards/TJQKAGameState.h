#pragma once

#include "Classes/cards/TeenPattiGameState.h"

// Teen Patti with only tens, jacks, queens, kings and aces.
class TJQKAGameState : public TeenPattiGameState {
public:
    TJQKAGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                   int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    void initializeDeck() override;
    void collectAllToDeckAndFlush() override;
    void removeOtherCardsThanTJQKFromDeck();
};

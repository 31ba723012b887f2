#pragma once

#include "Classes/cards/TeenPattiGameState.h"

// Teen Patti with ten extra cards that stand for any other.
class TPTJokerGameState : public TeenPattiGameState {
public:
    TPTJokerGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);
};

#pragma once

#include "Classes/cards/TeenPattiGameState.h"

// Teen Patti in which all aces, kings, fours and sevens are jokers.
class AK47GameState : public TeenPattiGameState {
public:
    AK47GameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                  int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);
};

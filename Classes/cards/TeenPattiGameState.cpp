#include "Classes/cards/TeenPattiGameState.h"

TeenPattiGameState::TeenPattiGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn,
                                       int64_t maximumBuyIn, int64_t blindBetLimit, int64_t chaalBetLimit,
                                       int64_t potAmountLimit)
    : VADGameStateClass(seats, boot, minimumBuyIn, maximumBuyIn, turnTimeout),
      blindLimit(static_cast<int32_t>(blindBetLimit)), chaalLimit(chaalBetLimit), potLimit(potAmountLimit) {
    gameId = EGameId::TEENPATTI;
}

/*
 * Passes its arguments on to the Teen Patti state and marks the game as AK47.
 */
#include "Classes/cards/AK47GameState.h"

AK47GameState::AK47GameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                             int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit)
    : TeenPattiGameState(seats, turnTimeout, boot, minimumBuyIn, maximumBuyIn, blindBetLimit, chaalBetLimit,
                         potAmountLimit) {
    // An inherited member, so it's set after the base constructor has run.
    gameVariation = EGameVariation::TPT_AK47;
}

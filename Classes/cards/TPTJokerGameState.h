#pragma once

#include "Classes/cards/TeenPattiGameState.h"

// Teen Patti with ten jokers. Everybody is dealt two cards and a joker.
class TPTJokerGameState : public TeenPattiGameState {
public:
    TPTJokerGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    void initializeDeck() override;
    // Takes all cards back, shuffles them and adds the jokers. Unlike the base class, it removes no ranks.
    void collectAllToDeckAndFlush() override;
    void distribute3Each() override;
    // Adds the jokers at the bottom of the deck, so that nobody gets one among their first two cards.
    virtual void addJokersToDeck();
};

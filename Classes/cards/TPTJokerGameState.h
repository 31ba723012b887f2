#pragma once

#include "Classes/cards/TeenPattiGameState.h"

// Teen Patti with ten extra cards that stand for any other: everybody is dealt two cards and one of those.
class TPTJokerGameState : public TeenPattiGameState {
public:
    TPTJokerGameState(int seats, int64_t turnTimeout, int64_t boot, int64_t minimumBuyIn, int64_t maximumBuyIn,
                      int64_t blindBetLimit, int64_t chaalBetLimit, int64_t potAmountLimit);

    void initializeDeck() override;
    // The next round plays with all ranks.
    void collectAllToDeckAndFlush() override;
    void distribute3Each() override;
    // At the bottom, where no player's first two cards come from.
    virtual void addJokersToDeck();
};

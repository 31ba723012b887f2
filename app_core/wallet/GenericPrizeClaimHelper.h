#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/InsufficientBalanceError.h"

enum class ECurrencySource : int32_t;

// Gives the player what a prize promises, and takes what something costs. A prize may be null. Main thread only.
class GenericPrizeClaimHelper {
public:
    // Currencies and collectables. Who has won a treasure box opens it with TreasureBoxUIHelper.
    static void claimPrize(const std::shared_ptr<GenericPrize>& prize, ECurrencySource source);
    // As one write.
    static void claimPrizeMultiple(const GenericPrize::Prizes& prizes, ECurrencySource source);

    // The first currency of which the player has too little, and how much is missing. Only currencies are a cost; those
    // of one kind add up.
    static InsufficientBalanceError checkSufficientBalance(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError checkSufficientBalanceMultiple(const GenericPrize::Prizes& prizes);
    // Takes all of it, or, with an error, nothing.
    static InsufficientBalanceError deductCost(const std::shared_ptr<GenericPrize>& prize);
    static InsufficientBalanceError deductCostMultiple(const GenericPrize::Prizes& prizes);
};

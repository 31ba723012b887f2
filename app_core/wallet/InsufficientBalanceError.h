#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>

enum class EInsufficientBalanceErrorType : int32_t { NONE = 0, INSUFFICIENT_BALANCE = 1 };

// Reports which currency the player lacks, if any.
struct InsufficientBalanceError {
    static const InsufficientBalanceError NO_ERROR;

    EInsufficientBalanceErrorType type = EInsufficientBalanceErrorType::NONE;
    ECurrency currency = ECurrency::COIN;
    // The missing amount. If the player has too few chips to play at any table, it's the balance that they need
    // instead.
    int64_t amount = 0;
};

inline const InsufficientBalanceError InsufficientBalanceError::NO_ERROR{};

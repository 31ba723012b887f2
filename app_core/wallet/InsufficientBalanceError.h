#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>

enum class EInsufficientBalanceErrorType : int32_t { NONE = 0, INSUFFICIENT_BALANCE = 1 };

// What the player lacks to go on, if anything.
struct InsufficientBalanceError {
    static const InsufficientBalanceError NO_ERROR;

    EInsufficientBalanceErrorType type = EInsufficientBalanceErrorType::NONE;
    ECurrency currency = ECurrency::COIN;
    // The shortfall, or the least balance that is asked for.
    int64_t amount = 0;
};

inline const InsufficientBalanceError InsufficientBalanceError::NO_ERROR{};

#pragma once

#include "tests/lobby/LobbyRig.h"

inline int64_t balance(ECurrency currency) {
    return std::max<int64_t>(UserCurrencyManager::getInstance().getUserBalance(currency), 0);
}

inline void setGems(int64_t gems) {
    UserCurrencyManager::getInstance().setUserBalance(ECurrency::GEMS, gems, ECurrencySource::UNKOWN);
}

// Returns the random number with which a wheel of ten slices stops at slice `index`.
inline uint32_t slice(uint32_t index) {
    return static_cast<uint32_t>((index * 10 + 5) * (uint64_t{1} << 32) / 100);
}

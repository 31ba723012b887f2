#pragma once

#include <cstdint>

// How the digits of amounts are grouped, and how amounts are shortened.
enum class ENumericSystem : int32_t {
    // 1,234,567 and K, M, B, T, Q, QT
    INTERNATIONAL = 0,
    // 12,34,567 and K, Lakh, Cr, Arab, Khrb, Neel
    INDIAN = 1,
};

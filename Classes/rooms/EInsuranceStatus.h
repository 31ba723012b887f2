#pragma once

#include <cstdint>

// A player's decision about insurance, once the dealer shows an ace.
enum class EInsuranceStatus : int32_t {
    // Not decided yet.
    NONE = 0,
    INSURED = 1,
    DECLINED = 2,
};

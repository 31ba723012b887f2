#pragma once

#include <cstdint>

// What a player said when the dealer showed an ace.
enum class EInsuranceStatus : int32_t {
    // No answer yet.
    NONE = 0,
    INSURED = 1,
    DECLINED = 2,
};

#pragma once

#include <cstdint>

// How a toast of style NOTICE moves while it is visible.
enum class EToastAnimType : int32_t {
    STAY = 0,
    FLOAT_UP = 1,
};

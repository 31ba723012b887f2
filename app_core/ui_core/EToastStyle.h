#pragma once

#include <cstdint>

// The appearance of a toast. 3 and 4 are unused: they show nothing.
enum class EToastStyle : int32_t {
    MID_TOP_BAR = 0,
    MID_TOP_IMAGE = 1,
    WHITE_RIBBON = 2,
    TOP_STRIP = 5,
    NOTICE = 6,
};

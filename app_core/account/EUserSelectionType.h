#pragma once

#include <cstdint>

// The places on a profile where the player can show one of their collectables.
enum class EUserSelectionType : int32_t {
    UNKNOWN = -1,
    SELECTION_TYPE_TAG = 1,
    SELECTION_TYPE_BANNER = 2,
    SELECTION_TYPE_CHARACTER = 3,
};

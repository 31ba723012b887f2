#pragma once

#include <cstdint>

// What the player whose profile is shown is to the player who looks at it. It decides what can be done there.
enum class EUserProfilePopupType : int32_t {
    FRIEND = 0,
    FRIEND_REQUEST = 1,
    AT_THE_TABLE = 2,
    // Shown while he sits down.
    ENTERS_TABLE = 3,
    SELF = 4,
    SELF_IN_EDITOR = 5,
    SEARCHED = 6,
    IN_RANKING = 7,
    SELF_IN_RANKING = 8,
};

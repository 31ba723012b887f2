#pragma once

#include <cstdint>

// Whose profile is shown, and where. Determines which buttons it has.
enum class EUserProfilePopupType : int32_t {
    FRIEND = 0,
    FRIEND_REQUEST = 1,
    AT_THE_TABLE = 2,
    // A player who is just joining the table.
    ENTERS_TABLE = 3,
    SELF = 4,
    SELF_IN_EDITOR = 5,
    SEARCHED = 6,
    IN_RANKING = 7,
    SELF_IN_RANKING = 8,
};

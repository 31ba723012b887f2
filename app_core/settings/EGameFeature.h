#pragma once

#include <cstdint>

// Features of the lobby that can be locked until the player has enough XP.
enum class EGameFeature : int32_t {
    NONE = 0,
    POKER_ONLINE = 1,
    TEENPATTI_OFFLINE = 2,
    TEENPATTI_ONLINE = 3,
    BLACKJACK_OFFLINE = 4,
    BLACKJACK_ONLINE = 5,
    SPIN_WHEEL = 6,
    CHAADAR_OFFLINE = 7,
    CHAADAR_ONLINE = 8,
    SITNGO_OFFLINE = 9,
    SITNGO_ONLINE = 10,
    TPT_VARIATIONS_OFFLINE = 11,
    TPT_VARIATIONS_ONLINE = 12,
    TPT_4xBLIND = 13,
    TPT_TOTALBLIND = 14,
    SAGAMAP = 15,
    MINI_GAME = 16,
};

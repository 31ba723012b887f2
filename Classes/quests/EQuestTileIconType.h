#pragma once

#include <cstdint>
#include <string>

// The picture on a quest's tile.
enum class EQuestTileIconType : int32_t {
    POKER_ONLINE = 0,
    TRELLANO = 1,
    BLACK_JACK = 2,
    CHAADAR = 3,
    SIT_N_GO = 4,
    SAGA_MAP = 5,
    REFER_AND_WIN = 6,
    SPIN_AND_WIN = 7,
    SHOP = 8,
    FAME_LEAGUE = 9,
    SECRET_GIFT = 10,
    DAILY_BONUS = 12,
    WORLD_TOUR = 13,
    ADD_FRIEND = 14,
    CHAT = 15,
    SEND_GIFT = 16,
    RAISE = 17,
    ALL_IN = 18,
    CALL = 19,
};

// Returns the name that is used in the picture's file name, or "UNKNOWN" for an invalid value.
std::string EQuestTileIconType_toString(EQuestTileIconType type);

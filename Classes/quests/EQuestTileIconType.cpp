/*
 * Turns a tile icon's value into its name through a table whose order must match the enum's
 * numbers.
 */
#include "Classes/quests/EQuestTileIconType.h"

std::string EQuestTileIconType_toString(EQuestTileIconType type) {
    // Indexed by the enum's value.
    constexpr const char* names[] = {
        "POKER_ONLINE", "TRELLANO", "BLACK_JACK",  "CHAADAR",     "SIT_N_GO", "SAGA_MAP",    "REFER_AND_WIN",
        "SPIN_AND_WIN", "SHOP",     "FAME_LEAGUE", "SECRET_GIFT", "UNKNOWN",  "DAILY_BONUS", "WORLD_TOUR",
        "ADD_FRIEND",   "CHAT",     "SEND_GIFT",   "RAISE",       "ALL_IN",   "CALL",
    };
    // A negative value becomes a huge unsigned number, so the one comparison below rejects it too.
    const auto number = static_cast<size_t>(type);
    return number < std::size(names) ? names[number] : "UNKNOWN";
}

/*
 * Converts the sources of balance changes to names and back through one table, where the row
 * number is the enum's value. The names are matched exactly, including spellings such as "UNKOWN"
 * and "RAGULAR_INAPP", so text written with a name is no longer recognised once that name is
 * altered here.
 */
#include "app_core/wallet/ECurrencySource.h"

namespace {

// The name of each source, in the order of ECurrencySource.
constexpr std::string_view sourceTexts[] = {
    "UNKOWN",
    "SECRET_GIFT",
    "DAILY_BONUS",
    "POKER_GAME",
    "BLACKJACK_HAND",
    "POKER_FOLD",
    "POKER_LOOSE",
    "POKER_POT_WIN",
    "ENUM_NONDEFINED",
    "TEENPATTI",
    "INGAME_EARNING",
    "RAGULAR_INAPP",
    "SALE_INAPP",
    "VIDEO_ADD_REWARD",
    "CROSS_PROMO_PRIZE",
    "FACEBOOK_INVITE_PRIZE",
    "SPIN_WHEEL_TICKET",
    "SPIN_WHEEL",
    "SPIN_WHEEL_UPGRADE",
    "RETRIEVED_FROM_SERVER_ON_CREATE",
    "REFERRAL_REWARD",
    "REFERRAL_MILESTONE_REWARD",
    "XP_LEVEL_UP_REWARD",
    "INIT_USER_BALANCE",
    "CURRENCY_GENERATOR",
    "ENTRY_BONUS",
    "ENTRY_BONUS_V2",
    "FESTIVE_BONUS",
    "QA_INTERFACE",
    "SAGAMAP_LOCATION_REWARD",
    "FACEBOOK_LOGIN_REWARD",
    "TELEGRAM_JOIN_REWARD",
    "FAME_SYSTEM_SEASON_END",
    "FAME_SYSTEM_SEASON_END_REWARD",
    "FAME_SYSTEM_LEVEL_UP",
    "RANKING_REWARD_SITNGO",
    "RANKING_REWARD_CHAADAR",
    "QUEST_COMPLETION_REWARD",
    "PIGGYBANK_PURCHASE",
    "SAGAMAP_POT_WIN",
    "SIT_N_GO_GAME_WIN",
    "SIT_N_GO_GAME_LOOSE",
    "CHAADAR_GAME_WIN",
    "CHAADAR_GAME_LOOSE",
    "CHAADAR_COMBO",
    "SIT_N_GO_GAME_BUY_IN",
    "CHAADAR_GAME_BUY_IN",
    "RESTORE_USER_DATA_FROM_OTHER_DEVICE",
    "LINEAR_COLLECTABLE_CHUNK_COLLECT",
    "LINEAR_COLLECTABLE_MAIN_COLLECT",
    "BATTLE_PASS_MILESTONE_REWARD",
    "BATTLE_PASS_LEVEL_UP_REWARD",
    "BATTLE_PASS_FREE_BPPS",
    "INBOX_TILE_REWARD",
    "META_GAME_KEY_PURCHASE",
    "BEST_FIVE_CARDS_MINI_GAME",
    "MATCH_CARDS_MINI_GAME",
};

} // namespace

std::string ECurrencySource_toString(ECurrencySource source) {
    // A negative value turns into a huge index and gets the same fallback as one past the end.
    // That fallback is also a row of the table, so reading it back gives the source at index 8,
    // not the original value.
    const auto index = static_cast<size_t>(source);
    return std::string(index < std::size(sourceTexts) ? sourceTexts[index] : "ENUM_NONDEFINED");
}

ECurrencySource ECurrencySource_fromString(const std::string& text) {
    // "DAILY_BONUS" is found at index 2 and becomes the source with that value. Text without a row
    // gives UNKOWN.
    const auto* found = std::ranges::find(sourceTexts, text);
    return found == std::end(sourceTexts) ? ECurrencySource::UNKOWN
                                          : static_cast<ECurrencySource>(found - std::begin(sourceTexts));
}

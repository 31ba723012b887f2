#pragma once

// Keys that features share in the maps of future events.
namespace FutureEventKeys {

inline constexpr const char* BUY_IN_AMOUNT = "buyInAmount";
inline constexpr const char* COLLECTABLE_ID = "collectableId";
inline constexpr const char* SCORE_DURATION_TYPE = "scoreDurationType";
inline constexpr const char* LEADERBOARD_NAME = "leaderboard_name";
inline constexpr const char* GAME_ID = "game_id";
inline constexpr const char* CROWN_PROGRESS = "crown_progress";
inline constexpr const char* MINI_GAME_KEYS = "mini_game_keys";
inline constexpr const char* MINI_GAME_KEY_PROGRESS = "mini_game_key_progress";
inline constexpr const char* PURCHASE_PRODUCT_ID = "purchase_product_id";

} // namespace FutureEventKeys

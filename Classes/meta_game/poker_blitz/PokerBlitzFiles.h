#pragma once

// The scene files of Zeviv Udazo.
namespace PokerBlitzFiles {

#define FOLDER "csd_resources/feature_mini_games/poker_blitz_game/csd/"
inline constexpr const char* gameFile = FOLDER "poker_blitz_game.csb";
inline constexpr const char* cardFile = FOLDER "poker_blitz_card.csb";
inline constexpr const char* glowFile = FOLDER "card_bg_glow.csb";
inline constexpr const char* timerFile = FOLDER "timer_panel.csb";
inline constexpr const char* rewardTileFile = FOLDER "poker_blitz_reward_tile.csb";
inline constexpr const char* buyTimeFile = FOLDER "poker_blitz_buy_extra_time_popup.csb";
inline constexpr const char* gameOverFile = FOLDER "poker_blitz_game_over_popup.csb";
inline constexpr const char* quitFile = FOLDER "quit_popup.csb";
inline constexpr const char* howToFile = FOLDER "how_to_popup.csb";
#undef FOLDER

} // namespace PokerBlitzFiles

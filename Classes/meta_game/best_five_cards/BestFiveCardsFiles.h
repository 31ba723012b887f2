#pragma once

// The scene files of Best Five Cards.
namespace BestFiveCardsFiles {

#define FOLDER "csd_resources/feature_mini_games/best_five_cards_game/csd/"
inline constexpr const char* gameFile = FOLDER "best_five_cards_game.csb";
inline constexpr const char* startFile = FOLDER "start_game_panel.csb";
inline constexpr const char* gameOverFile = FOLDER "best_five_cards_game_over_popup.csb";
inline constexpr const char* quitFile = FOLDER "quit_popup.csb";
inline constexpr const char* howToFile = FOLDER "how_to_popup.csb";
#undef FOLDER

} // namespace BestFiveCardsFiles

#pragma once

// The scene files of Match Cards.
namespace MatchCardsFiles {

#define FOLDER "csd_resources/feature_mini_games/match_cards_game/csd/"
inline constexpr const char* gameFile = FOLDER "match_cards_game.csb";
inline constexpr const char* cardFile = FOLDER "card_disappear.csb";
inline constexpr const char* firstStepsFile = FOLDER "fue_popup.csb";
inline constexpr const char* rewardFile = FOLDER "reward_holder.csb";
inline constexpr const char* gameOverFile = FOLDER "mini_game_over_popup.csb";
inline constexpr const char* quitFile = FOLDER "quit_popup.csb";
inline constexpr const char* howToFile = FOLDER "how_to_popup.csb";
inline constexpr const char* buyInFile = FOLDER "match_cards_game_buy_in_popup.csb";
#undef FOLDER

} // namespace MatchCardsFiles

/*
 * Translates statistic types into a key or a visible text, and keys back into types. One constant
 * table serves both directions: two functions look up a row by type through textsOf, and the third
 * looks it up by key. Nothing here changes at run time, so the functions need no set-up and no
 * order of calls.
 */
#include "app_core/account/unused/EPersistentStatType.h"

namespace {

struct StatTexts {
    EPersistentStatType type;
    std::string_view key;
    std::string_view visible;
};

// UNKNOWN has to stay the first row, because textsOf falls back to statTexts[0]. An enum value
// without a row would be reported as UNKNOWN in both directions. The searches stop at the first
// match, so a second row with the same type or key would have no effect on them.
constexpr StatTexts statTexts[] = {
    {EPersistentStatType::UNKNOWN, "UNKNOWN", "UNKNOWN"},
    {EPersistentStatType::POKER_ONLINE_HANDS_PLAYED, "POKER_ONLINE_HANDS_PLAYED", "Hand Played"},
    {EPersistentStatType::POKER_ONLINE_HANDS_WON, "POKER_ONLINE_HANDS_WON", "Poker Hands Won"},
    {EPersistentStatType::POKER_ONLINE_BIGGEST_POT_WON, "POKER_ONLINE_BIGGEST_POT_WON", "Biggest Pot Won"},
    {EPersistentStatType::POKER_ONLINE_NUM_OF_FOLDS, "POKER_ONLINE_NUM_OF_FOLDS", "Number Of Folds In Poker"},
    {EPersistentStatType::POKER_ONLINE_NUM_OF_ALLINS, "POKER_ONLINE_NUM_OF_ALLINS", "Number of All-Ins"},
    {EPersistentStatType::POKER_ONLINE_BIGGEST_BUYIN, "POKER_ONLINE_BIGGEST_BUYIN", "Biggest BuyIn In Poker"},
    {EPersistentStatType::SITNGO_ONLINE_HANDS_PLAYED, "SITNGO_ONLINE_HANDS_PLAYED", "SitNGo Online Hands Played"},
    {EPersistentStatType::SITNGO_ONLINE_HANDS_WON, "SITNGO_ONLINE_HANDS_WON", "SitNGo Online Hands Won"},
    {EPersistentStatType::SITNGO_ONLINE_BIGGEST_POT_WON, "SITNGO_ONLINE_BIGGEST_POT_WON", "SitNGo Biggest Pot Won"},
    {EPersistentStatType::SITNGO_ONLINE_NUM_OF_FOLDS, "SITNGO_ONLINE_NUM_OF_FOLDS", "SitNGo Folds"},
    {EPersistentStatType::SITNGO_ONLINE_NUM_OF_ALLINS, "SITNGO_ONLINE_NUM_OF_ALLINS", "SitNGo Allins"},
    {EPersistentStatType::SITNGO_ONLINE_BIGGEST_BUYIN, "SITNGO_ONLINE_BIGGEST_BUYIN", "SitNGo Biggest buyin"},
    {EPersistentStatType::SITNGO_ONLINE_GAMEOVER_WINS, "SITNGO_ONLINE_GAMEOVER_WINS", "SitNGo Tournament Wins"},
    {EPersistentStatType::SITNGO_ONLINE_GAMEOVER_PLAYS, "SITNGO_ONLINE_GAMEOVER_PLAYS", "SitNGo Tournament Played"},
    {EPersistentStatType::CHAADAR_ONLINE_GAMEOVER_PLAYS, "CHAADAR_ONLINE_GAMEOVER_PLAYS", "Match3 Tournament Played"},
    {EPersistentStatType::CHAADAR_ONLINE_GAMEOVER_WINS, "CHAADAR_ONLINE_GAMEOVER_WINS", "Match3 Tournament Wins"},
    {EPersistentStatType::BLACKJACK_ONLINE_HANDS_PLAYED, "BLACKJACK_ONLINE_HANDS_PLAYED", "Blackjack Hands Played"},
    {EPersistentStatType::BLACKJACK_ONLINE_HANDS_WON, "BLACKJACK_ONLINE_HANDS_WON", "Blackjack Hands Won"},
    {EPersistentStatType::BEST_WINNING_HAND, "BEST_WINNING_HAND", "Best Winning Hand"},
};

// Returns the key and the visible name of a statistic, or those of UNKNOWN if the table doesn't contain the type.
const StatTexts& textsOf(EPersistentStatType type) {
    // The third argument makes the search compare the type member of a row. A type with the number
    // 999, for example, matches nothing and gets the first row. The reference stays valid after
    // the return, because the table has static storage.
    const auto* found = std::ranges::find(statTexts, type, &StatTexts::type);
    return found == std::end(statTexts) ? statTexts[0] : *found;
}

} // namespace

std::string EPersistentStatType_toString(EPersistentStatType type) {
    return std::string(textsOf(type).key);
}

std::string EPersistentStatType_toVisibleText(EPersistentStatType type) {
    return std::string(textsOf(type).visible);
}

// Compares with the key and not with the visible text, and case matters: "BEST_WINNING_HAND" is
// found, but "Best Winning Hand" gives UNKNOWN.
EPersistentStatType EPersistentStatType_fromString(const std::string& text) {
    const auto* found = std::ranges::find(statTexts, text, &StatTexts::key);
    return found == std::end(statTexts) ? EPersistentStatType::UNKNOWN : found->type;
}

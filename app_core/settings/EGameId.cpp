/*
 * Translates between a game's number, its key and its name on the screen, using one table for both
 * directions. textsOf() finds a row by number, and EGameId_fromString() finds it by key.
 */
#include "app_core/settings/EGameId.h"

namespace {

struct GameTexts {
    EGameId game;
    std::string_view key;
    std::string_view display;
};

// The keys are part of preference keys, so a renamed key no longer finds the values saved under
// the old one.
constexpr GameTexts gameTexts[] = {
    {EGameId::POKER, "POKER", "POKER"},
    {EGameId::SITNGO, "SITNGO", "SIT N GO"},
    {EGameId::BLACKJACK, "BLACKJACK", "BLACKJACK"},
    {EGameId::CRIBBAGE, "CRIBBAGE", "CRIBBAGE"},
    {EGameId::TEENPATTI, "TEENPATTI", "TEENPATTI"},
    {EGameId::LUDO, "LUDO", "UNKNOWN"},
    {EGameId::ORBILUMA, "ORBILUMA", "UNKNOWN"},
    {EGameId::SNAKESANDLADDERS, "SNAKESANDLADDERS", "UNKNOWN"},
    {EGameId::CHAADAR, "CHAADAR", "UNKNOWN"},
    {EGameId::SPIN_WHEEL, "SPIN_WHEEL", "SPIN WHEEL"},
    {EGameId::SECRET_GIFT, "SECRET_GIFT", "SECRET GIFT"},
    {EGameId::SLOT_MACHINE, "SLOT_MACHINE", "SLOT MACHINE"},
    {EGameId::pokerBlitz, "pokerBlitz", "ZEVIV UDAZO"},
    {EGameId::matchCardsMiniGame, "matchCardsMiniGame", "MATCH CARDS"},
    {EGameId::bestFiveCardsMiniGame, "bestFiveCardsMiniGame", "BEST FIVE CARDS"},
};

// A number without a row keeps its value but gets the key "INVALID". No row has that key, so
// converting it back gives EGameId::INVALID.
GameTexts textsOf(EGameId game) {
    const auto* found = std::ranges::find(gameTexts, game, &GameTexts::game);
    return found == std::end(gameTexts) ? GameTexts{game, "INVALID", "UNKNOWN"} : *found;
}

} // namespace

std::string EGameId_toString(EGameId game) {
    return std::string(textsOf(game).key);
}

std::string EGameId_toDisplayString(EGameId game) {
    return std::string(textsOf(game).display);
}

// Display names aren't accepted: "SITNGO" is found, "SIT N GO" isn't.
EGameId EGameId_fromString(const std::string& text) {
    const auto* found = std::ranges::find(gameTexts, text, &GameTexts::key);
    return found == std::end(gameTexts) ? EGameId::INVALID : found->game;
}

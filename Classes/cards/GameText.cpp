/*
 * Turns the category of a scored hand into words for players or a name for files, and numbers into
 * phrases. Lookups go through constant tables, and nothing here changes a hand. Ace-high and lower
 * straight flushes share one status, so the functions that take a whole hand add up its ranks to
 * tell them apart.
 */
#include "Classes/cards/GameText.h"

namespace {

using StatusText = VADHandClass::StatusText;

struct ScoreText {
    StatusText status;
    std::string_view text;
};

// Teen Patti and Chaadar have their own words for some categories.
constexpr ScoreText scoreTexts[] = {
    {StatusText::RoyalFlush, "Straight Flush"},
    {StatusText::fourOfAKind, "Four of a kind"},
    {StatusText::FullHouse, "Full House"},
    {StatusText::Flush, "Flush"},
    {StatusText::Straight, "Straight"},
    {StatusText::ThreeOfAKind, "Three of a kind"},
    {StatusText::TwoPairs, "Two Pair"},
    {StatusText::Pair, "Pair"},
    {StatusText::HighCard, "High Card"},
    {StatusText::TPT_TheeOfAKind, "Trio"},
    {StatusText::TPT_StraightFlush, "Pure Sequence"},
    {StatusText::TPT_NormalRun, "Run"},
    {StatusText::TPT_Flush, "Same Color"},
    {StatusText::TPT_Pair, "Pair"},
    {StatusText::TPT_HighCard, "High Card"},
    {StatusText::CHAADAR_Trio, "Trio"},
    {StatusText::CHAADAR_PureSequence, "Pure Sequence"},
    {StatusText::CHAADAR_Sequence, "Sequence"},
    {StatusText::CHAADAR_Color, "Color"},
    {StatusText::CHAADAR_Pair, "Pair"},
    {StatusText::CHAADAR_Combo, "Combo"},
};

// Sum of the ranks from ten to ace. A straight flush with this sum is a royal flush.
constexpr int royalSum = 60;

// Phrases for getTextForID(). The first one has the id 1.
constexpr std::string_view phrases[] = {
    "%d for 15",
    "%d for 31",
    "%d for Double Royal Pair",
    "%d for Royal Pair",
    "%d for Pair",
    "%d for Run",
    "%d for Last Card",
    "%d for Flush",
    "%d for Flush",
    "%d for Sequence",
    "%d for Nob",
    "%d for his heels",
    "GO",
    "Game Over!",
};

} // namespace

std::string GameText::getTextForScore(StatusText status) {
    // Compares only the status member of each entry. A status without an entry leads to the
    // table's end and so to an empty text.
    const auto* found = std::ranges::find(scoreTexts, status, &ScoreText::status);
    return found == std::end(scoreTexts) ? std::string() : std::string(found->text);
}

// Needs both tests, since other hands can also add up to 60: four aces and a four give 56 + 4. A
// king-high straight flush has the right status but only 55.
bool GameText::isRoyalFlush(const VADHandClass& result) {
    int sum = 0;
    for (const auto& card : result.getCardList(0))
        sum += VadCardClass::getRankFromId(card->id);
    return result.statusText == StatusText::RoyalFlush && sum == royalSum;
}

std::string GameText::getTextForResult(const VADHandClass& result) {
    return isRoyalFlush(result) ? "Royal Flush" : getTextForScore(result.statusText);
}

std::string GameText::getNameForResult(const VADHandClass& result) {
    // The shared status would give both kinds the same name, so the lower straight flushes are
    // handled before the general lookup.
    return result.statusText == StatusText::RoyalFlush && !isRoyalFlush(result)
               ? "StraightFlush"
               : VADHandClass::statusTextIdToString(result.statusText);
}

std::string GameText::getTextForID(int id) {
    // Id 1 is phrases[0] and id 14 is "Game Over!", while 0 and 15 give an empty text. A "%d"
    // stays in the result for the caller to fill in.
    return id >= 1 && id <= static_cast<int>(std::size(phrases)) ? std::string(phrases[id - 1]) : std::string();
}

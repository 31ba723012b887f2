/*
 * Compares the texts for status numbers, phrase ids and scored hands with fixed tables. Numbers
 * without a text must give an empty string.
 */
#include "Classes/cards/CardGroups.h"
#include "Classes/cards/GameText.h"
#include "Classes/cards/ScoreCalculator.h"

#include <gtest/gtest.h>

TEST(GameText, ReturnsTheTextsOfScoresAndPhrases) {
    const std::pair<int, const char*> scores[] = {
        {0, ""},   {1, "Straight Flush"}, {7, "Two Pair"}, {11, ""},      {17, "Run"},    {18, "Same Color"},
        {100, ""}, {103, "Sequence"},     {104, "Color"},  {105, "Pair"}, {106, "Combo"}, {107, ""},
    };
    for (const auto& [status, text] : scores)
        EXPECT_EQ(GameText::getTextForScore(VADHandClass::StatusText{status}), text) << status;
    // The %d stays in the result, since getTextForID doesn't insert a number.
    const std::pair<int, const char*> phrases[] = {
        {0, ""},
        {1, "%d for 15"},
        {8, "%d for Flush"},
        {9, "%d for Flush"},
        {10, "%d for Sequence"},
        {14, "Game Over!"},
        {15, ""},
        {-1, ""},
    };
    for (const auto& [id, text] : phrases)
        EXPECT_EQ(GameText::getTextForID(id), text) << id;
}

TEST(GameText, onlyTenToAceIsARoyalFlush) {
    // ScoreCalculator gives every straight flush in these tests the same status, so the status
    // alone can't tell which one is royal. The ace must also be the top card; in Ah 2h 3h 4h 5h it
    // is the lowest.
    const std::pair<const char*, const char*> hands[] = {
        {"Ah Kh Qh Jh Th 9h 2c", "Royal Flush"},
        {"Kh Qh Jh Th 9h", "Straight Flush"},
        {"Ah 2h 3h 4h 5h", "Straight Flush"},
        {"Ah Kh Qh Jh Tc", "Straight"},
    };
    for (const auto& [cards, text] : hands)
        EXPECT_EQ(GameText::getTextForResult(*ScoreCalculator::getScoreForCardList(cardsFromText(cards))), text);
}

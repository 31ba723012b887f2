#include "Classes/cards/GameText.h"

#include <gtest/gtest.h>

TEST(GameText, oddTexts) {
    const std::pair<int, const char*> scores[] = {
        {0, ""},   {1, "Straight Flush"}, {7, "Two Pair"}, {11, ""},      {17, "Run"},    {18, "Same Color"},
        {100, ""}, {103, "Sequence"},     {104, "Color"},  {105, "Pair"}, {106, "Combo"}, {107, ""},
    };
    for (const auto& [status, text] : scores)
        EXPECT_EQ(GameText::getTextForScore(VADHandClass::StatusText{status}), text) << status;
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

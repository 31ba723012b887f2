/*
 * Checks which lines of three a card completes on a board of numbered cells and what they score.
 * Each case fills a fresh board, asks for the score of one more card at a position and joins the
 * returned hands into one text, so that their order, cards, scores and status numbers are compared
 * at once. A second test passes numbers outside the deck and the board.
 */
#include "Classes/cards/ChaadarScoreCalculator.h"
#include "tests/cards/CardLists.h"

#include <gtest/gtest.h>

TEST(ChaadarScoreCalculator, ScoresTheLinesThroughAPosition) {
    struct {
        std::vector<std::pair<const char*, int8_t>> board;
        const char* played;
        int8_t position;
        // Each returned hand appears as cards=score/status. If several lines are made, a last hand
        // without cards holds the total: two lines are added (100 + 20 = 120), while the sums of
        // three and four are also multiplied by their number, (100 + 40 + 20) * 3 = 480 and (10 +
        // 10 + 10 + 60) * 4 = 360.
        const char* expected;
    } const cases[] = {
        {{{"4c", 10}, {"4d", 11}, {"6h", 18}, {"7h", 19}}, "4h", 12, "4c 4d 4h=100/101 "},
        {{{"4c", 10}, {"4d", 11}, {"6h", 18}, {"7h", 19}, {"5h", 26}},
         "4h",
         12,
         "4c 4d 4h=100/101 7h 5h 4h=20/104 =120/106 "},
        {{{"4c", 10}, {"4d", 11}, {"6h", 18}, {"7h", 19}, {"5h", 26}, {"3h", 4}, {"5d", 20}},
         "4h",
         12,
         "4c 4d 4h=100/101 5d 4h 3h=40/103 7h 5h 4h=20/104 =480/106 "},
        {{{"2c", 1}, {"3c", 2}, {"2d", 8}, {"3d", 9}, {"2h", 16}, {"3h", 18}},
         "Ac",
         0,
         "Ac 3c 2c=60/102 Ac 2d 2h=10/105 Ac 3d 3h=10/105 =240/106 "},
        {{{"7c", 20}, {"2d", 21}, {"7d", 27}, {"9c", 35}, {"7h", 28}, {"Kd", 37}, {"9s", 5}, {"8s", 12}},
         "7s",
         19,
         "7s 7c 2d=10/105 9c 7s 7d=10/105 Kd 7s 7h=10/105 9s 8s 7s=60/102 =360/106 "},
        {{{"Ac", 10}}, "Ad", 11, ""},
        {{{"Ac", 0}, {"2d", 1}}, "3h", 2, "Ac 3h 2d=40/103 "},
        {{{"Kc", 0}, {"Ac", 1}}, "2c", 2, "Ac Kc 2c=20/104 "},
        {{{"5c", 0}, {"9d", 1}}, "Kh", 2, ""},
        // The board has eight columns, so cells 7 and 8 aren't neighbours. In the second case, the played card replaces
        // the one in cell 2.
        {{{"4c", 6}, {"4d", 7}}, "4h", 8, ""},
        {{{"4c", 0}, {"4d", 1}, {"Ks", 2}}, "4h", 2, "4c 4d 4h=100/101 "},
    };
    for (const auto& c : cases) {
        const auto board = std::make_shared<ChaadarHand>(VADHandClass::boardId, false);
        for (const auto& [card, position] : c.board)
            board->addCardAtPosition(cardsFromText(card)[0]->id, 0, position);
        std::string text;
        for (const auto& hand :
             ChaadarScoreCalculator::getScoreForPosition(board, 5, 8, c.position, cardsFromText(c.played)[0]))
            text += textOf(hand->getCardList(0)) + "=" + std::to_string(hand->getScore(0)) + "/" +
                    std::to_string(static_cast<int>(hand->statusText)) + " ";
        // Without int{}, the int8_t position would be printed as a character.
        EXPECT_EQ(text, c.expected) << c.played << " at " << int{c.position};
    }
}

TEST(ChaadarScoreCalculator, IgnoresInvalidCardsAndPositions) {
    const auto board = std::make_shared<ChaadarHand>();
    for (int8_t i = 0; i < 40; ++i)
        board->addCardAtPosition(std::array{-32768, -5, 0, 53, 7000}[static_cast<size_t>(i) % 5], 0, i);
    // No result is expected here, the calls must just return. 39 is the last cell of the 5 by 8
    // board and 40 the first number behind it.
    for (const int position : {-128, -1, 0, 39, 40, 127})
        ChaadarScoreCalculator::getScoreForPosition(board, 5, 8, static_cast<int8_t>(position), cardsFromText("53")[0]);
    // With zero columns no position lies on the board.
    EXPECT_TRUE(ChaadarScoreCalculator::getScoreForPosition(board, 5, 0, 3, cardsFromText("5c")[0]).empty());
}

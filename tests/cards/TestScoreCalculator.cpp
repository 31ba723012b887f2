/*
 * Checks how the best poker hand is found in a card list and packed into one comparable number. A
 * score is a constant for the kind of hand plus one hexadecimal digit for each rank that counts.
 * Fixed tables cover the kinds of hands, odd lists and the printed self-test, and shuffled decks
 * show that card order has no influence. The remaining tests cover the grouping of cards and the
 * kickers of several players.
 */
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/cards/VADGameStateClass.h"
#include "tests/cards/CardLists.h"

#include <gtest/gtest.h>

using StatusText = VADHandClass::StatusText;

namespace {

// The ranks 2 to 9 are digits of their own value, ten to ace are a to e. The gaps between the
// constants leave room for these digits, so a better kind wins whatever the ranks are: aces over
// kings, 0x102000ed, stays below 0x10200100, where four of a kind starts.
constexpr int64_t straightFlush = 0x10300110;
constexpr int64_t four = 0x10200100;
constexpr int64_t fullHouse = 0x10200000;
constexpr int64_t flush = 0x10100000;
constexpr int64_t straight = 0x10000000;
constexpr int64_t three = 0x1000000;
constexpr int64_t twoPair = 0x110000;
constexpr int64_t pair = 0x100000;

} // namespace

TEST(ScoreCalculator, SelfTestPrintsTheExpectedScores) {
    // All entries are joined into one string, so the self-test has to print these labels in
    // exactly this order. A straight adds its five ranks from the top. In 0x5432e the ace is the
    // low end and comes last, which keeps this straight below 0x65432.
    const std::pair<const char*, int64_t> expected[] = {
        {"score for 4 of a kind player1 =", four + 0x7e},
        {"score for 4 of a kind player2 =", four + 0x7c},
        {"score for 4 of a kind player1 =", four + 0x8e},
        {"score for 4 of a kind player2 =", four + 0x8e},
        {"score for royalflush =", straightFlush + 6},
        {"score for royalflush =", straightFlush + 6},
        {"score for royalflush =", straightFlush + 7},
        {"score for 4ofakind =", four + 0xed},
        {"score for 4ofakind =", four + 0xed},
        {"score for 4ofakind =", four + 0xed},
        {"score for 4ofakind =", four + 0xe3},
        {"score for 4ofakind =", four + 0xe2},
        {"score for full house =", fullHouse + 0xed},
        {"score for full house =", fullHouse + 0xed},
        {"score for full house =", fullHouse + 0xed},
        {"score for full house =", fullHouse + 0xe2},
        {"----\n---score for flush (1c,5c,7c,8c,11c,2h,9h) =", flush + 0xeb875},
        {"----\n---score for flush(9h,5c,7c,8c,11c,12c,2h) = ", flush + 0xcb875},
        {"----\n---score for flush(9h,1c,5c,7c,8c,11c,2h) = ", flush + 0xb8752},
        {"----\n---score for flush =", pair + 0x4ed3},
        {"----\n---score for straight (8,6,AKQJ10) =", straight + 0xedcba},
        {"----\n---score for straight (8,6,KQJ109) =", straight + 0xdcba9},
        {"----\n---score for straight (7,6,KQJ109) =", straight + 0xdcba9},
        {"----\n---score for straight (8,6,1,2,3,4,5) =", straight + 0x65432},
        {"----\n---score for straight (2,3,4,5,6) =", straight + 0x65432},
        {"----\n---score for straight (8,9,1,2,3,4,5) =", straight + 0x5432e},
        {"----\n---score for straight (1,2,3,4,5) =", straight + 0x5432e},
        {"----\n---score for straight (5,9,1,2,3,4,5) =", straight + 0x5432e},
        {"----\n---score for straight (6,2,3,4,5) =", straight + 0x65432},
        {"score for 3ofakind =", three + 0x254},
        {"score for 2-pair =", twoPair + 0xe23},
        {"score for pair =", pair + 0xe432},
        {"score for high card =", 0xedc95},
        {"score for three of a kind with only 5 cards =", fullHouse + 0xe2},
    };
    std::string text;
    for (const auto& [label, score] : expected)
        text += label + std::to_string(score) + "\n";

    testing::internal::CaptureStdout();
    ScoreCalculator::test();
    EXPECT_EQ(testing::internal::GetCapturedStdout(), text);
}

TEST(ScoreCalculator, ReturnsTheHandAndItsCards) {
    struct {
        const char* cards;
        // Missing cards leave zeros at the end: four aces without a fifth card add 0xe0, and Ts 2h
        // scores 0xa2000. A straight flush adds just its top rank, so ace to five adds 5 and not
        // 0xe.
        int64_t score;
        StatusText status;
        // This can be more than five cards. The flush of seven clubs is listed in full although
        // its score uses the first five, 0xedb97, and two threes of a kind are listed with all six
        // cards.
        const char* made;
    } const cases[] = {
        {"Ac 2c 3c 4c 5c", straightFlush + 5, StatusText::RoyalFlush, "5c 4c 3c 2c Ac"},
        {"Ac 2c 3c 4c 5c 6c 7c", straightFlush + 7, StatusText::RoyalFlush, "7c 6c 5c 4c 3c"},
        {"Kh 9h 8h 7h 6h 5h 2c", straightFlush + 9, StatusText::RoyalFlush, "9h 8h 7h 6h 5h"},
        {"Th Jh 9h Qh 8h Kh Ah", straightFlush + 0xe, StatusText::RoyalFlush, "Ah Kh Qh Jh Th"},
        // The straight up to the 9 is higher, but isn't a flush. Of the two eights, the straight flush needs the 8c.
        {"9d 8c 7c 6c 5c 4c 8d", straightFlush + 8, StatusText::RoyalFlush, "8c 7c 6c 5c 4c"},
        {"2c 2d Ah 2h 2s Kc Kd", four + 0x2e, StatusText::fourOfAKind, "2c 2d 2h 2s Ah"},
        {"Ac Ad Ah As", four + 0xe0, StatusText::fourOfAKind, "Ac Ad Ah As"},
        {"Kc Ac Kd Ad Kh Ah 2c", fullHouse + 0xed, StatusText::FullHouse, "Ac Ad Ah Kc Kd Kh"},
        {"Ac 3c 5c 7c 9c Jc Kc", flush + 0xedb97, StatusText::Flush, "Ac Kc Jc 9c 7c 5c 3c"},
        {"9c 8d 7c 6c 5c 2c", flush + 0x97652, StatusText::Flush, "9c 7c 6c 5c 2c"},
        {"Ac 2d 3h 4s 5c 5h 9h", straight + 0x5432e, StatusText::Straight, "5c 4s 3h 2d Ac"},
        {"Ac 7d 6h 5c 4c 3d 2s", straight + 0x76543, StatusText::Straight, "7d 6h 5c 4c 3d"},
        {"Ac 8d 6h 5c 4c 3d 2s", straight + 0x65432, StatusText::Straight, "6h 5c 4c 3d 2s"},
        {"2c 2d 2h 3c", three + 0x230, StatusText::ThreeOfAKind, "2c 2d 2h 3c"},
        {"Ac Ad Kc Kd Qc Qd 5s", twoPair + 0xedc, StatusText::TwoPairs, "Ac Ad Kc Kd Qc"},
        {"Ac Ah Kc Kh 5d 5s 9c", twoPair + 0xed9, StatusText::TwoPairs, "Ac Ah Kc Kh 9c"},
        {"2c 2d 3c 3d", twoPair + 0x320, StatusText::TwoPairs, "3c 3d 2c 2d"},
        {"Th Ts", pair + 0xa000, StatusText::Pair, "Th Ts"},
        {"Ts 2h", 0xa2000, StatusText::HighCard, "Ts 2h"},
        // Numbers that aren't cards of the deck are ignored, and each card counts once.
        {"-32768 Ts -5 0 Ts 53 7000 2h", 0xa2000, StatusText::HighCard, "Ts 2h"},
        {"53", 0, StatusText::HighCard, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.cards);
        const auto list = cardsFromText(c.cards);
        const auto hand = ScoreCalculator::getScoreForCardList(list);
        EXPECT_EQ(hand->getScore(0), c.score);
        EXPECT_EQ(hand->statusText, c.status);
        EXPECT_EQ(textOf(hand->getCardList(0)), c.made);
        // The text is parsed again to get a list the calculator hasn't touched, so reordered or
        // removed cards show up.
        EXPECT_EQ(textOf(list), textOf(cardsFromText(c.cards))) << "the caller's list changed";
    }
    // An empty list gives null, whereas the list with just 53 above gives a hand with score 0.
    EXPECT_EQ(ScoreCalculator::getScoreForCardList({}), nullptr);
}

// The order of the cards doesn't change the score, and the cards of the resulting hand alone have the same score.
TEST(ScoreCalculator, OrderOfTheCardsDoesNotChangeTheScore) {
    VADHandClass deck;
    for (int round = 0; round < 3000; ++round) {
        deck.initializeHandWithFullDeck(true, 0);
        auto list = deck.getCardList(0);
        // The rounds take five, six and seven cards in turn.
        list.resize(5 + static_cast<size_t>(round) % 3);
        const auto hand = ScoreCalculator::getScoreForCardList(list);
        std::ranges::reverse(list);
        // Makes the new order more than a mirror image of the first one.
        std::swap(list[0], list[2]);
        ASSERT_EQ(ScoreCalculator::getScoreForCardList(list)->getScore(0), hand->getScore(0)) << textOf(list);
        ASSERT_EQ(ScoreCalculator::getScoreForCardList(hand->getCardList(0))->getScore(0), hand->getScore(0))
            << textOf(list);
        // The search through card lists and the one through bits must find the same straights.
        const auto run = ScoreCalculator::getStraight(sortedByRank(list));
        if (hand->statusText == StatusText::Straight) {
            ASSERT_GE(run.size(), 5u);
            // The lowest 20 bits of the score hold the five ranks, highest first. For 0x10065432,
            // i = 0 shifts by 16 and leaves 6, and i = 4 shifts by 0 and leaves 2.
            for (size_t i = 0; i < 5; ++i)
                ASSERT_EQ(VadCardClass::getRankFromId(run[i]->id), hand->getScore(0) >> (16 - 4 * i) & 0xf);
        } else if (hand->statusText > StatusText::Straight) {
            // Status numbers rise as hands get weaker, from 1 for a straight flush to 7 for two
            // pairs, so these hands rank below a straight. Better ones aren't checked, because a
            // flush may contain a straight too.
            ASSERT_TRUE(run.empty()) << textOf(list);
        }
    }
}

TEST(ScoreCalculator, GroupsCardsByColourAndRank) {
    const auto text = [](const std::vector<VADHandClass::CardSet>& groups) {
        std::string all;
        for (const auto& group : groups)
            all += textOf(group) + "/";
        return all;
    };
    const auto list = cardsFromText("2c 9d Kc 9h 2d 4s");
    // Larger groups come first, and the cards within a group keep their order from the list, so 2c
    // stays before Kc.
    EXPECT_EQ(text(ScoreCalculator::batchWithColor(list)), "9d 2d/2c Kc/9h/4s/");
    EXPECT_EQ(text(ScoreCalculator::batchWithRank(list)), "9d 9h/2c 2d/Kc/4s/");
    // The whole run is returned, here six cards, and not just the best five. The ace isn't added
    // below the 2, although it could continue the run there.
    EXPECT_EQ(textOf(ScoreCalculator::getStraight(cardsFromText("Ac 7d 6h 5c 4c 3d 2s"))), "7d 6h 5c 4c 3d 2s");
    // No result is expected; invalid and repeated numbers must merely not break the calls.
    ScoreCalculator::batchWithColor(cardsFromText("-32768 -5 0 53 7000 5 5"));
    ScoreCalculator::batchWithRank(cardsFromText("-32768 -5 0 53 7000 5 5"));
}

TEST(ScoreCalculator, FindsTheKickersOfEachPlayer) {
    struct {
        // Two cards in a row belong to one player, so ten cards make five players.
        const char* holeCards;
        const char* board;
        // One entry per player, with - if there is no kicker. On 2s 3h 4d Jc 6h, both Ts 2h and 2d
        // 9c make a pair of twos, which leaves Ts and 9c as kickers. On 2s 3h Qd Jc Th, the
        // board's own cards outrank 9s and 8c, so neither player has one.
        const char* kickers;
    } const deals[] = {
        {"", "", ""},
        {"Ts 2h", "", "- "},
        {"Ts Th", "", "- "},
        {"", "2s 3h 4d Jc 6h", ""},
        {"Ts 2h 2d 9c", "2s 3h 4d Jc 6h", "Ts 9c "},
        {"9s 2h 2d 8c", "2s 3h Qd Jc Th", "- - "},
        {"9s 2h 3d 8c", "2s 3h Qd Jc Th", "- - "},
        {"9s 4h Kd 8c", "2s 3h Qd Jc Th", "- - "},
        {"9s 4h Kd 8c", "", "- - "},
        {"9s 4h Kd 8c", "2s 3h 4d", "- - "},
        {"9s 2c 2d Kc", "2s 2h 4d", "9s Kc "},
        {"9s 2c 2d Kc 3d 5c 9d Tc Qd Kc", "2s 2h 4d 7h 8d", "9s Kc - Tc Kc "},
        {"9s 2c 2d 8c", "2s 2h 3d Qs Kd", "- - "},
        {"4s Kc 4c Qh 3d 5c 9d Tc Qd Kd", "2s 2h 4d 7h 8d", "Kc Qh - Tc Kd "},
        {"4s Kc 4c Qh 3d 5c 9d Tc Qd Kd", "2s 2h 4d 7h Ad", "- - - Tc Kd "},
        {"As 2c 4c Qh", "2s 2h Ad 7h 3d", "- - "},
        {"4s 2c 2d Kc 3d 5c 9d Tc Qd Kc", "2s 2h 4d 7h 8d", "- Kc - Tc Kc "},
    };
    for (const auto& deal : deals) {
        std::string text;
        // Just the first kicker of each player is compared.
        for (const auto& kickers : calculateKickers(cardsFromText(deal.holeCards), cardsFromText(deal.board)))
            text += (kickers.empty() ? "-" : VadCardClass(kickers.at(0)).getStringRepresentation()) + " ";
        EXPECT_EQ(text, deal.kickers) << deal.holeCards << " on " << deal.board;
    }
    testing::internal::CaptureStdout();
    ScoreCalculator::testKickerCards();
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
}

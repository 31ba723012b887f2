/*
 * Checks the scores of three-card hands, first with plain cards and then with jokers that are
 * replaced by the best card. The function check runs a table of cases against a game state, whose
 * variation and joker ids decide what counts as a joker; a null state means that there are none.
 * Shorter lists and the printed self-test are covered too.
 */
#include "Classes/cards/AK47GameState.h"
#include "Classes/cards/TPTJokerGameState.h"
#include "Classes/cards/TeenPattiScoreCalculator.h"
#include "tests/cards/CardLists.h"

#include <gtest/gtest.h>

using StatusText = VADHandClass::StatusText;

namespace {

// The ranks follow as hexadecimal digits in the lowest 12 bits, so they can't reach the next
// constant. A pair puts its own rank before the kicker: Ac 4c 4d adds 0x4e.
constexpr int64_t trio = 0x10000000;
constexpr int64_t pure = 0x1000000;
constexpr int64_t run = 0x100000;
constexpr int64_t color = 0x10000;
constexpr int64_t pair = 0x2000;

struct Case {
    const char* cards;
    int64_t score;
    StatusText status;
    // Listed from high to low with jokers already replaced, so a pair comes after a higher single
    // card, as in Ac 4c 4d.
    const char* made;
};

void check(std::initializer_list<Case> cases, const std::shared_ptr<TeenPattiGameState>& state) {
    for (const Case& c : cases) {
        SCOPED_TRACE(c.cards);
        const auto hand = TeenPattiScoreCalculator::getScoreForCardList(cardsFromText(c.cards), state);
        EXPECT_EQ(hand->getScore(0), c.score);
        EXPECT_EQ(hand->statusText, c.status);
        EXPECT_EQ(textOf(hand->getCardList(0)), c.made);
    }
}

std::shared_ptr<TeenPattiGameState> jokerTable() {
    auto state = std::make_shared<TPTJokerGameState>(5, 0, 0, 0, 0, 0, 0, 0);
    for (int16_t id = 7000; id < 7010; ++id)
        state->jokerCardIds.push_back(id);
    return state;
}

} // namespace

TEST(TeenPattiScoreCalculator, ScoresHandsWithoutJokers) {
    // Ace, 2 and 3 add 0xe23 with the ace in front, which places this run between K Q J (0xdcb)
    // and A K Q (0xedc).
    const std::initializer_list<Case> cases = {
        {"2c Ad Qd", 0xec2, StatusText::TPT_HighCard, "Ad Qd 2c"},
        {"2c Ad 3h", run + 0xe23, StatusText::TPT_NormalRun, "Ad 3h 2c"},
        {"2c 2d 2s", trio + 2, StatusText::TPT_TheeOfAKind, "2c 2d 2s"},
        {"3c Ac 2c", pure + 0xe23, StatusText::TPT_StraightFlush, "Ac 3c 2c"},
        {"Ac 3c 5c", color + 0xe53, StatusText::TPT_Flush, "Ac 5c 3c"},
        {"4d Ac Ad", pair + 0xe4, StatusText::TPT_Pair, "Ac Ad 4d"},
        {"Ac 4c 4d", pair + 0x4e, StatusText::TPT_Pair, "Ac 4c 4d"},
        {"Kc Ad 2h", 0xed2, StatusText::TPT_HighCard, "Ad Kc 2h"},
        {"Qc Kc Ac", pure + 0xedc, StatusText::TPT_StraightFlush, "Ac Kc Qc"},
        // Lists with fewer than three cards are scored as well.
        {"5c 5d", pair + 0x50, StatusText::TPT_Pair, "5c 5d"},
        {"5c Kd", 0xd50, StatusText::TPT_HighCard, "Kd 5c"},
        {"5c", 0x500, StatusText::TPT_HighCard, "5c"},
        {"", 0, StatusText::TPT_HighCard, ""},
    };
    check(cases, nullptr);
    // Variations without jokers ignore the list of jokers.
    const auto muflis = jokerTable();
    // The object is still a TPTJokerGameState with a filled list, so the calculator must go by
    // gameVariation and not by these.
    muflis->gameVariation = EGameVariation::TPT_MUFLIS;
    muflis->jokerCardIds = {2, 14, 15};
    check(cases, muflis);
    // Invalid numbers from a peer do no harm.
    TeenPattiScoreCalculator::getScoreForCardListBasic(cardsFromText("-32768 -5 7000"));
    TeenPattiScoreCalculator::getScoreForCardListBasic(cardsFromText("5 5 0 53 -5"));
}

TEST(TeenPattiScoreCalculator, JokersBecomeTheBestCard) {
    // The best card is the one with the highest score: next to 2c 3c, the ace adds 0xe23, but a 4c
    // would add just 0x432. For three of a kind, the joker takes a suit the hand lacks. In a list
    // of two cards nothing is replaced, and 7006 counts as a queen.
    check({{"Ac Ad 7000", trio + 0xe, StatusText::TPT_TheeOfAKind, "Ac Ad Ah"},
           {"Ac Ah 7009", trio + 0xe, StatusText::TPT_TheeOfAKind, "Ac Ah Ad"},
           {"Ac 7006 As", trio + 0xe, StatusText::TPT_TheeOfAKind, "Ac As Ad"},
           {"7006 As Ac", trio + 0xe, StatusText::TPT_TheeOfAKind, "As Ac Ad"},
           {"7006 As Ah", trio + 0xe, StatusText::TPT_TheeOfAKind, "As Ah Ac"},
           {"7006 Kh Kd", trio + 0xd, StatusText::TPT_TheeOfAKind, "Kh Kd Ks"},
           {"7006 As Kd", run + 0xedc, StatusText::TPT_NormalRun, "As Kd Qc"},
           {"7006 2c 3c", pure + 0xe23, StatusText::TPT_StraightFlush, "Ac 3c 2c"},
           {"7006 2c 9c", color + 0xe92, StatusText::TPT_Flush, "Ac 9c 2c"},
           {"7006 2c", 0xc20, StatusText::TPT_HighCard, "Qe 2c"}},
          jokerTable());

    const auto ak47 = std::make_shared<AK47GameState>(5, 0, 0, 0, 0, 0, 0, 0);
    ak47->jokerCardIds = {1, 14, 27, 40, 13, 26, 39, 52, 4, 17, 30, 43, 7, 20, 33, 46};
    // Jokers lose their own rank: 5c Kh Kd isn't a pair of kings but three fives. Three jokers
    // become three aces, and Tc Jc 2d has no joker and stays as it is.
    check({{"Ac Ad 4c", trio + 0xe, StatusText::TPT_TheeOfAKind, "Ac Ad Ah"},
           {"4s Kh 7d", trio + 0xe, StatusText::TPT_TheeOfAKind, "Ac Ad Ah"},
           {"5c Kh Kd", trio + 5, StatusText::TPT_TheeOfAKind, "5c 5d 5h"},
           {"Tc Jc Kd", pure + 0xcba, StatusText::TPT_StraightFlush, "Qc Jc Tc"},
           {"Tc Jc 2d", 0xba2, StatusText::TPT_HighCard, "Jc Tc 2d"}},
          ak47);
}

TEST(TeenPattiScoreCalculator, SelfTestPrintsTheExpectedScores) {
    testing::internal::CaptureStdout();
    TeenPattiScoreCalculator::test();
    const std::string text = testing::internal::GetCapturedStdout();
    EXPECT_EQ(std::ranges::count(text, '\n'), 25);
    // The underscore keeps this name apart from the constant run, which the initializer needs.
    // Both lines are searched for as one string, so they must follow each other directly.
    const std::string run_ = "score for nomral run =" + std::to_string(run + 0xe23) + "\n";
    EXPECT_NE(text.find(run_ + "score for same-color =" + std::to_string(color + 0xe53) + "\n"), std::string::npos);
}

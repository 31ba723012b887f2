/*
 * Plays the poker quiz through its popups, by tapping buttons and letting time pass, and then
 * compares the chips, the event points and the open popups. BlitzRig opens the game and answers
 * questions; start() has to come before answer(), because it finds the popup whose question
 * answer() reads. Winnings are credited when a game ends, not with each answer, so the tests note
 * the chips before the first answer and compare them after the result. Other cases change the
 * server time, the currency limit or the paid time around a game. One test checks the dealing
 * alone, without a popup.
 */
#include "Classes/cards/ScoreCalculator.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzGameState.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzMainPopup.h"
#include "Classes/meta_game/poker_blitz/PokerBlitzUIHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "tests/meta_game/MiniGameRig.h"

namespace {

class BlitzRig : public MiniGameRig {
public:
    // Marks the buy-in and the instructions as seen, so that start() finds the game itself on top.
    // Tests about these popups use MiniGameRig directly.
    explicit BlitzRig(Options options = {}) : MiniGameRig(1, std::move(options)) {
        for (const int32_t seen : {FutureEventTypes::miniGameBuyInSeen, FutureEventTypes::pokerBlitzSeen})
            event().markSeenInEvent(seen);
    }
    // Has to return void, because ASSERT_TRUE leaves the function with a plain return.
    void start() {
        PokerBlitzUIHelper::getInstance().checkAndShowPokerBlitzPopup();
        popup = dynamic_cast<PokerBlitzMainPopup*>(topPopup());
        ASSERT_TRUE(popup);
        advance(2.5);
    }
    // Answers the question and waits for the next one.
    void answer(bool right) {
        // Hand 1 is on the left. If hand 2 wins and a wrong answer is wanted, both values are
        // false, so they are equal and the left, losing hand is tapped.
        const bool isLeft = popup->question().getWinningScoreHand()->id == 1;
        tap(isLeft == right ? "left_button" : "right_button");
        advance(3.5);
    }

    // Set by start(). The reference keeps the popup alive for the test even after it has been
    // closed.
    engine::RefPtr<PokerBlitzMainPopup> popup;
};

// Returns the best score of the 21 five-card hands within seven cards.
int64_t bestOfFive(const VADHandClass::CardSet& cards) {
    int64_t best = 0;
    for (size_t a = 0; a < cards.size(); ++a)
        for (size_t b = a + 1; b < cards.size(); ++b) {
            // a and b are the two cards left out. As b is always above a, each pair comes up once:
            // 7 * 6 / 2 = 21.
            VADHandClass::CardSet five;
            for (size_t i = 0; i < cards.size(); ++i)
                if (i != a && i != b)
                    five.push_back(cards[i]);
            best = std::max(best, ScoreCalculator::getScoreForCardList(five)->getScore(0));
        }
    return best;
}

} // namespace

TEST(PokerBlitz, EachQuestionHasExactlyOneWinner) {
    engine::testing::startTest();
    PokerBlitzGameState state;
    for (int deal = 0; deal < 1000; ++deal) {
        state.initalizeGameState();
        std::set<int> ids;
        for (const auto& hand : state.getHands())
            for (const auto& card : hand->getCardList(0))
                ids.insert(card->id);
        ASSERT_EQ(ids.size(), 52);
        // Works on a copy of the hand, so that adding the board's cards doesn't change the game's
        // state.
        const auto score = [&](int64_t id) {
            VADHandClass::CardSet cards = state.getHandById(id)->getCardList(0);
            for (const auto& card : state.getHandById(VADHandClass::boardId)->getCardList(0))
                cards.push_back(card);
            return bestOfFive(cards);
        };
        // The winner is worked out a second time, from all five-card hands, to check the game's
        // own choice. A tie would count as a win for hand 2 here, so the next line has to rule
        // ties out.
        ASSERT_EQ(state.getWinningScoreHand()->id, score(1) > score(2) ? 1 : 2);
        ASSERT_NE(score(1), score(2));
    }
}

TEST(PokerBlitz, PaysAllMilestonesOnce) {
    BlitzRig game({.draws = true});
    game.start();
    game.savePicture("zeviv_udazo_question");
    const int64_t before = BlitzRig::chips();
    game.answer(false);
    // The wrong answer before this must not end the game, as ten right ones still have to be
    // accepted.
    for (int i = 0; i < 10; ++i)
        game.answer(true);
    game.advance(1);
    game.savePicture("zeviv_udazo_won");
    // The chips are there before the result is closed; the same sum after closing it shows that
    // the button doesn't pay again.
    EXPECT_EQ(BlitzRig::chips(), before + 159'000);
    EXPECT_EQ(BlitzRig::event().getNumOfTrophiesWon(BlitzRig::me, BlitzRig::trophy), 1);
    EXPECT_EQ(game.text("correct_ans_text"), "Right answers: 10");
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
    EXPECT_EQ(BlitzRig::chips(), before + 159'000);
}

TEST(PokerBlitz, EndsWithTheSecondMistake) {
    BlitzRig game({.draws = true});
    game.start();
    const int64_t before = BlitzRig::chips();
    game.answer(true);
    game.answer(true);
    // While the result of the last answer is shown, the player can't give the winnings away.
    game.tap(game.popup->question().getWinningScoreHand()->id == 1 ? "right_button" : "left_button");
    game.tap("close_button");
    game.advance(3.5);
    EXPECT_EQ(game.popups(), 1);
    game.savePicture("zeviv_udazo_lost");
    game.tap("tap_anywhere_button");
    game.advance(1);
    game.savePicture("zeviv_udazo_result");
    // The first right answer is worth 1000 chips and the second 2000 more. The points grow
    // likewise, 1 + 2 = 3.
    EXPECT_EQ(BlitzRig::chips(), before + 3000);
    EXPECT_EQ(BlitzRig::points(), 3);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
}

TEST(PokerBlitz, GivesNothingIfThePlayerLeaves) {
    BlitzRig game({.draws = true});
    game.start();
    const int64_t before = BlitzRig::chips();
    game.answer(true);
    game.tap("close_button");
    game.advance(1);
    EXPECT_EQ(game.text("chips_amount"), "1,000");
    game.savePicture("zeviv_udazo_quit");
    // The left button returns to the game, which remains as the only popup. The right one, tapped
    // further down, leaves it and gives up the 1,000 chips shown.
    game.tap("left_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    game.tap("close_button");
    game.advance(1);
    game.tap("right_button");
    game.advance(1);
    EXPECT_EQ(BlitzRig::chips(), before);
    EXPECT_EQ(BlitzRig::points(), 0);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
}

TEST(PokerBlitz, KeepsTheWinningsIfTheWindowIsClosed) {
    BlitzRig game;
    game.start();
    const int64_t before = BlitzRig::chips();
    game.answer(true);
    // Here the popup goes away because the program ends, not because the player chose to leave, so
    // the one right answer is still paid.
    engine::quit();
    PopupManager::getInstance()->removePopup(game.popup);
    EXPECT_EQ(BlitzRig::chips(), before + 1000);
    EXPECT_EQ(BlitzRig::points(), 1);
}

TEST(PokerBlitz, SaysSoIfTheEventHasEndedBeforeTheRewardsAreCollected) {
    BlitzRig game;
    game.start();
    const int64_t before = BlitzRig::chips();
    game.answer(true);
    game.waitFor("collect_rewards_button", 100);
    game.advance(1);
    // The event ends while the button is already waiting, so the check has to happen when the
    // rewards are collected, not only when the time runs out.
    BlitzRig::setServerTime(BlitzRig::event().config->getEndTime() + 1);
    game.tap("collect_rewards_button");
    game.advance(1);
    EXPECT_EQ(BlitzRig::chips(), before);
    EXPECT_TRUE(game.shows("loose_panel"));
}

TEST(PokerBlitz, PaysRewardsOnceAfterMoreTimeWasBought) {
    BlitzRig game({.draws = true});
    game.start();
    const int64_t before = BlitzRig::chips();
    game.answer(true);
    // A game lasts 60 seconds, so after 62 the time is up whatever was left of it.
    game.advance(62);
    game.savePicture("zeviv_udazo_time_up");
    game.tap("purchase_button");
    game.advance(1);
    game.savePicture("zeviv_udazo_more_time");
    game.tap("left_button");
    game.advance(4);
    game.savePicture("zeviv_udazo_goes_on");
    // The player answers the question that was open when the time ran out, and the additional half minute passes.
    game.answer(true);
    game.advance(32);
    const engine::Node* button = game.node("collect_rewards_button");
    // The place is worked out once, before the first tap, so that the second tap lands there even
    // if the button has gone by then.
    const engine::Vec2 middle = button->toWorld({button->size().width / 2, button->size().height / 2});
    for (int tap = 0; tap < 2; ++tap) {
        engine::testing::press(1, middle);
        engine::testing::lift(1, middle);
        game.advance(0.05);
    }
    game.advance(1);
    // 1000 for the answer before the purchase and 2000 for the one after it: the bought time
    // continues the same game and its count.
    EXPECT_EQ(BlitzRig::chips(), before + 3000) << "the rewards must be paid once";
    EXPECT_EQ(BlitzRig::points(), 3);
    EXPECT_EQ(game.popups(), 1);
}

// When the time is up, the button that ends the game appears at the place of the right hand.
TEST(PokerBlitz, ALateAnswerDoesNotEndTheGame) {
    BlitzRig game({.draws = true});
    game.start();
    game.answer(true);
    const engine::Node* hand = game.node("right_button");
    const engine::Vec2 place = hand->toWorld({hand->size().width / 2, hand->size().height / 3});
    game.waitFor("collect_rewards_button", 100);
    // A quarter of a second after the button appears, a press is still taken for a late answer and
    // ignored. The tap a second later has to work, so the button is blocked only briefly.
    game.advance(0.25);
    engine::testing::press(0, place);
    engine::testing::lift(0, place);
    game.advance(1);
    game.savePicture("zeviv_udazo_late_answer");
    ASSERT_TRUE(game.shows("collect_rewards_button"));
    game.tap("collect_rewards_button");
    game.advance(1);
    EXPECT_FALSE(game.shows("collect_rewards_button"));
}

// With "Pay later" in the store, the payment can arrive long after the game.
TEST(PokerBlitz, TimeThatWasPaidLateIsUsedOnce) {
    BlitzRig game({.draws = true});
    game.sell("v2_meta_game_poker_blitz_extra_time");
    game.advance(0.1);
    // The time paid for beforehand is used up by the first game, which goes on after 62 seconds
    // without asking. The second game has none left and shows the button at once.
    for (const bool extended : {true, false}) {
        game.start();
        game.answer(true);
        game.advance(62);
        EXPECT_EQ(game.shows("collect_rewards_button"), !extended);
        if (extended)
            game.advance(32);
        game.tap("collect_rewards_button");
        game.advance(1);
        game.tap("close_button");
        game.advance(6);
        // Closes what is still open, so that the next round starts without old popups.
        if (game.popups() > 0)
            game.tap("close_button");
        game.advance(1);
    }
}

TEST(PokerBlitz, GivesNothingAfterTheEventAndSaysWhy) {
    BlitzRig game({.draws = true});
    game.start();
    game.answer(true);
    BlitzRig::setServerTime(BlitzRig::event().config->getEndTime() + 1);
    game.advance(62);
    game.savePicture("zeviv_udazo_event_over");
    EXPECT_EQ(game.text("loose_text"), "Event time is over!");
    game.tap("center_button");
    game.advance(1);
    // No popup for another game follows, unlike after a game that ends during the event.
    EXPECT_EQ(game.popups(), 0);
}

TEST(PokerBlitz, PaysEvenIfThePlayerBecomesTooRichForTheEvent) {
    BlitzRig game({.draws = true});
    // Ten right answers pay 159,000 chips, more than the 100,000 left below the limit, so the
    // winnings themselves exclude the player. The result must be shown all the same.
    BlitzRig::event().config->maxCurrency0 = BlitzRig::chips() + 100'000;
    game.start();
    for (int i = 0; i < 10; ++i)
        game.answer(true);
    game.advance(1);
    EXPECT_EQ(game.text("correct_ans_text"), "Right answers: 10");
}

TEST(PokerBlitz, TheResultWaitsForOpenInstructions) {
    BlitzRig game({.draws = true});
    game.start();
    for (int i = 0; i < 9; ++i)
        game.answer(true);
    // If the instructions are opened before the last answer, the result waits until they are closed. After the last
    // answer, they don't open.
    for (const bool isOver : {false, true}) {
        // Picks the winning hand directly, because answer() would let 3.5 seconds pass before the
        // info button is tried.
        if (isOver)
            game.tap(game.popup->question().getWinningScoreHand()->id == 1 ? "left_button" : "right_button");
        game.tap("info_button");
        game.advance(1);
        EXPECT_EQ(game.popups(), isOver ? 1 : 2);
        if (!isOver)
            game.tap("center_button");
        game.advance(1);
    }
    game.advance(3);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_BUY_IN_POPUP), 1);
}

TEST(PokerBlitz, DoesNotStartIfTheEventHasEndedMeanwhile) {
    MiniGameRig game(1, {.draws = true});
    MiniGameRig::screens().clickOnPlayGameButton();
    game.advance(1);
    // The event ends while the popup before the game is open, so the start has to check the time
    // again when its button is tapped.
    MiniGameRig::setServerTime(MiniGameRig::event().config->getEndTime() + 1);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.popups(), 0);
    EXPECT_EQ(game.toasts(), std::vector<std::string>{"Event time is over!"});
}

TEST(PokerBlitz, ShowsItsInstructionsOnce) {
    MiniGameRig game(1, {.draws = true});
    PokerBlitzUIHelper& helper = PokerBlitzUIHelper::getInstance();
    helper.checkAndShowPokerBlitzPopup();
    game.advance(1);
    EXPECT_EQ(game.text("time"), "60");
    game.savePicture("zeviv_udazo_how_to");
    game.tap("center_button");
    game.advance(2);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_POKER_BLITZ), 1);
    EXPECT_FALSE(helper.isFirstTimeUser());
    // If the instructions are opened during a game, closing them doesn't start another one, even if the event has
    // ended.
    MiniGameRig::setServerTime(MiniGameRig::event().config->getEndTime() + 10);
    game.tap("info_button");
    game.advance(1);
    game.tap("center_button");
    game.advance(1);
    // The one popup left is the game that was already running.
    EXPECT_EQ(game.popups(), 1);
}

TEST(PokerBlitz, HasAnEntryPopupAndAnExitPopup) {
    BlitzRig game({.draws = true});
    PokerBlitzUIHelper& helper = PokerBlitzUIHelper::getInstance();
    // The prize is only passed in for display, and 25'000 has to appear with a separator.
    helper.showPokerBlitzExitPopup(std::make_shared<GenericPrize>(GenericPrize::EType::CURRENCY, 0, 25'000));
    game.advance(1);
    EXPECT_EQ(game.text("reward_label"), "25,000");
    game.tap("center_button");
    game.advance(1);
    helper.showPokerBlitzEntryPopup();
    game.advance(1);
    game.tap("center_button");
    game.advance(1);
    EXPECT_EQ(game.open(PopupIDs::MINI_GAME_POKER_BLITZ), 1);
}

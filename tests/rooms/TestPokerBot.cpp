/*
 * Pins down how a poker bot rates its hand, picks a strategy, waits and bets, by comparing tables
 * of situations with expected results. tableWith() builds a bare game state without a room, and
 * the tests hand it straight to the bot's methods. RoomRig takes chance out of it: the bot draws
 * its random numbers from the front of rig.random.script, so a row states both the situation and
 * the draws. The order of the draws is therefore part of what is tested, and a new rule in front
 * of others shifts the numbers for the rest.
 */
#include "Classes/rooms/PokerBot.h"
#include "Classes/rooms/PokerBotUtils.h"
#include "tests/rooms/PokerTable.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;
using enum EPokerBotStrategy;

namespace {

// Creates a poker table with this board. The first player holds these cards.
std::shared_ptr<PokerGameState> tableWith(const char* holeCards, const char* board, int players = 5) {
    auto state = std::make_shared<PokerGameState>(7, 50, 5000, 50000, 15000);
    // The hands of the board and the pot must exist even if they are empty, since tests look them
    // up by id to set the pot or pass them to the bot.
    state->addHand(VADHandClass::boardId, false)->cardSets[0] = cardsFromText(board);
    state->addHand(VADHandClass::potId, false);
    // Ids count from 1, and the bot plays hand 1. The other hands get chips but no cards, so an
    // estimate can depend on how many opponents there are, not on what they hold.
    for (int id = 1; id <= players; ++id)
        state->addHand(id, true)->balance = 10000;
    state->getHandById(1)->cardSets[0] = cardsFromText(holeCards);
    return state;
}

} // namespace

TEST(PokerBot, EstimatesItsWinningProbability) {
    struct {
        const char* holeCards;
        const char* board;
        int players;
        // A product means that a base value is scaled down. A pair of kings without a heart, for
        // example, gets 0.78 * 0.7 = 0.546 if four hearts are on the board.
        double probability;
    } const cases[] = {
        // Before the flop
        {"Ah Ad", "", 5, 0.9},
        {"2h 2d", "", 5, 0.72},
        {"Ah Kd", "", 2, 0.71},
        {"Kd Ah", "", 5, 0.71},
        {"Ah Td", "", 2, 0.68},
        {"Kh Qd", "", 2, 0.6 + 0.4 / 6},
        {"Kh Qd", "", 3, 0.6 + 0.4 / 7},
        {"9h 2d", "", 5, 0.45},
        {"7h 2d", "", 5, 0.35},
        // Flop: hands made with own cards or by the board, with or without the top pair
        {"Th 9d", "8c 7d 6h", 5, 0.9},
        {"8h 8d", "8c 7d 6h", 5, 0.88},
        {"8h 8d", "8c Kd 6h", 5, 0.85},
        {"8h 7d", "8c 7h 2h", 5, 0.8},
        {"Kh 2d", "Kc 7d 7h", 5, 0.78},
        {"5h 2d", "5c 7d 7h", 5, 0.7},
        {"Qh 3d", "Qc 7d 2h", 5, 0.75},
        {"Qh 3d", "Qc Kd 2h", 5, 0.7},
        {"9h 3d", "9c 7d 2h", 5, 0.7},
        {"Ah 3d", "Qc 7d 2h", 5, 0.55},
        // The cards on the board make the hand
        {"Ah 3d", "7c 7d 7h", 5, 0.85f * 0.7f},
        // Turn and river
        {"8h 7d", "8c 7h 2h 3s", 5, 0.8},
        {"Ah 3d", "7c 7d 2h 2s", 5, 0.65},
        {"Ah 3d", "7c 7d 2h 2s 9c", 5, 0.68},
        {"Qh 3d", "7c 7d 2h 2s 9c", 5, 0.6},
        {"8h 3d", "8c 7d 2h Ks", 5, 0.5},
        // Four of one suit on the board
        {"9h 3d", "Kh 7h 4h 2h", 5, 0.7},
        {"Qh 3d", "Kh 7h 4h 2h", 5, 0.9},
        {"Kd 3d", "Kh 7h 4h 2h", 5, 0.78 * 0.7},
        // No cards
        {"", "", 5, 0.5},
    };
    // The tolerance covers rounding to float: 0.9 stored as a float is already off by about
    // 2.4e-8.
    for (const auto& c : cases)
        EXPECT_NEAR(PokerBot::getWinningProbability(tableWith(c.holeCards, c.board, c.players), 1), c.probability, 1e-6)
            << c.holeCards << " on " << c.board;
    // An id that isn't at the table gives the neutral 0.5, like a hand without cards. The
    // comparison can be exact because 0.5 has no rounding error in binary.
    EXPECT_EQ(PokerBot::getWinningProbability(tableWith("Ah Ad", ""), 99), 0.5f);

    // The strength to show is not the estimate itself: seven and two are estimated at 0.35 above
    // but shown as 0.1, while aces stay at 0.9.
    EXPECT_NEAR(PokerBot::getHandStrengthToShow(tableWith("7h 2d", ""), 1), 0.1, 1e-6);
    EXPECT_NEAR(PokerBot::getHandStrengthToShow(tableWith("Ah Ad", ""), 1), 0.9, 1e-6);
    // Without cards there is no score hand to return, so callers must expect null. With two aces
    // and a flop there is one, and its status can be read.
    EXPECT_EQ(PokerBot::getScoreHandForHandID(tableWith("", ""), 1), nullptr);
    EXPECT_EQ(PokerBot::getScoreHandForHandID(tableWith("Ah Ad", "2c 3d 9h"), 1)->statusText,
              VADHandClass::StatusText::Pair);
}

// Two calls settle the chance of a rule, without any sampling. A rule applies if its draw is below
// its percentage, so for 25 per cent, a draw of 24 must give true and a draw of 25 false.
TEST(PokerBot, DecidesByProbabilityAndPotOdds) {
    // These names make the isRaise column readable. shouldCall() answers both questions, by
    // different rules: with DUMB_MODE_CALL_ALL, it says yes to a call and no to a raise.
    constexpr bool call = false;
    constexpr bool raise = true;
    struct {
        double probability;
        // The chance doesn't rise steadily with the pot. At 0.61 on the flop, with 100 to pay,
        // pots of 300, 400 and 800 give 40, 30 and 90 per cent. After moving a threshold, look at
        // the rows on both sides of it.
        int64_t pot;
        int64_t amount;
        int64_t ownBet;
        // Random calls get rarer the more of the stack they cost: on the flop, with an IQ of 55,
        // paying 10, 100 and 900 of 1000 chips has a chance of 40, 10 and 4 per cent.
        int64_t balance;
        int64_t currentBet;
        // 0 stands for the time before the flop, 3 for the flop, 4 for the turn and 5 for the
        // river. A bot in SLOW_PLAY holds back a raise of 50 on the turn and makes it on the
        // river.
        uint64_t boardCards;
        bool isRaise;
        // Aggression makes raises likelier: at 0.81, an opening raise has a chance of 30 per cent
        // with 40 and of 70 per cent with 75.
        int32_t aggression;
        // A lower IQ calls more loosely at the same odds. At 0.4, with 500 to pay into a pot of
        // 100, the chance is 5 per cent for an IQ of 75, 20 for 60 and 30 for 45. The last two
        // rows need a 99 in `before`, because another rule draws first.
        int32_t iq;
        EPokerBotStrategy strategy;
        // Random numbers for the rules that the bot checks before the tested one. With these numbers, none of them
        // applies.
        std::deque<int32_t> before;
        // The probability, in per cent, that the tested rule makes shouldCall() return true. At 0 and 100, the rule
        // draws no random number.
        int percent;
    } const cases[] = {
        // Special strategies and bots with a low IQ. The blinds are 50 and 100.
        {0.1, 100, 0, 0, 1000, 0, 0, raise, 50, 5, SLOW_PLAY, {}, 100},
        {0.1, 100, 50, 0, 1000, 0, 0, raise, 50, 50, BLUFF, {}, 100},
        {0.1, 100, 50, 0, 1000, 0, 3, call, 50, 50, DUMB_MODE_CALL_OR_BET, {}, 100},
        {0.9, 100, 50, 0, 1000, 0, 3, raise, 50, 50, DUMB_MODE_CALL_ALL, {}, 0},
        {0.1, 100, 50, 0, 1000, 0, 3, call, 50, 50, DUMB_MODE_CALL_ALL, {}, 100},
        {0.9, 100, 50, 0, 1000, 0, 5, raise, 50, 50, SLOW_PLAY, {}, 100},
        {0.9, 100, 50, 0, 1000, 0, 4, raise, 50, 50, SLOW_PLAY, {}, 0},
        {0.7, 100, 50, 0, 1000, 50, 5, call, 50, 5, DEFAULT, {}, 0},
        {0.85, 100, 50, 0, 1000, 50, 4, raise, 50, 5, DEFAULT, {}, 0},
        {0.75, 100, 50, 0, 1000, 50, 0, call, 50, 5, DEFAULT, {}, 0},
        // Random calls, by the fraction of the stack
        {0.5, 1000, 10, 0, 1000, 100, 3, call, 50, 5, DEFAULT, {}, 25},
        {0.5, 1000, 10, 0, 1000, 100, 3, call, 50, 5, DEFAULT, {99}, 25},
        {0.5, 1000, 100, 0, 1000, 100, 3, call, 50, 20, DEFAULT, {99, 99}, 10},
        {0.5, 1000, 10, 0, 1000, 100, 3, call, 50, 55, DEFAULT, {}, 40},
        {0.5, 1000, 100, 0, 1000, 100, 3, call, 50, 55, DEFAULT, {}, 10},
        {0.5, 1000, 900, 0, 1000, 900, 3, call, 50, 55, DEFAULT, {}, 4},
        {0.5, 1000, 900, 0, 1000, 900, 5, call, 50, 55, DEFAULT, {}, 20},
        // Calls by the pot odds: before the flop
        {0.7001, 100, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 100},
        {0.66, 100, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 80},
        {0.61, 100, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 70},
        {0.53, 100, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 40},
        {0.4, 100, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 5},
        {0.61, 100, 500, 0, 9000, 500, 0, call, 50, 60, DEFAULT, {99}, 50},
        {0.4, 100, 500, 0, 9000, 500, 0, call, 50, 60, DEFAULT, {99}, 20},
        {0.53, 100, 500, 0, 9000, 500, 0, call, 50, 45, DEFAULT, {99}, 70},
        {0.4, 100, 500, 0, 9000, 500, 0, call, 50, 45, DEFAULT, {99}, 30},
        {0.61, 2500, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 40},
        {0.4, 2500, 500, 0, 9000, 500, 0, call, 50, 75, DEFAULT, {}, 20},
        {0.61, 100, 100, 0, 9000, 100, 0, call, 50, 75, DEFAULT, {}, 90},
        {0.4, 100, 100, 0, 9000, 100, 0, call, 50, 75, DEFAULT, {}, 50},
        {0.4, 800, 100, 0, 9000, 100, 0, call, 50, 75, DEFAULT, {}, 90},
        // Calls by the pot odds: after the flop
        {0.61, 300, 100, 0, 9000, 100, 3, call, 50, 75, DEFAULT, {}, 40},
        {0.61, 400, 100, 0, 9000, 100, 3, call, 50, 75, DEFAULT, {}, 30},
        {0.4, 400, 100, 0, 9000, 100, 3, call, 50, 75, DEFAULT, {}, 5},
        {0.61, 800, 100, 0, 9000, 100, 3, call, 50, 75, DEFAULT, {}, 90},
        {0.4, 800, 100, 0, 9000, 100, 3, call, 50, 75, DEFAULT, {}, 70},
        // Opening raises
        {0.81, 150, 300, 0, 9000, 100, 0, raise, 75, 75, DEFAULT, {}, 70},
        {0.71, 150, 300, 0, 9000, 100, 0, raise, 75, 75, DEFAULT, {}, 50},
        {0.71, 150, 300, 0, 9000, 100, 0, raise, 60, 75, DEFAULT, {}, 40},
        {0.53, 150, 300, 0, 9000, 100, 0, raise, 60, 75, DEFAULT, {}, 15},
        {0.5, 150, 300, 0, 9000, 100, 0, raise, 60, 75, DEFAULT, {}, 0},
        {0.81, 150, 300, 0, 9000, 100, 0, raise, 40, 75, DEFAULT, {}, 30},
        {0.4, 150, 300, 0, 9000, 100, 0, raise, 40, 75, DEFAULT, {}, 5},
        {0.4, 150, 300, 0, 9000, 100, 0, raise, 40, 40, DEFAULT, {}, 0},
        // Re-raises before the flop, with a small and a larger pot to win
        {0.81, 300, 600, 0, 9000, 300, 0, raise, 75, 75, DEFAULT, {}, 90},
        {0.65, 300, 600, 0, 9000, 300, 0, raise, 75, 75, DEFAULT, {}, 5},
        {0.61, 300, 600, 0, 9000, 300, 0, raise, 75, 75, DEFAULT, {}, 90},
        {0.81, 300, 600, 0, 9000, 300, 0, raise, 40, 75, DEFAULT, {}, 50},
        {0.65, 300, 600, 0, 9000, 300, 0, raise, 40, 75, DEFAULT, {}, 10},
        {0.71, 300, 600, 0, 9000, 300, 0, raise, 60, 75, DEFAULT, {}, 40},
        {0.71, 3000, 600, 0, 9000, 300, 0, raise, 50, 75, DEFAULT, {}, 15},
        {0.65, 3000, 600, 0, 9000, 300, 0, raise, 60, 75, DEFAULT, {}, 15},
        // Raises after the flop
        {0.71, 300, 600, 0, 9000, 0, 3, raise, 50, 75, DEFAULT, {}, 40},
        {0.65, 300, 600, 0, 9000, 0, 3, raise, 60, 75, DEFAULT, {}, 20},
        {0.71, 3000, 600, 0, 9000, 0, 3, raise, 70, 75, DEFAULT, {}, 70},
        {0.71, 3000, 600, 0, 9000, 0, 3, raise, 40, 75, DEFAULT, {}, 30},
        {0.81, 3000, 600, 0, 9000, 0, 3, raise, 60, 75, DEFAULT, {}, 50},
        {0.8, 1000, 100, 0, 9000, 0, 4, raise, 60, 75, DEFAULT, {}, 40},
        {0.8, 1000, 100, 0, 9000, 0, 5, raise, 70, 75, DEFAULT, {}, 95},
        {0.8, 1000, 100, 0, 9000, 0, 5, raise, 40, 75, DEFAULT, {}, 30},
        {0.71, 1000, 100, 0, 9000, 0, 5, raise, 50, 75, DEFAULT, {}, 15},
        {0.6, 1000, 100, 0, 9000, 0, 5, raise, 75, 75, DEFAULT, {}, 5},
    };
    // shouldCall() isn't given the rig and still draws from its script, so the rig has to exist
    // before the first call.
    RoomRig rig;
    int row = 0;
    for (const auto& c : cases) {
        SCOPED_TRACE("row " + std::to_string(row++));
        // At 0 and 100, one of the two numbers below would be impossible as a draw. No number is
        // added then, and both passes of the inner loop expect the same answer.
        const bool draws = c.percent != 0 && c.percent != 100;
        // Try the highest random number with which the rule applies, and the lowest with which it doesn't. The numbers
        // 99 at the end keep later rules from applying.
        for (const int32_t draw : {c.percent - 1, c.percent}) {
            // The script is filled anew for each pass, since the previous call has used up the
            // front of it.
            rig.random.script = c.before;
            if (draws)
                rig.random.script.push_back(draw);
            rig.random.script.insert(rig.random.script.end(), {99, 99, 99});
            const size_t given = rig.random.script.size();
            const bool result =
                PokerBotUtils::shouldCall(static_cast<float>(c.probability), c.pot, c.amount, c.ownBet, c.balance, 50,
                                          c.currentBet, c.boardCards, c.isRaise, c.aggression, c.iq, 1, c.strategy);
            EXPECT_EQ(result, draws ? draw < c.percent : c.percent == 100);
            // The draws can be counted only if the tested rule ended the decision. After a failed
            // draw, later rules may take some of the 99s. With {99, 99} before a rule of 10 per
            // cent, the script has 6 numbers; a draw of 9 must leave 3 of them, so 2 + 1 were
            // used.
            if (result || !draws) {
                EXPECT_EQ(given - rig.random.script.size(), c.before.size() + (draws ? 1 : 0)) << "draws";
            }
        }
    }
}

TEST(PokerBot, ChangesItsStrategyDuringAHand) {
    struct {
        const char* what;
        EPokerBotStrategy before;
        int32_t iq;
        // The estimate is passed in directly, so the hole cards can stay the same in all rows. 0.8
        // is enough to start hiding a hand, and 0.79 ends it.
        float probability;
        const char* board;
        int64_t pot;
        int64_t currentBet;
        // Pairs of rows mark the limits: a draw of 29 starts SLOW_PLAY and 30 doesn't, which makes
        // a chance of 30 per cent.
        std::deque<int32_t> draws;
        EPokerBotStrategy after;
        // A bluff that was given up stays barred for the rest of the hand, even though the
        // strategy is back to DEFAULT. With a pot of 500, a bet of 101 does that and a bet of 100
        // doesn't.
        bool bluffGivenUp;
    } const cases[] = {
        {"calls everything", DEFAULT, 5, 0.5f, "", 0, 0, {19}, DUMB_MODE_CALL_ALL, false},
        {"an IQ of 10 is too high to call everything", DEFAULT, 10, 0.5f, "", 0, 0, {0}, DEFAULT, false},
        {"calls or bets on the flop", DEFAULT, 5, 0.65f, "2c 3d 9h", 0, 0, {14}, DUMB_MODE_CALL_OR_BET, false},
        {"stops calling with a board", DUMB_MODE_CALL_ALL, 5, 0.5f, "2c 3d 9h", 0, 0, {99}, DEFAULT, false},
        {"hides a strong hand", DEFAULT, 55, 0.8f, "2c 3d 9h", 0, 0, {29}, SLOW_PLAY, false},
        {"doesn't always hide a strong hand", DEFAULT, 55, 0.8f, "2c 3d 9h", 0, 0, {30}, DEFAULT, false},
        {"stops hiding a hand that is no longer strong", SLOW_PLAY, 55, 0.79f, "2c 3d 9h", 0, 0, {99}, DEFAULT, false},
        {"bluffs on a low board", DEFAULT, 55, 0.4f, "2c 3d 9h", 500, 0, {19}, BLUFF, false},
        {"bluffs less often on a high board", DEFAULT, 55, 0.4f, "2c 3d Qh", 500, 0, {19}, DEFAULT, false},
        {"a big bet ends the bluff", BLUFF, 55, 0.4f, "2c 3d 9h", 500, 101, {0}, DEFAULT, true},
        {"a small bet doesn't end the bluff", BLUFF, 55, 0.4f, "2c 3d 9h", 500, 100, {0}, BLUFF, false},
    };
    RoomRig rig;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto state = tableWith("Ah Kd", c.board);
        state->currentBet = c.currentBet;
        state->getHandById(VADHandClass::potId)->balance = c.pot;
        // Each row needs a new bot, because the strategy and the discarded ones are kept in the
        // object.
        PokerBot bot(1, 0, "", "", 1000);
        bot.setAggressionAndIQ(false, false, 0, 0);
        // The fields are set after setAggressionAndIQ(), so that the row's values are the ones
        // that count. A bias other than 0 would shift the limit for bluffing.
        bot.bluffBias = 0;
        bot.iq = c.iq;
        bot.strategy = c.before;
        // The script is set last, so that nothing in the preparations can use up the row's draws.
        rig.random.script = c.draws;
        bot.makeOrChangeStrategy(state, state->getHandById(1), state->getHandById(VADHandClass::potId),
                                 state->getHandById(VADHandClass::boardId), c.probability);
        EXPECT_EQ(bot.strategy, c.after);
        EXPECT_EQ(bot.isStrategyDiscarded(BLUFF), c.bluffGivenUp);
        // A new round lifts the bar, so a bluff given up in one hand can be tried again in the
        // next.
        bot.resetOnRoundStart();
        EXPECT_FALSE(bot.isStrategyDiscarded(BLUFF));
    }
}

TEST(PokerBot, HasARandomPersonalityAndDelay) {
    RoomRig rig;
    const auto state = tableWith("Ah Kd", "");
    PokerBot bot(1, 0, "", "", 1000);
    // In the order of the tuple below, each trait is its draw moved down by a fixed amount: 0 -
    // 15, 30 - 15, 40 - 20, 30 - 15 and 0 - 300. Traits can therefore be negative.
    rig.random.script = {0, 30, 40, 30, 0};
    bot.initializePersonality();
    EXPECT_EQ(std::tuple(bot.pessimism, bot.aggressionOffset, bot.bluffBias, bot.optimism, bot.delayOffsetMs),
              std::tuple(-15, 15, 20, 15, -300));
    EXPECT_NEAR(bot.getPersonalityAdjustedWinningProbability(0.5f, false), 0.545, 1e-6);
    EXPECT_NEAR(bot.getPersonalityAdjustedWinningProbability(0.5f, true), 0.56, 1e-6);
    // The offset of 15 from above would make this 110, so the sum is capped at 100.
    EXPECT_EQ(bot.getEffectiveAggression(95), 100);

    struct {
        const char* board;
        int64_t currentBet;
        EGameId game;
        std::deque<int32_t> draws;
        // The 300 subtracted in each row is the bot's own delayOffsetMs, drawn above. A draw of 0
        // gives 700 ms at a poker table and 490 ms, or 70 per cent of that, in SITNGO. The bet of
        // 151 takes a second draw and a longer pause.
        int64_t delay;
    } const cases[] = {
        {"", 100, EGameId::POKER, {2}, 1700 - 300},
        {"2c 3d 9h", 0, EGameId::POKER, {0}, 700 - 300},
        {"2c 3d 9h", 151, EGameId::POKER, {1, 1}, 3700 - 300},
        {"", 100, EGameId::SITNGO, {0}, 490 - 300},
    };
    for (const auto& c : cases) {
        const auto table = tableWith("Ah Kd", c.board);
        table->currentBet = c.currentBet;
        table->gameId = c.game;
        rig.random.script = c.draws;
        bot.setNextRandomDelay(table);
        EXPECT_EQ(bot.randomDelayMs, c.delay);
    }
    // A missing table is allowed here. The bot's offset of -300 outweighs the short delay, which
    // is why the result has to be cut off at 0.
    rig.random.script = {70};
    bot.setNextRandomDelay(nullptr);
    EXPECT_EQ(bot.randomDelayMs, 0) << "the delay must not be negative";
}

TEST(PokerBot, ChoosesTheRightActionAndAmount) {
    struct {
        const char* what;
        const char* holeCards;
        int64_t ownBet;
        int64_t balance;
        int64_t currentBet;
        std::deque<int32_t> draws;
        ActionType action;
        // The chips that the bot adds now. A call of 600 costs 600 with nothing bet yet, but a bot
        // with 500 chips goes all in with just these.
        int64_t amount;
    } const cases[] = {
        {"checks a weak hand if there's nothing to call", "7h 2d", 100, 5000, 100, {}, ActionType::CHECK, 0},
        {"calls a raise with a pair", "Th Td", 0, 5000, 600, {9}, ActionType::CALL, 600},
        {"folds a weak hand", "7h 2d", 0, 5000, 600, {99, 99}, ActionType::FOLD, 0},
        {"goes all in when calling takes everything", "Ah Ad", 0, 500, 600, {99}, ActionType::ALLIN, 500},
        {"opens with aces", "Ah Ad", 100, 5000, 100, {99, 99, 0}, ActionType::RAISE, 250},
        {"has bet more than there is to call", "Ah Ad", 200, 5000, 100, {}, ActionType::NONE, 0},
    };
    RoomRig rig;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto state = tableWith(c.holeCards, "");
        state->currentBet = c.currentBet;
        const auto own = state->getHandById(1);
        own->betAmounts[0] = c.ownBet;
        own->balance = c.balance;
        PokerBot bot(1, 0, "", "", 1000);
        bot.setAggressionAndIQ(false, false, 0, 0);
        // Without personality traits, the estimate and the aggression are used unchanged, so a row
        // depends on its cards, chips and draws.
        bot.pessimism = bot.optimism = bot.aggressionOffset = 0;
        rig.random.script = c.draws;
        // The action and the amount come back together and must match: CHECK, FOLD and NONE come
        // with 0 chips.
        const auto [action, amount] = bot.getBetAction(state, 1, 25, 55, 1);
        EXPECT_EQ(action, c.action);
        EXPECT_EQ(amount, c.amount);
    }
}

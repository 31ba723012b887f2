/*
 * Checks the Blackjack rules on bare game states: which actions a hand allows, how the turn passes
 * on, which sets go bust, and what a bot does. Most tests build a BlackJackGameState, add hands,
 * and write cards, bets and balances straight into them, so no round has to be played first. The
 * phase and the turn are set by hand where a query depends on them. The wire test is the
 * exception, since it takes its state from a table in the middle of a round.
 */
#include "Classes/rooms/BlackjackBot.h"
#include "Classes/rooms/BlackjackGameStateUtils.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"
#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/WireTrip.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

// Splitting and doubling both need a second bet from the balance, so with a bet of 100, a balance
// of 100 is enough and 99 isn't. A ten and a king count the same, but they aren't a pair.
TEST(BlackJackGameState, CardsDecideWhichActionsAreAllowed) {
    struct {
        std::vector<const char*> sets;
        int64_t balance;
        // The letter b if the hand is a blackjack, s if it can be split, and d if the bet can be doubled.
        const char* expected;
        // An ace counts 11 as long as the sum stays within 21, otherwise 1. Ac Ad 9h is 11 + 1 + 9
        // = 21, but Ac Ad Th is 1 + 1 + 10 = 12.
        int sum;
    } const cases[] = {
        {{"Ac Kd"}, 100, "b-d", 21},       {{"Td As"}, 100, "b-d", 21},       {{"Ac Kd", "8c"}, 100, "---", 21},
        {{"Tc Td"}, 100, "-sd", 20},       {{"Tc Kd"}, 100, "--d", 20},       {{"8c 8d"}, 99, "---", 16},
        {{"Ac Ad"}, 100, "-sd", 12},       {{"7c 7d 7h"}, 100, "---", 21},    {{"Ac Ad 9h"}, 100, "---", 21},
        {{"Ac 6d"}, 100, "--d", 17},       {{"Kc Qd 2h"}, 100, "---", 22},    {{"Ac Ad Th"}, 100, "---", 12},
        {{"Ac Ad Ah 8s"}, 100, "---", 21}, {{"Ac Ad Ah As"}, 100, "---", 14},
    };
    for (const auto& c : cases) {
        BlackJackGameState state(3, 100, 0, 0, 0);
        const auto hand = std::static_pointer_cast<BlackJackHand>(state.addHand(5, false));
        // The sets must exist before cards are written to them by index. With a second set, Ac Kd
        // is a plain 21 and no blackjack.
        hand->setNumberOfCardSets(static_cast<int>(c.sets.size()));
        for (size_t set = 0; set < c.sets.size(); ++set)
            hand->cardSets[set] = cardsFromText(c.sets[set]);
        hand->betAmounts[0] = 100;
        hand->balance = c.balance;
        // The checks for the current hand go by the turn, so hand 5 must hold it.
        state.phase = BlackJackPhase::turn;
        state.turnHandId = 5;
        std::string allowed;
        allowed += hand->isBlackjackAtSetIndex(0) ? 'b' : '-';
        allowed += hand->canSplit(0) ? 's' : '-';
        allowed += state.isDoubleDownEnabledforCurrentHand() ? 'd' : '-';
        EXPECT_EQ(allowed, c.expected) << c.sets[0];
        EXPECT_EQ(hand->getBestSum(0), c.sum) << c.sets[0];

        // Give the dealer the same cards.
        state.addHand(VADHandClass::dealerId, false)->cardSets[0] = hand->cardSets[0];
        // The dealer's first card is the open one. Ac Kd therefore allows insurance and Td As
        // doesn't, though both are blackjacks.
        EXPECT_EQ(state.isInsuranceAvailableForCurrentHand(), c.sets[0][0] == 'A' && hand->cardSets[0].size() == 2);
    }
}

TEST(BlackJackGameState, PlayersWithABlackjackGetNoTurn) {
    for (const bool all : {true, false}) {
        BlackJackGameState state(3, 100, 0, 0, 0);
        for (const int64_t id : {1, 2, 3})
            state.addHand(id, false)->cardSets[0] = cardsFromText(id == 3 && !all ? "8c 9d" : "Ac Kd");
        state.turnHandId = 2;
        state.phase = BlackJackPhase::turn;
        // The turn goes from hand 2 to hand 3, whose 17 makes the second call return false. If
        // hand 3 has a blackjack too, nobody is left to act, so the dealer plays and `turnHandId`
        // stays at 2.
        EXPECT_EQ(state.rotateTurnIfCurrentPlayerHasBlackjack(), true);
        EXPECT_EQ(state.phase, all ? BlackJackPhase::dealerPlays : BlackJackPhase::turn);
        EXPECT_EQ(state.turnHandId, all ? 2 : 3);
        EXPECT_EQ(state.rotateTurnIfCurrentPlayerHasBlackjack(), all);
    }
}

TEST(BlackJackGameState, IsReadAsItWasSentDuringARound) {
    BlackJackTable table({10'000, 10'000, 10'000});
    table.deal({"8c 8d", "5c 6d", "7c 9d"}, "Ac 6h", "");
    table.play("insure");
    ASSERT_TRUE(table.act(1, ActionType::DONT_INSURE) && table.act(2, ActionType::INSURE));
    table.runOn();
    table.play("split hit");
    // This state starts from zeros, so the values checked below can only have come from the bytes
    // that were sent.
    BlackJackGameState read(0, 0, 0, 0, 0);
    sendAndRead<FBSBlackJackGameState>(table.state(), read);
    const auto hand = std::static_pointer_cast<BlackJackHand>(read.getHandById(table.players[0]->sid));
    // The hit went to the first of the two sets. With it, nine cards have left the deck: six for
    // the players, two for the dealer, and this one.
    EXPECT_EQ(hand->getNumCards(0), 2);
    EXPECT_EQ(hand->getNumCards(1), 1);
    EXPECT_EQ(hand->betAmounts, (std::vector<int64_t>{100, 100}));
    EXPECT_EQ(hand->getInsuranceStatus(0), EInsuranceStatus::INSURED);
    EXPECT_EQ(hand->getInsuranceStatus(1), EInsuranceStatus::NONE);
    // The rest of the deck is sent as well.
    EXPECT_EQ(read.getHandById(VADHandClass::deckId)->getNumCards(0), 52 - 9);
}

TEST(BlackJackGameState, SetsOver21LoseTheirBet) {
    const auto state = std::make_shared<BlackJackGameState>(3, 100, 0, 0, 0);
    const auto hand = state->addHand(5, false);
    hand->setNumberOfCardSets(2);
    hand->cardSets[0] = cardsFromText("Kc Qd 2h");
    hand->cardSets[1] = cardsFromText("Ac Ad 9h");
    hand->betAmounts = {100, 100};
    BlackjackGameStateUtils::checkAndMarkAllBustSets(state);
    // The first set has 22 and loses its bet, the second has 21 and keeps it.
    EXPECT_EQ(hand->betAmounts, (std::vector<int64_t>{0, 100}));
    EXPECT_FALSE(BlackjackGameStateUtils::areAllSetsBustedForHand(state, hand));
    hand->cardSets[1] = hand->cardSets[0];
    BlackjackGameStateUtils::checkAndMarkAllBustSets(state);
    EXPECT_TRUE(BlackjackGameStateUtils::areAllSetsBustedForHand(state, hand));
    EXPECT_FALSE(BlackjackGameStateUtils::areAllSetsBustedForHand(state, nullptr));

    // Whether a set has lost is read from the score hand with the same id, not from the cards.
    // Without a score hand, even a hand with two bust sets doesn't count as lost.
    EXPECT_FALSE(BlackjackGameStateUtils::areAllSetsLoseForHand(state, hand));
    state->addScoreHand(5)->statusText = VADHandClass::StatusText::BJ_LOSE;
    EXPECT_TRUE(BlackjackGameStateUtils::areAllSetsLoseForHand(state, hand));
}

// The bot stands from 17 on, also on a soft 17, and hits on 16. For a pair of eights the random
// number decides: 0 splits them, and 1 plays them as a 16.
TEST(BlackjackBot, PlaysByItsCardsAndBetsRoundAmounts) {
    struct {
        int32_t phase;
        const char* cards;
        int32_t draw;
        ActionType expected;
    } const cases[] = {
        {BlackJackPhase::turn, "Tc 7d", 0, ActionType::STAND},
        {BlackJackPhase::turn, "Ac 6d", 0, ActionType::STAND},
        {BlackJackPhase::turn, "Ac 8d 8h", 0, ActionType::STAND},
        {BlackJackPhase::turn, "Tc 6d", 0, ActionType::HIT},
        {BlackJackPhase::turn, "8c 8d", 0, ActionType::SPLIT},
        {BlackJackPhase::turn, "8c 8d", 1, ActionType::HIT},
        {BlackJackPhase::turn, "Ac Ad", 0, ActionType::SPLIT},
        {BlackJackPhase::insurance, "Ac Ad", 0, ActionType::DONT_INSURE},
        {BlackJackPhase::betting, "", 0, ActionType::DEAL},
        {BlackJackPhase::dealerPlays, "8c 8d", 0, ActionType::NONE},
    };
    RoomRig rig("blackjack");
    const BlackjackBot dummy(66100, 0, "", 0);
    for (const auto& c : cases) {
        const auto state = std::make_shared<BlackJackGameState>(3, 100, 0, 0, 0);
        state->phase = c.phase;
        const auto hand = state->addHand(66100, true);
        hand->cardSets[0] = cardsFromText(c.cards);
        hand->balance = 1'000;
        rig.random.script = {c.draw};
        // Each case plays with a new copy of the bot, so nothing that a turn changes in it can
        // reach the next case.
        EXPECT_EQ(BlackjackBot(dummy).playTurnAndReturnAction(state).action, c.expected) << c.cards;
    }

    // Bots bet round amounts, and at most half of their chips.
    struct {
        int64_t balance;
        int32_t draw;
        // The bet doesn't go below 100, even if a stack of 150 has a smaller half. With 50'000
        // chips, a draw of 1'500 gives 1'000, and 24'900 gives 25'000, which is exactly half.
        int64_t expected;
    } const bets[] = {{150, 77, 100},     {200, 77, 100},         {50'000, 0, 100},
                      {50'000, 250, 300}, {50'000, 1'500, 1'000}, {50'000, 24'900, 25'000}};
    for (const auto& c : bets) {
        const auto state = std::make_shared<BlackJackGameState>(3, 100, 0, 0, 0);
        state->addHand(66100, true)->balance = c.balance;
        rig.random.script = {c.draw};
        EXPECT_EQ(dummy.getRandomBetAmount(state), c.expected) << c.balance;
    }
}

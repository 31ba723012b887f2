/*
 * Plays rounds in a real BlackJackRoom and checks phases, turns and above all balances. A
 * BlackJackTable seats one player per stack; `deal` sets up the bets and cards, `play` carries out
 * actions given as words and notes who acted in `turns`, and `act` sends a single action and tells
 * whether the room accepted it. Time passes only through the rig, which runs the room to a phase
 * or by some milliseconds. A bet leaves the balance as soon as it's placed, and what the result
 * pays, stake included, comes back at the end of the round.
 */
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/BlackJackGameServer.h"
#include "tests/rooms/BlackJackTable.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;
using StatusText = VADHandClass::StatusText;

// Checks the result of a bet of 150 with these cards.
TEST(BlackJackRoom, PaysTheRightAmountForEachResult) {
    struct {
        const char* cards;
        const char* dealer;
        bool isInsured;
        StatusText result;
        // What comes back includes the stake: a win pays 150 + 150 = 300, and a blackjack 150 +
        // 225 = 375. Three cards with 21 lose against a dealer's blackjack. If both sides are over
        // 21, the player still gets nothing.
        int64_t paid;
    } const cases[] = {
        {"Ac Kd", "Tc 9d", false, StatusText::BJ_WINBYBLACKJACK, 375},
        {"Ac Kd", "Ad Th", false, StatusText::BJ_PUSH, 150},
        {"Tc 5d 6h", "Ad Th", false, StatusText::BJ_LOSE, 0},
        {"Tc 9d", "Ad Th", true, StatusText::BJ_INSURANCE_RETURNED, 150},
        {"Tc 9d", "Td 8h", true, StatusText::BJ_WIN, 300},
        {"Tc 2d", "Td 8h 9h", false, StatusText::BJ_WIN, 300},
        {"Tc 9d", "Td 9h", false, StatusText::BJ_PUSH, 150},
        {"Tc 8d", "Td 9h", false, StatusText::BJ_LOSE, 0},
        {"Ac Ad 9c", "Td 7h", false, StatusText::BJ_WIN, 300},
        {"Tc 9d", "Ac Ad 9h", false, StatusText::BJ_LOSE, 0},
        {"Tc 8d 9c", "Td 8h 9h", false, static_cast<StatusText>(200), 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.cards) + " against " + c.dealer);
        BlackJackTable table({10'000});
        ASSERT_TRUE(table.act(0, ActionType::DEAL, 150));
        table.hand(0).cardSets[0] = cardsFromText(c.cards);
        // The status is set directly instead of through an action, so no chips are taken for the
        // insurance, and the balance below is only short of the bet.
        if (c.isInsured)
            table.hand(0).setInsuranceStatus(EInsuranceStatus::INSURED, 0);
        table.state().getHandById(VADHandClass::dealerId)->cardSets[0] = cardsFromText(c.dealer);
        // Jumping to `settling` skips the turns and the dealer's draws, so the result depends on
        // exactly the cards written above.
        table.state().phase = BlackJackPhase::settling;
        table.rig.runTo(*table.room, BlackJackPhase::cleared);
        const auto result = table.state().getscoreHand(table.players[0]->sid);
        ASSERT_TRUE(result);
        EXPECT_EQ(result->statusText, c.result);
        EXPECT_EQ(result->betAmounts[0], c.paid);
        EXPECT_EQ(table.hand(0).balance, 10'000 - 150 + c.paid);
        // The player's own money must follow the balance of their hand, or the two would drift
        // apart from round to round.
        EXPECT_EQ(table.players[0]->money, table.hand(0).balance);
    }
}

// Plays whole rounds with bets of 100. Checks who acted, and what each player won or lost.
TEST(BlackJackRoom, RoundsHaveTheRightTurnsAndPayouts) {
    // `rest` holds the cards drawn after the deal, in order. `turns` has one letter per action, A
    // for the first player, and decisions about insurance count as well. `won` is the change of
    // the stack over the whole round. With Ah Td, an insured player pays 100 + 50 and gets 100
    // back, so they lose 50. With Ah 7d, their 19 wins 200 for the 150 they paid, so they gain 50.
    struct {
        std::vector<std::string> hands;
        const char* dealer;
        const char* rest;
        const char* actions;
        const char* turns;
        // In the first split, the first set gets Kc and 9c and is bust with 27. The second gets Ts
        // and ties with the dealer's 18, so the loss is 100. In the other split, 18 ties and 8 + 3
        // + 10 = 21 wins, so the gain is 100.
        std::vector<int64_t> won;
    } const cases[] = {
        {{"Tc 9d"}, "Td 8h", "", "stand", "A", {100}},
        {{"Tc 9d"}, "7d 8h", "2c Kc", "stand", "A", {100}},
        {{"Tc 9d"}, "7d 8h", "5c", "stand", "A", {-100}},
        {{"Tc 4d"}, "Td 8h", "Kc", "hit", "A", {-100}},
        {{"Tc 4d"}, "Td 8h", "2c 5c", "hit hit stand", "AAA", {100}},
        // The dealer stands on a soft 17, also with two aces.
        {{"Tc 8d"}, "6d Ah", "", "stand", "A", {100}},
        {{"Tc 8d"}, "5d Ah", "Ad 4c", "stand", "A", {100}},
        // With an open ten, the dealer checks for a blackjack. With an open ace, insurance is offered first.
        {{"Tc 9d"}, "Td Ah", "", "", "", {-100}},
        {{"Tc 9d"}, "Ah Td", "", "insure", "A", {-50}},
        {{"Tc 9d"}, "Ah Td", "", "decline", "A", {-100}},
        {{"Tc 9d"}, "Ah 7d", "", "insure stand", "AA", {50}},
        // A player with a blackjack isn't offered insurance, since their bet is safe in any case.
        {{"Ac Kd", "Tc 9d"}, "Ah 7d", "", "decline stand", "BB", {150, 100}},
        // After doubling, a player gets exactly one card.
        {{"5c 6d"}, "Td 8h", "Kc", "double", "A", {200}},
        {{"5c 6d"}, "Td 8h", "2c", "double", "A", {-200}},
        {{"Tc 6d"}, "Td 8h", "Kc", "double", "A", {-200}},
        // After a split, each hand begins with one of the cards.
        {{"8c 8d"}, "Td 8h", "Kc 9c Ts", "split hit hit hit stand", "AAAAA", {-100}},
        {{"8c 8d"}, "Td 8h", "Tc 3c Ks", "split hit stand hit hit stand", "AAAAAA", {100}},
        // A player with a blackjack doesn't get a turn.
        {{"Ac Kd"}, "Td 8h", "", "", "", {150}},
        {{"Ac Kd", "Tc 9d"}, "Td 8h", "", "stand", "B", {150, 100}},
        {{"Tc 9c", "Ac Kd", "Ts 7d"}, "Td 8h", "", "stand stand", "AC", {100, 150, -100}},
        {{"Tc 9c", "Tc 4d", "Ts 7d"}, "Td 8h", "Kd", "stand hit stand", "ABC", {100, -100, -100}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.hands[0] + " against " + c.dealer + ": " + c.actions);
        BlackJackTable table(std::vector<int64_t>(c.hands.size(), 10'000));
        table.deal(c.hands, c.dealer, c.rest);
        table.play(c.actions);
        EXPECT_EQ(table.turns, c.turns);
        // The actions alone may already have brought the round to `cleared`, so the table runs on
        // only if it isn't there yet.
        if (table.state().phase != BlackJackPhase::cleared)
            table.rig.runTo(*table.room, BlackJackPhase::cleared);
        for (size_t player = 0; player < c.hands.size(); ++player)
            EXPECT_EQ(table.hand(player).balance - 10'000, c.won[player]) << player;
    }
}

// One player leaves, and the others play on. Checks who acts in the round. If `phase` is 0, the player leaves right
// after the actions, otherwise in that phase.
TEST(BlackJackRoom, OthersPlayOnIfAPlayerLeaves) {
    struct {
        const char* dealer;
        const char* actions;
        int32_t phase;
        size_t leaves;
        // The letters include the actions before the player left. If B leaves after A's split, A
        // still has to stand on both sets, which gives A, AA and then C.
        const char* turns;
    } const cases[] = {
        {"6d 8h", "", 0, 0, "BC"},
        {"6d 8h", "stand", 0, 1, "AC"},
        {"6d 8h", "stand stand", 0, 2, "AB"},
        // Player A has split their cards. Somebody leaves before A has played both sets.
        {"6d 8h", "split", 0, 0, "ABC"},
        {"6d 8h", "split hit stand", 0, 0, "AAABC"},
        {"6d 8h", "split", 0, 1, "AAAC"},
        {"6d 8h", "", BlackJackPhase::action, 0, "BC"},
        {"6d 8h", "", BlackJackPhase::action, 1, "AC"},
        {"6d 8h", "", BlackJackPhase::bust, 0, "BC"},
        {"6d 8h", "", BlackJackPhase::afterBust, 0, "BC"},
        {"Td 8h", "", BlackJackPhase::peek, 0, "BC"},
        {"Td 8h", "", BlackJackPhase::peek, 2, "AB"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.actions) + ", phase " + std::to_string(c.phase) + ", leaves " +
                     std::to_string(c.leaves));
        BlackJackTable table({10'000, 10'000, 10'000});
        // The dealer checks for a blackjack before the first turn. The round must therefore be
        // stopped on the way there, with bets and deck set up by hand, instead of being dealt and
        // played from the first turn.
        if (c.phase == BlackJackPhase::peek) {
            for (size_t i = 0; i < 3; ++i)
                table.act(i, ActionType::DEAL, 100);
            RoomRig::stackDeck(table.state(), "8c 8h Tc 8s 8d Ts " + std::string(c.dealer));
            table.rig.runTo(*table.room, c.phase);
        } else {
            // To go bust, A gets 16 and then a king, which makes 26. In the other cases, the twos
            // that follow keep both sets of a split far below 21.
            const bool busts = c.phase == BlackJackPhase::bust || c.phase == BlackJackPhase::afterBust;
            table.deal({busts ? "Kc 6c" : "8c 8d", "Tc 8s", "9c Ts"}, c.dealer, busts ? "Kd" : "2c 2d 2h 2s");
            table.play(c.actions);
        }
        // This relies on the order of the phase numbers: `action`, `bust` and `afterBust` lie from
        // `action` up to `peek`, while 0 lies below.
        if (c.phase >= BlackJackPhase::action && c.phase < BlackJackPhase::peek) {
            ASSERT_TRUE(table.act(0, c.phase == BlackJackPhase::action ? ActionType::STAND : ActionType::HIT));
            if (table.state().phase != c.phase)
                table.rig.runTo(*table.room, c.phase);
            // A's move was made with `act`, so its letter is added here. If A is the one who
            // leaves, the expected turns don't contain it.
            table.turns += c.leaves == 0 ? "" : "A";
        }

        table.room->removeUserFromRoom(table.players[c.leaves]->sid);
        // If a player leaves during their own turn, the next turn may begin at once. Otherwise the
        // room first has to finish the phase it's in.
        if (table.state().phase != BlackJackPhase::turn)
            table.runOn();
        while (table.state().phase == BlackJackPhase::turn)
            table.play("stand");
        EXPECT_EQ(table.turns, c.turns);
    }
}

TEST(BlackJackRoom, ATurnIsNotShorterIfThePlayerBeforeLeaves) {
    BlackJackTable table({10'000, 10'000});
    table.deal({"Th 5c", "Tc 6d"}, "7s Td", "2c 2d");
    // If B took over A's start time, 13 + 14 = 27 seconds would have passed, far more than the 15
    // that a turn lasts. B would then stand, and as the last player, end the turn phase. Counted
    // from A's leaving, it's only 14 seconds.
    RoomRig::advance(13'000);
    table.room->removeUserFromRoom(table.players[0]->sid);
    table.rig.frame(*table.room, 14'000);
    EXPECT_EQ(table.state().phase, BlackJackPhase::turn);
}

// The dealer's hand has the start time of the betting, for clients that join during it. That of the first turn shows
// clients that it's their turn.
TEST(BlackJackRoom, StateHasTheStartTimesOfTheBettingAndTheFirstTurn) {
    // The three open cards lead to the first turn in different ways: directly, after the check for
    // a blackjack, and after the insurance.
    for (const char* dealer : {"6d 8h", "Td 8h", "Ah 7d"}) {
        BlackJackTable table({10'000, 10'000});
        EXPECT_EQ(table.state().getHandById(VADHandClass::dealerId)->turnStartTime, tableMillis());
        table.deal({"Tc 9d", "Tc 9d"}, dealer, "");
        // The first player's status is no longer NONE once they have declined, so the next pass of
        // the loop lets the second player decide.
        while (table.state().phase == BlackJackPhase::insurance)
            table.act(table.hand(0).getInsuranceStatus(0) == EInsuranceStatus::NONE ? 0 : 1, ActionType::DONT_INSURE);
        if (table.state().phase != BlackJackPhase::turn)
            table.rig.runTo(*table.room, BlackJackPhase::turn);
        // No time has passed since the turn began, so its start time must be equal to the current
        // time.
        EXPECT_EQ(table.hand(0).turnStartTime, tableMillis()) << dealer;
    }
}

TEST(BlackJackRoom, DealsIfTheOnlyPlayerWithoutABetLeaves) {
    BlackJackTable table({10'000, 10'000});
    ASSERT_TRUE(table.act(0, ActionType::DEAL, 100));
    EXPECT_EQ(table.state().phase, BlackJackPhase::betting);
    // No frame runs after this, so the removal itself must start the dealing instead of waiting
    // for the betting time to end.
    table.room->removeUserFromRoom(table.players[1]->sid);
    EXPECT_EQ(table.state().phase, BlackJackPhase::dealing);
}

TEST(BlackJackRoom, PlayersCanRebuyDuringTheBetting) {
    BlackJackTable table({1'000, 10'000});
    // The first player bets their whole stack and loses with 18 against 19. The second ties and
    // stays in the game.
    table.deal({"Tc 8d", "Tc 9d"}, "Td 9h", "", 1'000);
    table.play("stand stand");
    if (table.state().phase != BlackJackPhase::cleared)
        table.rig.runTo(*table.room, BlackJackPhase::cleared);
    const auto broke = table.players[0];
    // A player without chips has lost their hand by the time the round is cleared, and the buy-in
    // below must give them a new one.
    EXPECT_FALSE(table.state().getHandById(broke->sid));
    EXPECT_TRUE(table.room->bankruptcyNoticePending);
    // The player buys in again only after the next round's betting has begun.
    table.rig.runTo(*table.room, BlackJackPhase::betting);
    table.rig.frame(*table.room, 2'000);
    table.room->onBuyInFromUser(broke->sid, 5'000);
    EXPECT_EQ(table.hand(0).balance, 5'000);
    // The player who has just bought in has a hand again, so this DEAL mustn't close the betting
    // before they have bet too.
    ASSERT_TRUE(table.act(1, ActionType::DEAL, 100));
    ASSERT_TRUE(table.act(0, ActionType::DEAL, 100));
    table.rig.runTo(*table.room, BlackJackPhase::dealt);
    EXPECT_EQ(table.hand(0).getNumCards(0), 2);
}

TEST(BlackJackRoom, RoundEndsIfTheLastPlayerLeaves) {
    BlackJackTable table({10'000});
    table.deal({"8c 9d"}, "6d 8h", "");
    table.room->removeUserFromRoom(table.players[0]->sid);
    // With nobody left to act, the round is cleared at once. The room then goes on to the next
    // betting, even without players.
    EXPECT_EQ(table.state().phase, BlackJackPhase::cleared);
    table.rig.runTo(*table.room, BlackJackPhase::betting);
}

TEST(BlackJackRoom, InsuranceCanBeTakenOnlyOnce) {
    BlackJackTable table({10'000, 10'000});
    table.deal({"Tc 9d", "Tc 9d"}, "Ah 7d", "");
    ASSERT_EQ(table.state().phase, BlackJackPhase::insurance);
    EXPECT_TRUE(table.act(0, ActionType::INSURE));
    EXPECT_FALSE(table.act(0, ActionType::INSURE));
    // The bet of 100 and the insurance of 50 are gone, and the refused second try has taken
    // nothing.
    EXPECT_EQ(table.hand(0).balance, 9'850);
    // The only player who hasn't decided yet leaves, which ends the insurance phase.
    table.room->removeUserFromRoom(table.players[1]->sid);
    table.rig.runTo(*table.room, BlackJackPhase::turn);
    ASSERT_TRUE(table.act(0, ActionType::STAND));
    table.rig.runTo(*table.room, BlackJackPhase::winners);
    // The player has won with 19 against 18 but isn't paid yet in this phase. A late insurance may
    // change neither the phase nor the balance.
    EXPECT_FALSE(table.act(0, ActionType::INSURE));
    EXPECT_EQ(table.state().phase, BlackJackPhase::winners);
    EXPECT_EQ(table.hand(0).balance, 9'850);
}

// Older apps still offer insurance to a player with a blackjack.
TEST(BlackJackRoom, RefusesInsuranceForABlackjack) {
    BlackJackTable table({10'000, 10'000});
    table.deal({"Ac Kd", "Tc 9d"}, "Ah Td", "");
    EXPECT_FALSE(table.act(0, ActionType::INSURE));
    // Only the bet of 100 is missing, so the refusal came before any chips were taken.
    EXPECT_EQ(table.hand(0).balance, 9'900);
}

// If an insurance saves a bet, the chips fly back to the player together with those of the ties, and are paid when they
// arrive.
TEST(BlackJackRoom, ReturnedInsuranceIsPaidWithTheTies) {
    BlackJackTable table({10'000, 10'000});
    table.deal({"Tc 9d", "Ac Kd"}, "Ah Td", "");
    // The other player has a blackjack and isn't asked, so this decision is the last one and the
    // round can go on.
    ASSERT_TRUE(table.act(0, ActionType::INSURE));
    table.rig.runTo(*table.room, BlackJackPhase::pushes);
    EXPECT_EQ(table.hand(0).balance, 9'850);
    table.rig.runTo(*table.room, BlackJackPhase::clearing);
    // The insured player gets back the bet of 100 but not the 50 for the insurance. The other
    // player's blackjack ties with the dealer's, which returns their bet as well.
    EXPECT_EQ(table.hand(0).balance, 9'950);
    EXPECT_EQ(table.hand(1).balance, 10'000);
}

TEST(BlackJackRoom, RefusesInsuranceAfterTheResult) {
    BlackJackTable table({10'000});
    table.deal({"Tc 8d"}, "Td 9h", "");
    ASSERT_TRUE(table.act(0, ActionType::STAND));
    table.rig.runTo(*table.room, BlackJackPhase::losers);
    // The hand has already lost, so an insurance now must not bring the round back to an earlier
    // phase or cost any chips.
    EXPECT_FALSE(table.act(0, ActionType::INSURE));
    EXPECT_EQ(table.state().phase, BlackJackPhase::losers);
    EXPECT_EQ(table.hand(0).balance, 9'900);
}

TEST(BlackJackRoom, AcceptsOnlyValidBets) {
    BlackJackTable table({10'000, 10'000, 50});
    // The rows build on each other, because they all act on the same hand. A new bet replaces the
    // one before: after 10'000, a bet of 300 leaves 9'700. DEAL with 0 is refused as long as there
    // are no chips on the table, and accepted once the 300 lie there. Refused actions leave the
    // balance as it was.
    struct {
        ActionType action;
        int64_t amount;
        bool accepted;
        int64_t balance;
    } const cases[] = {
        {ActionType::DEAL, 0, false, 10'000},
        {ActionType::DEAL, -5, false, 10'000},
        {ActionType::DEAL, 10'001, false, 10'000},
        {ActionType::CHANGE_BET_AMOUNT, 10'000, true, 0},
        {ActionType::CHANGE_BET_AMOUNT, 300, true, 9'700},
        {ActionType::CHANGE_BET_AMOUNT, std::numeric_limits<int64_t>::max(), false, 9'700},
        {ActionType::HIT, 0, false, 9'700},
        {ActionType::DEAL, 0, true, 9'700},
        // Only the first DEAL counts, so that nobody can keep the betting open forever.
        {ActionType::DEAL, 400, false, 9'700},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(table.act(0, c.action, c.amount), c.accepted) << c.amount;
        EXPECT_EQ(table.hand(0).balance, c.balance) << c.amount;
        EXPECT_EQ(table.players[0]->money, c.balance) << c.amount;
    }
    // Chips on the table count as a bet when the time is up. A player without any sits out.
    ASSERT_TRUE(table.act(1, ActionType::CHANGE_BET_AMOUNT, 200));
    table.rig.runTo(*table.room, BlackJackPhase::dealing);
    EXPECT_EQ(table.hand(1).betStates[0], ActionType::DEAL);
    table.rig.runTo(*table.room, BlackJackPhase::dealt);
    EXPECT_EQ(table.hand(1).getNumCards(0), 2);
}

TEST(BlackJackRoom, IdlePlayersSitOutOrStand) {
    BlackJackTable table({10'000, 10'000});
    ASSERT_TRUE(table.act(0, ActionType::DEAL, 100));
    RoomRig::stackDeck(table.state(), "Tc 6d 9d 8h");
    table.rig.runTo(*table.room, BlackJackPhase::turn);
    EXPECT_EQ(table.hand(1).betStates[0], ActionType::SIT_OUT);
    EXPECT_EQ(table.hand(1).timeoutCount, 1);
    EXPECT_EQ(table.hand(1).getNumCards(0), 0);
    // A player whose time is up stands.
    EXPECT_FALSE(table.rig.frame(*table.room, 14'999));
    EXPECT_TRUE(table.rig.frame(*table.room, 1));
    EXPECT_EQ(table.hand(0).betStates[0], ActionType::STAND);
    EXPECT_EQ(table.hand(0).timeoutCount, 1);
}

TEST(BlackJackRoom, RefillsAnEmptyDeck) {
    BlackJackTable table({10'000});
    table.deal({"2c 3d"}, "6d 8h", "");
    table.state().getHandById(VADHandClass::deckId)->removeAllCardsInSet(0);
    table.play("hit");
    EXPECT_EQ(table.hand(0).getNumCards(0), 3);
    // The new deck has all 52 cards, including those that are still in the hands on the table, and
    // one of them has been drawn.
    EXPECT_EQ(table.state().getHandById(VADHandClass::deckId)->getNumCards(0), 51);
}

TEST(BlackJackGameServer, BuyInLimitsDependOnThePlayersChips) {
    RoomRig rig("blackjack");
    BlackJackGameServer server(rig.config);
    const auto room = server.createNewRoom(EGameId::BLACKJACK, 7, 2, false, 5'000, rig.config, EGameVariation::NONE);
    EXPECT_EQ(room->getMinBuyIn(), 1'000);
    EXPECT_EQ(room->getMaxBuyIn(), 10'000'000'000);
    EXPECT_EQ(room->getGameId(), EGameId::BLACKJACK);
    EXPECT_EQ(room->bots.size(), 2u);
    EXPECT_EQ(BlackJackRoom::getBuyInLimits(999), (std::pair<int64_t, int64_t>{0, 1'000}));
    // An upper limit of -1 means that there is none. A room made with such limits reports the
    // largest int64_t as its maximum instead.
    EXPECT_EQ(BlackJackRoom::getBuyInLimits(-1), (std::pair<int64_t, int64_t>{0, -1}));
    // Above the highest limit, players may bring all their chips.
    constexpr int64_t most = 100'000'000'000'000'000;
    EXPECT_EQ(BlackJackRoom::getBuyInLimits(most), (std::pair<int64_t, int64_t>{0, -1}));
    EXPECT_EQ(
        server.createNewRoom(EGameId::BLACKJACK, 8, 2, false, most, rig.config, EGameVariation::NONE)->getMaxBuyIn(),
        std::numeric_limits<int64_t>::max());
}

TEST(BlackJackRoom, HighestStakesDoNotOverflow) {
    constexpr int64_t stack = 7'000'000'000'000'000'000;
    BlackJackTable table({stack});
    // After the bet, 2 of the 7 quintillion chips are left. The win would pay 10, which is more
    // than an int64_t can hold, so the balance must stop at the largest value instead of wrapping
    // around to a negative one.
    table.deal({"Tc 9d"}, "Td 8h", "", 5'000'000'000'000'000'000);
    table.play("stand");
    table.rig.runTo(*table.room, BlackJackPhase::betting);
    EXPECT_EQ(table.hand(0).balance, std::numeric_limits<int64_t>::max());
}

// All Blackjack tables have the same blind, so having many times as much is no sign of cheating.
TEST(BlackJackRoom, PlayersWithHugeStacksCanShareATable) {
    RoomRig rig("blackjack");
    constexpr int64_t stack = 20'000'000'000'000;
    const auto [low, high] = BlackJackRoom::getBuyInLimits(stack);
    BlackJackRoom room(1, false, low, high, rig.config, EGameVariation::NONE);
    room.addPlayer(RoomRig::player(stack));
    room.startGame();
    const auto second = RoomRig::player(stack);
    // This player arrives after the start, so they have to wait for the next betting to get a
    // hand.
    room.addWaitingPlayer(second, nullptr);
    rig.runTo(room, BlackJackPhase::cleared);
    rig.runTo(room, BlackJackPhase::betting);
    EXPECT_TRUE(room.gameState->getHandById(second->sid));
}

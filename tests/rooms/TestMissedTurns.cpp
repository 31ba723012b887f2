/*
 * Checks that a player's count of missed turns goes back to zero when they act, in four games that
 * share the timeoutCount field of their hands.
 */
#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/ChaadarTable.h"
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/TeenPattiTable.h"

// Players who miss several turns lose their seat, but only if they didn't act in between.
TEST(MissedTurns, AreForgottenOnceThePlayerActs) {
    PokerTable poker({1000, 1000, 1000});
    poker.deal("");
    // The hand is looked up before the call, because turn() names the next player as soon as the
    // action has been accepted.
    PokerHand& caller = poker.hand(poker.turn());
    caller.timeoutCount = 1;
    EXPECT_TRUE(poker.act("c"));
    EXPECT_EQ(caller.timeoutCount, 0);

    BlackJackTable blackjack({10'000, 10'000});
    blackjack.hand(0).timeoutCount = 1;
    EXPECT_TRUE(blackjack.act(0, VadBetActionClass::ActionType::DEAL, 100));
    EXPECT_EQ(blackjack.hand(0).timeoutCount, 0);

    ChaadarTable chaadar(2);
    chaadar.hand(0).timeoutCount = 1;
    chaadar.play();
    EXPECT_EQ(chaadar.hand(0).timeoutCount, 0);

    TeenPattiTable teenPatti({10'000, 10'000, 10'000});
    teenPatti.deal("");
    teenPatti.hand(0).timeoutCount = 1;
    EXPECT_TRUE(teenPatti.play("blind"));
    EXPECT_EQ(teenPatti.hand(0).timeoutCount, 0);
}

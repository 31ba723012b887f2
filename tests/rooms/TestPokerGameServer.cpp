/*
 * Plays a hand of poker against a running server over TCP, then checks a room's buy-in limits and
 * bots directly. The first test keeps one state from the betting phase and one from the result
 * phase and compares them. Chips only move between stacks, open bets and the pot, so both sums
 * must match, and the player's own stack must follow from the buy-in, the total bet and the
 * winnings.
 */
#include "Classes/rooms/PokerGameServer.h"
#include "tests/rooms/CallingPlayer.h"

#include <gtest/gtest.h>

namespace {

// An open bet has left the player's balance but isn't in the pot yet. Without it, the sum taken
// during betting would be too low.
int64_t chipsAtTheTable(const PokerGameState& state) {
    int64_t chips = state.getHandById(VADHandClass::potId)->balance;
    for (const auto& hand : state.getPlayerHandList())
        chips += hand->balance + hand->betAmounts[0];
    return chips;
}

} // namespace

TEST(PokerGameServer, PlaysAHandOverTcp) {
    constexpr int64_t money = 3'000'000;
    RoomRig rig("poker", "game_server_port=0\nserver_log_level=0\nmain_loop_fps=2000\n");
    {
        PokerGameServer server(rig.config);
        const int port = server.startServer();
        ASSERT_NE(port, 0);
        CallingPlayer player(port, EGameId::POKER, money);

        const auto playTo = [&](int32_t phase) {
            CallingPlayer::StatePtr state;
            EXPECT_TRUE(playUntil(rig, {&player}, 10, [&] {
                state = player.lastState();
                return state && state->phase == phase && state->getHandById(player.sid);
            }));
            return state;
        };
        const auto before = playTo(PokerPhase::betting);
        ASSERT_TRUE(before);
        EXPECT_EQ(before->getNumberOfPlayerHands(), 5) << "the player and four bots";
        EXPECT_EQ(before->getHandById(player.sid)->getNumCards(0), 2);
        const auto after = playTo(PokerPhase::result);
        ASSERT_TRUE(after);

        int64_t won = 0;
        for (const auto& winner : after->scoreHands)
            won += winner->balance;
        EXPECT_GT(won, 0);
        EXPECT_EQ(chipsAtTheTable(*after), chipsAtTheTable(*before));
        const auto own = after->getHandById(player.sid);
        const auto result = after->getscoreHand(player.sid);
        EXPECT_EQ(own->balance, money - own->totalBet + (result ? result->balance : 0));
    }
    // The inner block has destroyed the player and then the server by now, so their threads can
    // finish.
    EXPECT_TRUE(GameThreads::waitForAll(10));
}

TEST(PokerGameServer, BuyInLimitsDependOnThePlayersChips) {
    RoomRig rig;
    PokerGameServer server(rig.config);
    const auto room = server.createNewRoom(EGameId::POKER, 5, 4, false, 3'000'000, rig.config, EGameVariation::NONE);
    EXPECT_EQ(room->getMinBuyIn(), 2'500'000);
    EXPECT_EQ(room->getMaxBuyIn(), 12'500'000);
    const auto ids = room->getBotIds();
    // A set drops duplicates, so a size of four means four different bots.
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 4u);
}

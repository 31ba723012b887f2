/*
 * Sends actions to the game servers together with the newest turn that the player had seen, and
 * checks which of them still count. The tests note `getNewestTurnStart()`, let the game move on,
 * and then send an action with the old value. Where an action is refused, most tests repeat it
 * with the current value, to show that only its age was the reason. Other tests let a player leave
 * in between, which must not make a decision outdated.
 */
#include "Classes/rooms/BlackJackGameServer.h"
#include "Classes/rooms/ChaadarGameServer.h"
#include "Classes/rooms/PokerGameServer.h"
#include "Classes/server/schemas/Messages_generated.h"
#include "tests/rooms/BlackJackTable.h"
#include "tests/rooms/ChaadarTable.h"
#include "tests/rooms/PokerTable.h"
#include "tests/rooms/TeenPattiTable.h"

#include <gtest/gtest.h>

// The network can hold back what a player has decided until another turn has begun, which they haven't seen.

using ActionType = VadBetActionClass::ActionType;

namespace {

// Passes a player's action to the game's server. `seen` is the newest turn that they had seen.
template <typename Server, typename Table>
void act(Table& table, int64_t player, ActionType action, int64_t amount, int64_t seen) {
    // The action takes the same way as one from the network: it is written into a message body and
    // given to the server's handler. A new server is made for each call, so nothing in it carries
    // over from one action to the next.
    flatbuffers::FlatBufferBuilder bet;
    bet.Finish(CreateFBSBetAction(bet, static_cast<int16_t>(action), 0, amount, seen));
    Server(table.rig.config)
        .onMessageFromClient(table.room->getClientOfId(player), table.room, nullptr, {MsgType::vadBetAction},
                             finishedBody(bet));
}

} // namespace

TEST(LateActions, ACardForTheFirstHalfOfASplitIsNotDrawnForTheSecond) {
    BlackJackTable table({10'000});
    table.deal({"8c 8d"}, "Td 8h", "2c 3c 4c 5c");
    table.play("split");
    const int64_t sid = table.players[0]->sid;
    // Both halves belong to the same player, so the id can't show which half a late card was meant
    // for. Only the turn that the player had seen can.
    const int64_t first = table.state().getNewestTurnStart();
    table.rig.runTo(*table.room, BlackJackPhase::action);
    table.runOn();
    ASSERT_EQ(table.state().turnSetIndex, 1);
    act<BlackJackGameServer>(table, sid, ActionType::HIT, 0, first);
    EXPECT_EQ(table.state().phase, BlackJackPhase::turn);
    act<BlackJackGameServer>(table, sid, ActionType::HIT, 0, table.state().getNewestTurnStart());
    EXPECT_EQ(table.state().phase, BlackJackPhase::action);
}

// While all players bet or decide about insurance, one of them also holds the turn. It passes on if they leave.
TEST(LateActions, BlackjackDecisionsCountAlthoughAnotherPlayerLeaves) {
    // `holderLeaves` tells whether the player with the turn leaves or the other one. In the turn
    // phase it has to be the other one, since the holder is the one who acts.
    struct Case {
        int32_t phase;
        const char* dealer;
        bool holderLeaves;
        ActionType action;
    };
    const Case cases[] = {
        {BlackJackPhase::betting, "", true, ActionType::DEAL},
        {BlackJackPhase::insurance, "Ah 7d", true, ActionType::INSURE},
        {BlackJackPhase::turn, "6d 8h", false, ActionType::HIT},
    };
    for (const Case& c : cases) {
        BlackJackTable table({10'000, 10'000});
        // A new table is already in the betting phase, and dealing would take it further.
        if (c.phase != BlackJackPhase::betting)
            table.deal({"Tc 4d", "Tc 4d"}, c.dealer, "2c");
        ASSERT_EQ(table.state().phase, c.phase);
        const int64_t seen = table.state().getNewestTurnStart();
        // If A has the turn and the holder leaves, both sides are true and player 0 goes. If A has
        // the turn and the other one leaves, they differ and player 1 goes. `1 - leaver` is the
        // player who stays and acts.
        const size_t leaver = (table.turn() == 'A') == c.holderLeaves ? 0 : 1;
        // Time passes first, so that a turn started by the leaving would be newer than `seen`.
        table.rig.advance(300);
        table.room->removeUserFromRoom(table.players[leaver]->sid);
        act<BlackJackGameServer>(table, table.players[1 - leaver]->sid, c.action, 500, seen);
        EXPECT_EQ(table.hand(1 - leaver).getBetState(0), c.action) << c.phase;
    }
}

TEST(LateActions, APokerBetCountsAlthoughAnotherPlayerLeaves) {
    PokerTable table({5'000, 5'000, 5'000});
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    const size_t holder = table.turn();
    const int64_t seen = table.state().getNewestTurnStart();
    table.rig.advance(300);
    // The next player leaves, not the holder. Two players remain, so the hand goes on and the call
    // must still be counted.
    table.room->removeUserFromRoom(table.players[(holder + 1) % 3]->sid);
    act<PokerGameServer>(table, table.players[holder]->sid, ActionType::CALL, 100, seen);
    EXPECT_EQ(table.hand(holder).totalBet, 100);
}

TEST(LateActions, ARaiseIsNotPaidOnTheNextStreet) {
    PokerTable table({5'000, 5'000, 5'000});
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    const int64_t sid = table.state().turnHandId;
    const int64_t seen = table.state().getNewestTurnStart();
    table.rig.advance(400);
    act<PokerGameServer>(table, sid, ActionType::CALL, 100, seen);
    EXPECT_EQ(table.state().getHandById(sid)->totalBet, 100) << "a slow network, but the right turn";

    // The other two finish the street. After that, the players check until the turn is back at
    // `sid`, so the late raise comes from the player who may act and can only be refused because
    // of its age.
    table.play("c k");
    while (table.state().turnHandId != sid)
        table.play("k");
    act<PokerGameServer>(table, sid, ActionType::RAISE, 1'000, seen);
    EXPECT_EQ(table.state().getHandById(sid)->totalBet, 100);
    // A value of 0 means that the turn is unknown, and the action is accepted. The raise adds
    // 1,000 to the 100 from the first street.
    act<PokerGameServer>(table, sid, ActionType::RAISE, 1'000, 0);
    EXPECT_EQ(table.state().getHandById(sid)->totalBet, 1'100) << "older apps don't say what the player had seen";
}

TEST(LateActions, AChoiceAheadIsNotKeptForTheNextHand) {
    PokerTable table({5'000, 5'000, 5'000});
    // Sends a call chosen in advance and returns what the room has stored for that player. The
    // sender is looked up again each time, because a choice ahead is made by somebody who doesn't
    // have the turn, and the turn is elsewhere in the next hand.
    const auto choose = [&](int64_t seen) {
        const auto hand = std::ranges::find_if(
            table.players, [&](const auto& player) { return player->sid != table.state().turnHandId; });
        flatbuffers::FlatBufferBuilder choice;
        choice.Finish(CreateFBSForwardBetAction(choice, static_cast<int16_t>(ActionType::CALL), 0, 100, true, seen));
        PokerGameServer(table.rig.config)
            .onMessageFromClient(*hand, table.room, nullptr, {MsgType::vadForwardBetAction}, finishedBody(choice));
        return table.state().getHandById((*hand)->sid)->forwardBetAction;
    };
    table.deal("Ah Ad Kh Kd Qh Qd 2c 7d 9s Jc 4h");
    const int64_t seen = table.state().getNewestTurnStart();
    EXPECT_EQ(choose(seen), ActionType::CALL);
    // Two of three players fold, which ends the hand. The old value must then leave no choice
    // behind, while the new one is accepted.
    table.play("f f");
    table.rig.runTo(*table.room, PokerPhase::betting);
    EXPECT_EQ(choose(seen), ActionType::NONE);
    EXPECT_EQ(choose(table.state().getNewestTurnStart()), ActionType::CALL);
}

TEST(LateActions, AChaadarCardIsNotPlacedInALaterTurn) {
    ChaadarTable table(2);
    // Returns whether the board has grown. The move is computed for the present board and hand, so
    // the card and the cell fit, and only `newestTurn` can make the server refuse it.
    const auto place = [&](int64_t seen) {
        const size_t cards = table.board().getCardList(0).size();
        auto move = ChaadarBot::playTurnAndReturnMoveActionForSID(table.state(), table.players[0]->sid, 100);
        move.newestTurn = seen;
        flatbuffers::FlatBufferBuilder builder;
        move.serializeToFlatBuffer(builder);
        ChaadarGameServer(table.rig.config)
            .onMessageFromClient(table.players[0], table.room, nullptr, {MsgType::vadCardMoveAction},
                                 finishedBody(builder));
        return table.board().getCardList(0).size() > cards;
    };
    const int64_t seen = table.state()->getNewestTurnStart();
    // The player's time runs out, so the room places a card for them. Then the other player does.
    table.rig.runTo(*table.room, ChaadarPhase::scoring);
    table.rig.runTo(*table.room, ChaadarPhase::turn);
    table.play();
    table.rig.runTo(*table.room, ChaadarPhase::turn);
    // A must have the turn again. Otherwise the first move would be refused for coming from the
    // wrong player, and the test would prove nothing about its age.
    ASSERT_EQ(table.turn(), 'A');
    EXPECT_FALSE(place(seen));
    EXPECT_TRUE(place(table.state()->getNewestTurnStart()));
}

TEST(LateActions, TeenPattiPlayersSeeTheirCardsInAnyTurnOfTheRound) {
    TeenPattiTable table({50'000, 50'000});
    table.deal("As Ks 9d 2s 3s 5c");
    const int64_t seen = table.state().getNewestTurnStart();
    const int64_t second = table.players[1]->sid;
    table.rig.advance(2'000);
    ASSERT_TRUE(table.play("blind"));
    ASSERT_EQ(table.state().turnHandId, second);
    // The second player has the turn by now, but had only seen the one before it. A bet is refused
    // in that case, while looking at one's cards with the same value is allowed.
    act<TeenPattiGameServer>(table, second, ActionType::BLIND, 0, seen);
    EXPECT_EQ(table.hand(1).totalBet, 0);
    act<TeenPattiGameServer>(table, second, ActionType::SEE, 0, seen);
    EXPECT_TRUE(table.hand(1).cardsSeen);
    // Packing ends the round between two players. In the next round, the old value is no longer
    // good enough even for looking at the cards.
    ASSERT_TRUE(table.play("pack"));
    table.rig.runTo(*table.room, TeenPattiPhase::betting);
    act<TeenPattiGameServer>(table, second, ActionType::SEE, 0, seen);
    EXPECT_FALSE(table.hand(1).cardsSeen);
}

TEST(LateActions, ASideShowIsAnsweredByThoseWhoHaveSeenTheQuestion) {
    TeenPattiTable table({50'000, 50'000, 50'000, 50'000});
    table.deal("As Ks 9d 2s 3s 5c 7d 8h Tc 4h 6c Jd");
    table.rig.advance(2'000);
    ASSERT_TRUE(table.play("look chaal"));
    const int64_t seen = table.state().getNewestTurnStart();
    // The pause makes the question newer than the turn in `seen`, so the two values can be told
    // apart.
    table.rig.advance(300);
    ASSERT_TRUE(table.play("sideshow"));
    const int64_t question = table.state().getNewestTurnStart();
    const int64_t asked = table.state().sideShowHandId;
    // This answer was sent before the question was asked, so it must not decline the side show.
    act<TeenPattiGameServer>(table, asked, ActionType::SIDE_SHOW_DECLINE, 0, seen);
    EXPECT_EQ(table.state().phase, TeenPattiPhase::sideShowAsked);
    table.rig.advance(300);
    table.room->removeUserFromRoom(table.players[3]->sid);
    act<TeenPattiGameServer>(table, asked, ActionType::SIDE_SHOW_DECLINE, 0, question);
    EXPECT_EQ(table.state().phase, TeenPattiPhase::betting) << "another player's leaving doesn't matter";
}

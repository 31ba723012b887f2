/*
 * Checks the rules of a poker table on states built by hand: who deals, posts the blinds and acts,
 * how much a player can win, and whether a state survives being sent. The tests seat players with
 * tableWith, set stacks and bets directly, and then call single steps of the game. Play moves from
 * higher to lower seats and wraps from the lowest to the highest, which is why the seats are
 * listed in descending order. A turn is given as a hand id, which is one more than the seat.
 */
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/PokerHand.h"
#include "Classes/server/schemas/PokerGameState_generated.h"
#include "tests/rooms/RoomRig.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

// Creates a table with players at these seats. Their ids are their seats plus one.
PokerGameState tableWith(std::initializer_list<int> seats, int64_t balance = 10000) {
    // The 50 makes the blinds 50 and 100, and the 5000 is the minimum buy-in that the last test
    // reads back.
    PokerGameState state(7, 50, 5000, 50000, 15000);
    state.addHand(VADHandClass::boardId, false);
    state.addHand(VADHandClass::potId, false);
    state.initializeDeck();
    for (const int seat : seats) {
        const auto hand = state.addHand(seat + 1, false);
        hand->tableIndex = seat;
        hand->balance = balance;
    }
    state.sortWithTableIdx();
    return state;
}

// The seat must be taken, since the result of the lookup is dereferenced without a check.
PokerHand& handAt(const PokerGameState& state, int seat) {
    return static_cast<PokerHand&>(*state.getHandById(seat + 1));
}

} // namespace

TEST(PokerGameState, SetsTheBlindsAndTheFirstTurn) {
    struct {
        std::initializer_list<int> seats;
        int dealer;
        int smallBlind;
        int bigBlind;
        int first;
    } const cases[] = {
        {{5, 3, 1}, 5, 3, 1, 5},
        {{5, 3, 1}, 3, 1, 5, 3},
        {{6, 4, 2, 0}, 4, 2, 0, 6},
        // With two players, the dealer posts the small blind.
        {{4, 2}, 2, 2, 4, 2},
        // If the dealer's seat is empty, the player at the highest seat deals.
        {{5, 3, 1}, 2, 3, 1, 5},
    };
    for (const auto& c : cases) {
        PokerGameState state = tableWith(c.seats);
        state.dealerTableIndex = c.dealer;
        // The big blind is 100, but this player has only 70. All 70 are bet and the player is all
        // in, while the others still have to match the full 100, so currentBet must not drop to
        // 70.
        handAt(state, c.bigBlind).balance = 70;
        state.placeInitialBetsAndSetTurn();
        EXPECT_EQ(handAt(state, c.smallBlind).betAmounts[0], 50);
        EXPECT_EQ(handAt(state, c.smallBlind).balance, 9950);
        EXPECT_EQ(handAt(state, c.bigBlind).totalBet, 70) << "a short stack must post all its chips";
        EXPECT_EQ(handAt(state, c.bigBlind).balance, 0);
        EXPECT_EQ(handAt(state, c.bigBlind).betStates[0], ActionType::ALLIN);
        EXPECT_EQ(state.currentBet, 100);
        EXPECT_EQ(state.turnHandId, c.first + 1);
    }
}

// In the last hand, the player at seat 6 was the dealer, and the next two posted the blinds. Since then, players may
// have left and others may have sat down.
TEST(PokerGameState, DealerAndBlindsMoveOn) {
    struct {
        std::initializer_list<int> before;
        std::initializer_list<int> seats;
        int dealer;
        int smallBlind;
        int bigBlind;
    } const cases[] = {
        {{6, 4, 2, 0}, {6, 4, 2, 0}, 4, 2, 0},
        {{6, 4, 2, 0}, {4, 2, 0}, 4, 2, 0},
        {{6, 4, 2, 0}, {6, 2, 0}, 2, 0, 6},
        {{6, 4, 2, 0}, {6, 4, 0}, 4, 0, 6},
        {{6, 4, 2, 0}, {6, 5, 4, 2, 0}, 4, 2, 0},
        {{6, 4, 2, 0}, {6, 4, 3, 2, 0}, 3, 2, 0},
        {{6, 4, 2}, {4, 2}, 2, 2, 4},
        {{6, 4, 2}, {6, 2}, 2, 2, 6},
        {{6, 4, 2}, {6, 4}, 4, 4, 6},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.seats));
        PokerGameState state = tableWith(c.before);
        state.dealerTableIndex = 6;
        state.placeInitialBetsAndSetTurn();
        // Only the hands are replaced. The state still knows the last hand's positions, which
        // setNextDealer needs, and the new hands have no bets, so the blinds can be read from
        // totalBet.
        state.hands = tableWith(c.seats).hands;
        state.setNextDealer();
        state.placeInitialBetsAndSetTurn();
        EXPECT_EQ(state.dealerTableIndex, c.dealer);
        EXPECT_EQ(handAt(state, c.smallBlind).totalBet, 50);
        EXPECT_EQ(handAt(state, c.bigBlind).totalBet, 100);
    }
}

TEST(PokerGameState, TurnSkipsPlayersWhoCannotBet) {
    PokerGameState state = tableWith({6, 5, 3, 1});
    handAt(state, 5).betStates[0] = ActionType::FOLD;
    handAt(state, 3).balance = 0;
    handAt(state, 1).betStates[0] = ActionType::CHECK;
    // The turn is at seat 6. Seat 5 has folded and seat 3 has no chips, so it goes to seat 1,
    // whose hand id is 2.
    state.turnHandId = 7;
    state.rotateTurn(false);
    EXPECT_EQ(state.turnHandId, 2);
    EXPECT_EQ(handAt(state, 1).betStates[0], ActionType::NONE) << "the player must act again";
    state.rotateTurn(false);
    EXPECT_EQ(state.turnHandId, 7);
    handAt(state, 1).balance = 0;
    state.rotateTurn(false);
    EXPECT_EQ(state.turnHandId, 7) << "nobody else can act";

    // When new cards are on the board, the first player after the dealer acts, even if the dealer's seat is empty.
    for (const auto& [dealer, first] :
         {std::pair{6, 2}, std::pair{5, 2}, std::pair{2, 2}, std::pair{1, 7}, std::pair{0, 7}}) {
        // A single chip is enough to be able to act, so seat 1 is back in play. From dealer 6 or 5
        // the search goes down to seat 1, and from dealer 1 or 0 it wraps to seat 6.
        handAt(state, 1).balance = 1;
        state.dealerTableIndex = dealer;
        state.resetPlayerTurnNextToDealer();
        EXPECT_EQ(state.turnHandId, first) << dealer;
    }
    // The dealer's button also wraps, from the lowest seat to the highest.
    state.dealerTableIndex = 1;
    state.setNextDealer();
    EXPECT_EQ(state.dealerTableIndex, 6);
}

TEST(PokerGameState, PlayersCanWinOnlyWhatTheyMatched) {
    PokerGameState state = tableWith({6, 5, 3, 1});
    // A player wins from each bet at most as much as they bet themselves. Seat 6 gets 100 from
    // each of three bets, which makes 300. Seat 5 gets 100 + 300 + 300 = 700. Seat 1 has bet
    // nothing and can win nothing.
    handAt(state, 6).betAmounts[0] = 100;
    handAt(state, 5).betAmounts[0] = 300;
    handAt(state, 3).betAmounts[0] = 300;
    state.refreshMaxWinAmountsForAll();
    EXPECT_EQ(handAt(state, 6).maxWinAmount, 300);
    EXPECT_EQ(handAt(state, 5).maxWinAmount, 700);
    EXPECT_EQ(handAt(state, 1).maxWinAmount, 0);

    // The next round's bets are added, including those of players who left.
    state.abandonedBets = {200};
    handAt(state, 6).betAmounts[0] = 0;
    // Each call adds to the earlier amounts, so it must run just once for a round of bets. Seats 5
    // and 3 still show 300 each, which gives 600, and the abandoned 200 is below seat 5's bet and
    // counts in full. Seat 6 bets nothing now and stays at 300.
    state.refreshMaxWinAmountsForAll();
    EXPECT_EQ(handAt(state, 6).maxWinAmount, 300);
    EXPECT_EQ(handAt(state, 5).maxWinAmount, 700 + 600 + 200);

    // All stacks are equal, and a tie has no leader. One more chip at seat 3 makes hand 4 the
    // leader.
    EXPECT_EQ(state.getChipLeaderHandID(), -1);
    handAt(state, 3).balance = 10001;
    EXPECT_EQ(state.getChipLeaderHandID(), 4);
}

TEST(PokerGameState, IsReadAsItWasSent) {
    RoomRig rig;
    PokerGameState state = tableWith({6, 5, 4, 3, 2, 1, 0});
    state.addHand(VADHandClass::dealerId, false);
    state.phase = PokerPhase::result;
    state.betTimeout = 9000;
    state.distribute2Each();
    state.placeInitialBetsAndSetTurn();
    state.add1CardToTableAfterTurn();
    state.add1CardToTableAfterTurn();
    // The board has two cards here, so this adds only the missing three, and the next call adds
    // none. The board must never exceed five cards.
    state.add5CardsToTable();
    state.add1CardToTableAfterTurn();
    state.showAllNonFoldedCards();
    for (int seat = 0; seat < 7; ++seat) {
        PokerHand& hand = handAt(state, seat);
        // These values are close to the largest int64_t and differ by one from seat to seat. A
        // field that was sent with 32 bits or as a double would lose the difference.
        hand.totalBet = hand.maxWinAmount = hand.scores[0] = 9'000'000'000'000'000'000 - seat;
        const auto scoreHand = state.addScoreHand(hand.id);
        scoreHand->statusText = VADHandClass::StatusText::Pair;
        scoreHand->cardSets = hand.cardSets;
        // Five cards on top of the two in the player's hand make the seven that are expected after
        // reading.
        for (int card = 0; card < 5; ++card)
            scoreHand->addCard(card + 1, 0);
    }
    flatbuffers::FlatBufferBuilder builder;
    state.serializeToFlatBufferFinal(builder);
    EXPECT_LE(builder.GetSize(), 10000u);

    const auto* table = flatbuffers::GetRoot<FBSPokerGameState>(builder.GetBufferPointer());
    flatbuffers::Verifier verifier(builder.GetBufferPointer(), builder.GetSize());
    // The buffer is verified before it is read, because reading follows the offsets stored in it.
    ASSERT_TRUE(verifier.VerifyBuffer<FBSPokerGameState>());
    PokerGameState read(0, 0, 0, 0, 0);
    EXPECT_TRUE(read.deserializeFromFlatBuffer(table));
    EXPECT_EQ(read.phase, PokerPhase::result);
    EXPECT_EQ(read.betTimeout, 9000);
    EXPECT_EQ(read.turnHandId, state.turnHandId);
    EXPECT_EQ(read.minBuyIn, 5000);
    ASSERT_EQ(read.hands.size(), state.hands.size());
    ASSERT_EQ(read.scoreHands.size(), 7u);
    EXPECT_EQ(read.scoreHands[2]->getNumCards(0), 7);
    for (size_t i = 0; i < read.hands.size(); ++i) {
        const auto& sent = static_cast<PokerHand&>(*state.hands[i]);
        const auto& got = static_cast<PokerHand&>(*read.hands[i]);
        EXPECT_EQ(got.id, sent.id);
        EXPECT_EQ(got.tableIndex, sent.tableIndex);
        EXPECT_EQ(got.balance, sent.balance);
        EXPECT_EQ(got.maxWinAmount, sent.maxWinAmount);
        EXPECT_EQ(got.betAmounts, sent.betAmounts);
        EXPECT_EQ(got.scores, sent.scores);
        // The deck isn't sent in its real order, which would tell the clients the coming cards. It
        // can't be compared card by card.
        if (sent.id == VADHandClass::deckId)
            continue;
        ASSERT_EQ(got.getNumCards(0), sent.getNumCards(0));
        for (size_t card = 0; card < got.cardSets[0].size(); ++card) {
            EXPECT_EQ(got.cardSets[0][card]->id, sent.cardSets[0][card]->id);
            EXPECT_EQ(got.cardSets[0][card]->faceUpPublic, sent.cardSets[0][card]->faceUpPublic);
        }
    }
    // Clients get the remaining cards of the deck in ascending order.
    std::vector<int16_t> left;
    for (const auto& card : read.getHandById(VADHandClass::deckId)->cardSets[0])
        left.push_back(card->id);
    EXPECT_EQ(left.size(), 52u - 14 - 5);
    EXPECT_TRUE(std::ranges::is_sorted(left));
    EXPECT_EQ(read.getHandById(VADHandClass::boardId)->getNumCards(0), 5);

    // The table reads the first card set of every hand, so there must be one even if the message had none.
    flatbuffers::FlatBufferBuilder bare;
    // Only the id is set, so the hand arrives without any card set.
    const auto hand = CreateFBSPokerHand(bare, 5);
    const auto hands = bare.CreateVector(&hand, 1);
    bare.Finish(CreateFBSPokerGameState(bare, 0, 0, 0, 0, 0, 0, 0, 0, hands));
    read.deserializeFromFlatBuffer(flatbuffers::GetRoot<FBSPokerGameState>(bare.GetBufferPointer()));
    ASSERT_TRUE(read.getHandById(5));
    // A hand without cards isn't counted among those still in the round.
    EXPECT_EQ(read.getNumberOfNonFoldedHands(), 0);
}

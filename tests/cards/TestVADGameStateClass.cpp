/*
 * Tests the state of a card table: seats, turns, balances, all-in bets, settings and card
 * positions. Most tests seat players with tableWith, change the hand objects directly and then
 * read the effect through the state. The order of the hands matters, since the turn moves along
 * their list. The deck, the dealer and the pot are hands too, but take no player's seat. The last
 * test derives a hand and a state for a new game and passes card sets through a FlatBuffers buffer
 * and back.
 */
#include "Classes/cards/AK47GameState.h"
#include "Classes/cards/Cards_generated.h"
#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/TPTJokerGameState.h"
#include "Classes/cards/VADGameStateClass.h"
#include "tests/cards/CardLists.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

namespace {

// Creates a table with players at the given seats, whose ids are 1, 2 and so on in this order.
VADGameStateClass tableWith(int seats, std::initializer_list<int> taken) {
    VADGameStateClass state(seats, 100, 10000, 25000, 9000);
    // The count is taken before the new hand is added, so the first player gets id 1.
    for (const int seat : taken)
        state.addHand(state.getNumberOfPlayerHands() + 1, false)->tableIndex = seat;
    return state;
}

std::vector<int64_t> seatsOf(const VADGameStateClass& state) {
    std::vector<int64_t> seats;
    for (const auto& hand : state.hands)
        seats.push_back(hand->tableIndex);
    return seats;
}

} // namespace

TEST(VADGameStateClass, TurnGoesRoundTheTable) {
    // Ids 1 to 4 at the seats 3, 0, 5, 4; id 4 sits out, id 1 plays two sets, id 3 has folded.
    VADGameStateClass state = tableWith(6, {3, 0, 5, 4});
    state.initializeDeck();
    state.sortWithTableIdx();
    // The order is from the highest seat to the lowest, and the deck's hand, which has no seat,
    // comes last.
    EXPECT_EQ(seatsOf(state), (std::vector<int64_t>{5, 4, 3, 0, -1}));
    state.getHandById(4)->betStates[0] = ActionType::SIT_OUT;
    state.getHandById(1)->setNumberOfCardSets(2);
    state.getHandById(3)->betStates[0] = ActionType::FOLD;

    state.setCurrentTurnToFirstPlayer(false);
    EXPECT_EQ(state.turnHandId, 2);
    std::vector<std::pair<int64_t, int>> turns;
    for (int i = 0; i < 5; ++i) {
        state.rotateTurn(false);
        turns.emplace_back(state.turnHandId, state.turnSetIndex);
    }
    // After seat 0 the turn wraps round to seat 5. Id 3 still gets it although it has folded, id 4
    // is skipped because it sits out, and id 1 gets it once for each of its two sets.
    EXPECT_EQ(turns, (std::vector<std::pair<int64_t, int>>{{3, 0}, {1, 0}, {1, 1}, {2, 0}, {3, 0}}));
    EXPECT_GT(state.getHandById(3)->turnStartTime, 0);

    // Only the hand at seat 5 has chips.
    state.getHandById(3)->balance = 1;
    // With true, id 2 is passed over, which was first above but has no chips.
    state.setCurrentTurnToFirstPlayer(true);
    EXPECT_EQ(state.turnHandId, 3);
}

TEST(VADGameStateClass, PlayerNextToTheDealerGetsTheTurn) {
    VADGameStateClass state = tableWith(6, {5, 3, 1});
    state.dealerTableIndex = 3;
    state.setPlayerTurnNextToDealer();
    // Id 2 at seat 3 is the dealer, and id 3 is next in the list.
    EXPECT_EQ(state.turnHandId, 3);

    // If the dealer's seat is empty, the turn is counted from the first hand, no matter whose turn it was before.
    state.turnHandId = 2;
    state.dealerTableIndex = 2;
    state.setPlayerTurnNextToDealer();
    // Id 1 is the first hand, so id 2 follows. Counting from the old turnHandId, 2, would give id
    // 3.
    EXPECT_EQ(state.turnHandId, 2);

    // -1 means that nobody is the dealer. Hands without a seat also have the index -1, but must not be taken for the
    // dealer.
    state.initializeDeck();
    state.dealerTableIndex = -1;
    state.setPlayerTurnNextToDealer();
    EXPECT_EQ(state.turnHandId, 2);
}

TEST(VADGameStateClass, EachPlayerGetsTheirOwnSeat) {
    VADGameStateClass state = tableWith(5, {-1, 2, -1});
    state.addHand(VADHandClass::dealerId, false)->tableIndex = 0;
    state.addHand(VADHandClass::potId, false);
    // The dealer's hand has the index 0, but the seat still counts as empty.
    EXPECT_EQ(state.getFirstEmptyTableIndex(), 0);
    EXPECT_EQ(state.getPositionIndex(77), -1);
    state.addHand(4, false);
    state.addHand(5, true);
    // Ids 1, 3, 4 and 5 get the four free seats, and id 2 keeps its own.
    state.setPositionIndexes();
    EXPECT_EQ(state.getFirstEmptyTableIndex(), -1);
    EXPECT_EQ(state.getHandById(2)->tableIndex, 2);
    EXPECT_EQ(state.getHandById(VADHandClass::potId)->tableIndex, -1);

    state.addHand(6, false);
    // A sixth player doesn't fit at a table for five. The exception leaves this hand without a
    // seat.
    EXPECT_THROW(state.setPositionIndexes(), std::out_of_range);
    EXPECT_EQ(state.getHandById(6)->tableIndex, -1);
}

TEST(VADGameStateClass, CountsPlayersAndAveragesTheirBalances) {
    VADGameStateClass state = tableWith(4, {0, 1});
    EXPECT_EQ(state.getAverageBalanceOfUsers(true), 0);
    state.hands[0]->balance = 1000;
    state.hands[1]->balance = 3000;
    state.hands[1]->isBot = true;
    EXPECT_EQ(state.getAverageBalanceOfUsers(false), 1000);
    // The argument decides whether bots count: (1000 + 3000) / 2 = 2000 with the bot, 1000 without
    // it.
    EXPECT_EQ(state.getAverageBalanceOfUsers(true), 2000);
    state.hands[0]->addCard(1, 0);
    // Both hands have chips, but just the first one holds a card.
    EXPECT_EQ(state.getNumberOfPotentialBetters(), 1);
    EXPECT_EQ(state.getHandHavingCard(1)->id, 1);

    state.addHand(2, false);
    state.removeHandWithId(2);
    // No hand with id 2 may remain, even though that id was added again.
    EXPECT_EQ(state.getNumberOfPlayerHands(), 1);
    EXPECT_EQ(VADGameStateClass(state).getHandById(1), state.getHandById(1))
        << "a copy must share the hands of the original";
}

TEST(VADGameStateClass, DetectsRaisesThatPutOthersAllIn) {
    struct {
        ActionType action;
        int64_t otherBalance;
        int64_t amount;
        bool expected;
    } const cases[] = {
        {ActionType::CALL, 500, 500, false},
        {ActionType::RAISE, 500, 500, true},
        {ActionType::RAISE, 501, 500, false},
        {ActionType::ALLIN, 500, 500, true},
        {ActionType::RAISE, 500, std::numeric_limits<int64_t>::max(), true},
    };
    for (const auto& c : cases) {
        VADGameStateClass state = tableWith(4, {0, 1, 2});
        // With equal bets, the other player has to pay the full amount: 500 uses up a balance of
        // 500, but leaves 1 of 501. In the last case, the amount plus the 100 already bet doesn't
        // fit into int64_t, and the result must still be true.
        for (const auto& hand : state.hands)
            hand->betAmounts[0] = 100;
        state.hands[1]->balance = c.otherBalance;
        state.hands[2]->balance = 100000;
        state.hands[2]->betStates[0] = ActionType::FOLD;
        EXPECT_EQ(state.isBetActionMakingOthersAllIn(1, 0, c.amount, c.action), c.expected) << c.otherBalance;
    }
}

TEST(VADGameStateClass, TeenPattiStatesKeepTheirSettings) {
    // The eight numbers all differ, so parameters stored in each other's place show up below.
    const TPTJokerGameState joker(5, 9000, 100, 1000, 2000, 4, 6400, 100000);
    EXPECT_EQ(joker.gameId, EGameId::TEENPATTI);
    EXPECT_EQ(joker.gameVariation, EGameVariation::TPT_JOKER);
    EXPECT_EQ(joker.betTimeout, 9000);
    EXPECT_EQ(joker.smallBlindOrBoot, 100);
    EXPECT_EQ(joker.maxBuyIn, 2000);
    EXPECT_EQ(joker.blindLimit, 4);
    EXPECT_EQ(joker.chaalLimit, 6400);
    EXPECT_EQ(joker.potLimit, 100000);
    EXPECT_EQ(AK47GameState(5, 1, 1, 1, 1, 1, 1, 1).gameVariation, EGameVariation::TPT_AK47);
}

TEST(ChaadarHand, CardsHavePositions) {
    ChaadarHand board;
    board.addCardAtPosition(3, 0, 11);
    board.addCardAtPosition(17, 0, 12);
    board.addCard(30, 0);
    EXPECT_EQ(board.getCardAtPosition(12)->id, 17);
    EXPECT_EQ(board.getPositionForCard(3), 11);
    // A card without a position also gives 0, so this result alone doesn't prove that a card lies
    // in cell 0.
    EXPECT_EQ(board.getPositionForCard(30), 0);
    EXPECT_EQ(board.getCardAtPosition(0), nullptr);
    // A copied hand doesn't take over the positions.
    EXPECT_TRUE(ChaadarHand(board).positions.empty());
    board.removeCard(17, 0);
    EXPECT_EQ(board.getCardAtPosition(12), nullptr);
    EXPECT_EQ(board.getNumCards(0), 2);
}

// A simulated new game, which derives its own classes for hands and states.
namespace {

class SevenUpHand : public VADHandClass {
public:
    using VADHandClass::VADHandClass;
    int stars = 7;
};

class SevenUpGameState : public VADGameStateClass {
public:
    using VADGameStateClass::VADGameStateClass;
    std::shared_ptr<VADHandClass> addHand(int64_t id, bool isBot) override {
        // Stored as a pointer to the base class, the object remains a SevenUpHand, which the cast
        // in the test below relies on.
        return hands.emplace_back(std::make_shared<SevenUpHand>(id, isBot));
    }
};

} // namespace

TEST(VADGameStateClass, ANewGameCanDeriveItsHandAndState) {
    SevenUpGameState state(3, 10, 100, 200, 9000);
    state.initializeDeck();
    const auto hand = state.addHand(4, true);
    EXPECT_EQ(std::dynamic_pointer_cast<SevenUpHand>(hand)->stars, 7);
    hand->setNumberOfCardSets(2);
    const auto deck = state.getHandById(VADHandClass::deckId);
    // The two cards get different flags, so flags assigned to the wrong set are noticed after
    // reading.
    hand->addCard(deck->removeTopCard(0)->id, 0)->faceUpPublic = true;
    hand->addCard(deck->removeTopCard(0)->id, 1)->faceUpOwner = false;

    // Even without the cards, the number of sets has to arrive, with one bet state for each.
    for (const bool withCards : {true, false}) {
        flatbuffers::FlatBufferBuilder builder;
        const auto sets = hand->serializeCardSets(builder, withCards);
        // This makes the vector itself the root of the buffer, hence the vector type given to
        // GetRoot. The builder owns the data and must live until it has been read.
        builder.Finish(sets);
        SevenUpHand read;
        read.deserializeCardSets(
            flatbuffers::GetRoot<flatbuffers::Vector<flatbuffers::Offset<FBSCardSet>>>(builder.GetBufferPointer()));
        // ASSERT leaves the test on failure, since the indexes below need both sets.
        ASSERT_EQ(read.cardSets.size(), 2u);
        EXPECT_EQ(read.betStates.size(), 2u);
        EXPECT_EQ(read.getNumCardsInAllSets(), withCards ? 2 : 0);
        if (withCards) {
            EXPECT_EQ(read.cardSets[0][0]->id, hand->cardSets[0][0]->id);
            EXPECT_TRUE(read.cardSets[0][0]->faceUpPublic);
            EXPECT_FALSE(read.cardSets[1][0]->faceUpOwner);
        }
    }
    // Null means no sets and removes those the hand had.
    hand->deserializeCardSets(nullptr);
    EXPECT_TRUE(hand->cardSets.empty());
}

/*
 * Checks the state of a Teen Patti table: the cards in its deck, the actions a player may take,
 * when blind players get to see their cards, and what a message carries to a reader. The tests
 * take a seated table from TeenPattiTable, then script its random numbers or overwrite its fields
 * to reach each case directly. Player A has index 0 and acts first.
 */
#include "Classes/cards/TeenPattiGameState_generated.h"
#include "tests/rooms/TeenPattiTable.h"
#include "tests/rooms/WireTrip.h"

#include <gtest/gtest.h>

TEST(TeenPattiGameState, DealsFromTheDeckOfEachVariation) {
    struct {
        EGameVariation variation;
        std::vector<int32_t> draws;
        // Size of the deck before dealing: taking out five ranks of four suits leaves 52 - 20 = 32
        // cards, and ten jokers make it 52 + 10 = 62.
        size_t cards;
        int lowestRank;
    } const cases[] = {
        {EGameVariation::NONE, {3, 3, 9, 0, 1}, 44, 2},
        {EGameVariation::NONE, {2, 4, 6, 8, 5}, 32, 3},
        {EGameVariation::TPT_AK47, {2, 4, 6, 8, 5}, 32, 3},
        {EGameVariation::TPT_JOKER, {}, 62, 2},
        {EGameVariation::TPT_TJQKA, {}, 20, 10},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.variation));
        TeenPattiTable table({1000, 1000, 1000}, c.variation);
        const auto deck = table.state().getHandById(VADHandClass::deckId);
        // The shuffle uses 104 random numbers. The next ones, `draws`, select the ranks that are removed from the deck.
        table.rig.random.script.assign(104, 0);
        table.rig.random.script.insert(table.rig.random.script.end(), c.draws.begin(), c.draws.end());
        // Uses up the scripted numbers, so the script has to be complete before this call.
        table.state().collectAllToDeckAndFlush();
        EXPECT_EQ(deck->cardSets[0].size(), c.cards);
        // Jokers have ids above 52 and are left out of the search for the lowest rank.
        int lowest = 14;
        for (const auto& card : deck->cardSets[0])
            lowest = card->id > 52 ? lowest : std::min(lowest, VadCardClass::getRankFromId(card->id));
        EXPECT_EQ(lowest, c.lowestRank);

        table.state().distribute3Each();
        for (size_t player = 0; player < 3; ++player) {
            const auto& cards = table.hand(player).cardSets[0];
            ASSERT_EQ(cards.size(), 3u);
            // Only the joker variation deals a joker as the third card, a different one to each
            // player: 7000 to the first, 7002 to the third. Otherwise both sides are -1.
            EXPECT_EQ(cards[2]->id > 52 ? cards[2]->id : -1,
                      c.variation == EGameVariation::TPT_JOKER ? 7000 + static_cast<int>(player) : -1);
            EXPECT_TRUE(
                std::ranges::none_of(cards, [](const auto& card) { return card->faceUpOwner || card->faceUpPublic; }));
        }
        EXPECT_EQ(deck->cardSets[0].size(), c.cards - 9);
    }
}

// At a stake of 200, doubling takes 400 chips blind, 800 with seen cards and 1600 with seen cards
// in TPT_4xBLIND. The doubled stake may reach the limit but not pass it: 6400 becomes 12800, while
// 6401 would become 12802.
TEST(TeenPattiGameState, ChipsAndSeenCardsDecideTheAllowedActions) {
    struct {
        bool seen;
        bool previousSeen;
        int64_t balance;
        int64_t stake;
        EGameVariation variation;
        // What the player may do: d for doubling, ? for asking for a side show, s for a show.
        const char* expected;
    } const cases[] = {
        {false, true, 400, 200, EGameVariation::NONE, "d-s"},
        {false, true, 399, 200, EGameVariation::NONE, "---"},
        {true, true, 800, 200, EGameVariation::NONE, "d?s"},
        {true, false, 800, 200, EGameVariation::NONE, "d-s"},
        {true, true, 799, 200, EGameVariation::NONE, "-?s"},
        // The limit of the stake is 12800.
        {true, true, 100'000, 6'400, EGameVariation::NONE, "d?s"},
        {true, true, 100'000, 6'401, EGameVariation::NONE, "-?s"},
        {false, true, 100'000, 6'401, EGameVariation::NONE, "--s"},
        {true, true, 1'600, 200, EGameVariation::TPT_4xBLIND, "d?s"},
        {true, true, 1'599, 200, EGameVariation::TPT_4xBLIND, "-?s"},
    };
    for (const auto& c : cases) {
        TeenPattiTable table({1000, 1000}, c.variation);
        table.deal("");
        // Replaces what dealing left behind. With two players, B is also the one before A, so B's
        // cardsSeen decides whether A may ask for a side show.
        table.hand(0).cardsSeen = c.seen;
        table.hand(0).balance = c.balance;
        table.hand(1).cardsSeen = c.previousSeen;
        table.state().currentBet = c.stake;
        const int64_t id = table.players[0]->sid;
        std::string allowed;
        allowed += table.state().canHandDouble(id) ? 'd' : '-';
        allowed += table.state().canCallSideShow(id) ? '?' : '-';
        allowed += table.state().canCallShow(id) ? 's' : '-';
        EXPECT_EQ(allowed, c.expected) << c.balance << " at " << c.stake;
    }
}

// A player can bet blind four times at most.
TEST(TeenPattiGameState, ShowsPlayersTheirCardsAfterFourBlindBets) {
    TeenPattiTable table({100'000, 100'000});
    table.deal("");
    ASSERT_TRUE(table.play("blind blind blind blind blind blind blind"));
    EXPECT_FALSE(table.hand(1).cardsSeen);
    // After this eighth bet both players have bet blind four times, but only A's cards open,
    // because the turn is back at A.
    ASSERT_TRUE(table.play("blind"));
    EXPECT_TRUE(table.hand(0).cardsSeen);
    EXPECT_TRUE(table.hand(0).cardSets[0][0]->faceUpOwner);
    EXPECT_FALSE(table.hand(0).cardSets[0][0]->faceUpPublic);
    EXPECT_FALSE(table.hand(1).cardsSeen);
}

TEST(TeenPattiGameState, IsUnchangedAfterSendingAndReading) {
    TeenPattiTable table({10'000, 20'000, 30'000, 40'000, 50'000}, EGameVariation::TPT_JOKER);
    table.rig.runTo(*table.room, TeenPattiPhase::betting);
    ASSERT_TRUE(table.play("see chaal see sideshow"));
    // Starts from zeros, so the values checked below have to come from the message.
    TeenPattiGameState read(0, 0, 0, 0, 0, 0, 0, 0);
    sendAndRead<FBSTeenPattiGameState>(table.state(), read);
    EXPECT_EQ(read.sideShowHandId, table.players[0]->sid);
    const auto deck = read.getHandById(VADHandClass::deckId)->getCardList(0);
    ASSERT_EQ(deck.size(), 62u - 15u);
    EXPECT_EQ(deck.back()->id, 7009);
    EXPECT_FALSE(read.getHandHavingCard(7004)->id == VADHandClass::deckId);

    // A message without any fields.
    flatbuffers::FlatBufferBuilder empty;
    // This goes into the state that still holds the table from above, so reading must reset old
    // values and empty the lists, although FlatBuffers returns null for a vector that was never
    // written.
    empty.Finish(CreateFBSTeenPattiGameState(empty));
    EXPECT_TRUE(read.deserializeFromFlatBuffer(&readBody<FBSTeenPattiGameState>(finishedBody(empty).data())));
    EXPECT_EQ(read.betTimeout, 9000);
    EXPECT_EQ(read.sideShowHandId, -1);
    EXPECT_TRUE(read.hands.empty() && read.jokerCardIds.empty());
}

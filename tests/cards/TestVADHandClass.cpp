/*
 * Exercises a hand that holds several sets of cards, with bet states, bet amounts and scores in
 * parallel lists. No test shares a hand with another, but the steps inside a test build on each
 * other, so their order matters. Cards are compared by id, from the bottom of a set to its top.
 */
#include "Classes/cards/Cards_generated.h"
#include "Classes/cards/VADHandClass.h"
#include "tests/cards/CardLists.h"

#include <gtest/gtest.h>

using ActionType = VadBetActionClass::ActionType;

TEST(VADHandClass, CardsKeepTheirOrder) {
    VADHandClass hand;
    hand.addCard(5, 0);
    hand.addCard(9, 0);
    // The top of a set is the end of its list: 13 goes before 5 and 9, and removeTopCard takes the
    // 9.
    hand.addCardAtBottom(13, 0);
    EXPECT_EQ(idsOf(hand.getCardList(0)), (std::vector{13, 5, 9}));
    EXPECT_EQ(hand.removeTopCard(0)->id, 9);
    EXPECT_EQ(hand.getIndexOfCard(5), 1);

    // Only the first of two equal cards is removed.
    hand.removeAllCardsInSet(0);
    for (const int id : {7, 20, 7})
        hand.addCard(id, 0);
    hand.removeCard(7, 0);
    // A card that isn't in the set is no error and changes nothing, unlike a wrong set index,
    // which throws.
    hand.removeCard(33, 0);
    EXPECT_EQ(idsOf(hand.getCardList(0)), (std::vector{20, 7}));
    EXPECT_EQ(hand.getSetIndexOfCard(33), -1);
}

TEST(VADHandClass, SplitCreatesASecondSetWithTheSameBet) {
    VADHandClass hand;
    hand.addCard(8, 0);
    hand.addCard(21, 0);
    hand.betStates[0] = ActionType::DEAL;
    hand.betAmounts[0] = 200;
    hand.scores[0] = 850;

    // Returns the second bet as a negative number. The new set gets the same amount, but its bet
    // state starts as NONE and its score as 0.
    EXPECT_EQ(hand.split(0), -200);
    EXPECT_EQ(idsOf(hand.getCardList(0)), std::vector{8});
    EXPECT_EQ(idsOf(hand.getCardList(1)), std::vector{21});
    EXPECT_EQ(hand.betAmounts, (std::vector<int64_t>{200, 200}));
    EXPECT_EQ(hand.betStates, (std::vector{ActionType::DEAL, ActionType::NONE}));
    EXPECT_EQ(hand.scores, (std::vector<int64_t>{850, 0}));

    // Keeps one empty set with a reset bet, and leaves the score of 850 alone.
    hand.clearAll();
    EXPECT_EQ(hand.getNumCards(0), 0);
    EXPECT_EQ(hand.cardSets.size(), 1u);
    EXPECT_EQ(hand.getBetState(0), ActionType::NONE);
    EXPECT_EQ(hand.getBetAmount(0), 0);
    EXPECT_EQ(hand.getScore(0), 850);
    EXPECT_EQ(hand.getScore(5), 0);
    EXPECT_FALSE(hand.hasFolded());

    // The set is still there but has no bet state, so both calls throw. Without sets, hasFolded
    // returns false.
    hand.clearAllBets();
    EXPECT_THROW(hand.getBetState(0), std::out_of_range);
    EXPECT_THROW(hand.hasFolded(), std::out_of_range);
    hand.removeAllSets();
    EXPECT_FALSE(hand.hasFolded());
}

TEST(VADHandClass, InvalidIndexesChangeNothing) {
    VADHandClass hand;
    hand.addCard(8, 0);
    // Set 1 exists but is empty, so removeTopCard(1) and split(1) throw for lack of cards, while
    // -1 and 2 lie just outside the hand.
    hand.setNumberOfCardSets(2);
    const std::function<void()> calls[] = {
        [&] { hand.addCard(1, 2); },    [&] { hand.addCardAtBottom(1, -1); },
        [&] { hand.removeCard(8, 2); }, [&] { hand.removeTopCard(-1); },
        [&] { hand.removeTopCard(1); }, [&] { hand.removeAllCardsInSet(2); },
        [&] { hand.getNumCards(-1); },  [&] { hand.getSumA1(2); },
        [&] { hand.split(1); },         [&] { hand.split(2); },
        [&] { hand.split(-1); },        [&] { hand.initializeHandWithFullDeck(true, 2); },
    };
    for (const auto& call : calls) {
        EXPECT_THROW(call(), std::out_of_range);
        EXPECT_EQ(idsOf(hand.getCardList(0)), std::vector{8});
        EXPECT_EQ(hand.cardSets.size(), 2u);
        EXPECT_EQ(hand.betAmounts.size(), 2u);
    }
    EXPECT_TRUE(hand.getCardList(-1).empty());
    EXPECT_EQ(hand.getBetAmount(-1), 0);
}

TEST(VADHandClass, CopiesHaveTheirOwnCards) {
    VADHandClass hand(12, true);
    hand.addCard(23, 0);
    VADHandClass copy(hand);
    VADHandClass assigned;
    assigned = hand;
    // The sets hold pointers to cards. If only the pointers were copied, these two changes would
    // show up in the original hand.
    copy.cardSets[0][0]->faceUpPublic = true;
    assigned.cardSets[0][0]->id = 5;
    EXPECT_FALSE(hand.cardSets[0][0]->faceUpPublic);
    EXPECT_EQ(idsOf(hand.getCardList(0)), std::vector{23});
    EXPECT_EQ(copy.id, 12);

    hand.getCardList(0)[0]->faceUpPublic = true;
    EXPECT_TRUE(hand.cardSets[0][0]->faceUpPublic) << "a card list must contain the hand's cards, not copies";
}

TEST(VADHandClass, AddsUpCardsForBlackjack) {
    struct {
        const char* cards;
        int aceLow;
        // Counts each ace as 11, even above 21: Ac Ad 9c gives 11 + 11 + 9 = 31, against 1 + 1 + 9
        // = 11 with low aces.
        int aceHigh;
    } const cases[] = {{"", 0, 0}, {"Ac Kc", 11, 21}, {"Ac Ad 9c", 11, 31}, {"Tc Jd Qh 2s", 32, 32}};
    for (const auto& c : cases) {
        VADHandClass hand;
        hand.cardSets[0] = cardsFromText(c.cards);
        EXPECT_EQ(hand.getSumA1(0), c.aceLow) << c.cards;
        EXPECT_EQ(hand.getSumA11(0), c.aceHigh) << c.cards;
    }
}

TEST(VADHandClass, ConvertsStatusNames) {
    using StatusText = VADHandClass::StatusText;
    EXPECT_EQ(VADHandClass::statusTextIdToString(StatusText::TPT_TheeOfAKind), "TPT_TheeOfAKind");
    EXPECT_EQ(VADHandClass::statusTextIdToString(StatusText::POKER_REMAINING), "POKER_REMAINING");
    EXPECT_EQ(VADHandClass::statusTextIdToString(StatusText::CHAADAR_Color), "");
    EXPECT_EQ(VADHandClass::statusTextIdToString(StatusText{200}), "");
    EXPECT_EQ(VADHandClass::StringToStatusTextId("fourOfAKind"), StatusText::fourOfAKind);
    EXPECT_EQ(VADHandClass::StringToStatusTextId("TPT_Pair"), StatusText::NONE);
    EXPECT_EQ(VADHandClass::StringToStatusTextId("pair"), StatusText::NONE);
}

TEST(VADHandClass, FullDeckIsSortedOrShuffled) {
    const auto range = [](int first, int last) {
        std::vector<int> ids(static_cast<size_t>(last - first + 1));
        std::iota(ids.begin(), ids.end(), first);
        return ids;
    };
    const auto join = [](std::initializer_list<std::vector<int>> parts) {
        std::vector<int> all;
        for (const auto& part : parts)
            all.insert(all.end(), part.begin(), part.end());
        return all;
    };
    VADHandClass deck;
    deck.addCard(7000, 0);
    deck.initializeHandWithFullDeck(false, 0);
    EXPECT_EQ(idsOf(deck.getCardList(0)), range(1, 52));
    EXPECT_FALSE(deck.cardSets[0][0]->faceUpPublic);
    EXPECT_TRUE(deck.cardSets[0][0]->faceUpOwner);

    {
        // The expected lists depend on how the shuffle turns random numbers into positions.
        // Another method could need new lists, even if it shuffles just as well.
        const ConstantRandom lowest(0);
        deck.initializeHandWithFullDeck(true, 0);
        EXPECT_EQ(idsOf(deck.getCardList(0)), join({{52}, range(1, 51)}));
    }
    {
        const ConstantRandom highest(2147483647);
        deck.initializeHandWithFullDeck(true, 0);
        EXPECT_EQ(idsOf(deck.getCardList(0)), join({range(28, 51), {24}, range(1, 22), {52, 23, 25, 26, 27}}));
    }

    // Here the order can't be predicted. Sorting the ids afterwards shows that no card was lost or
    // doubled.
    deck.initializeHandWithFullDeck(true, 0);
    auto ids = idsOf(deck.getCardList(0));
    EXPECT_NE(ids, range(1, 52));
    std::ranges::sort(ids);
    EXPECT_EQ(ids, range(1, 52));

    // There is no card to draw here, and the test only needs the call to return.
    std::deque<std::shared_ptr<VadCardClass>> none;
    deck.shuffleCards(none);
}

/*
 * Checks the rules of the Chaadar board game: how a placed card scores, how state and moves
 * survive the trip through a message, how well the bot chooses, and whether the two ways to count
 * points agree. Scoring and bot tests build a small fixed position with `makeTable`, so their
 * expected points can be worked out by hand. The round trip of the state and the comparison of the
 * calculations use a `ChaadarTable` instead and play real turns, running the room on to the next
 * turn phase before another card is played.
 */
#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/ChaadarScoreCalculator.h"
#include "tests/rooms/ChaadarTable.h"
#include "tests/rooms/WireTrip.h"

#include <gtest/gtest.h>

namespace {

using State = std::shared_ptr<ChaadarGameState>;

// Creates a board with these cards on these cells. Player 5 holds the cards in `held`.
State makeTable(const std::vector<std::pair<const char*, int8_t>>& placed, const std::string& held) {
    auto state = std::make_shared<ChaadarGameState>(4, 10, 1'000, 1'000, 15'000);
    const auto board = std::static_pointer_cast<ChaadarHand>(state->addHand(VADHandClass::boardId, false));
    for (const auto& [card, position] : placed)
        board->addCardAtPosition(cardsFromText(card)[0]->id, 0, position);
    const auto hand = std::static_pointer_cast<ChaadarHand>(state->addHand(5, false));
    int8_t place = 0;
    // Cards get places in the order of the text, counted from 0. For "9c 4h", 4h is on place 1,
    // and the tests name that place in `fromPositions`.
    for (const auto& card : cardsFromText(held))
        hand->addCardAtPosition(card->id, 0, place++);
    // The deck is created empty. A test that expects a card to be drawn must fill it first.
    state->addHand(VADHandClass::deckId, false);
    return state;
}

// Cells are numbered row by row, with eight to a row. So 4c and 4d are neighbours in the second
// row, and 6h and 7h lie side by side in the row below, one column further left.
const std::vector<std::pair<const char*, int8_t>> opening{{"4c", 10}, {"4d", 11}, {"6h", 18}, {"7h", 19}};

} // namespace

TEST(ChaadarGameState, LinesScoreForThePlayerWhoCompletesThem) {
    // 4h on cell 12 always completes 4c 4d 4h, worth 100. With 5h on 26, the diagonal 12, 19, 26
    // holds three hearts for 20 more. With 3h on 4 and 5d on 20, the column makes 3-4-5 for 40.
    // Two lines double the sum to 240, three lines quadruple it to 640, and in both cases
    // `scoreHands` has one entry more than there are lines. Cell 39 is a corner far from all
    // cards, so it scores nothing.
    struct {
        std::vector<std::pair<const char*, int8_t>> more;
        int8_t position;
        size_t scoreHands;
        int64_t total;
    } const cases[] = {
        {{}, 39, 0, 0},
        {{}, 12, 1, 100},
        {{{"5h", 26}}, 12, 3, 2 * (100 + 20)},
        {{{"5h", 26}, {"3h", 4}, {"5d", 20}}, 12, 4, 4 * (100 + 20 + 40)},
    };
    for (const auto& c : cases) {
        auto placed = opening;
        placed.insert(placed.end(), c.more.begin(), c.more.end());
        const State state = makeTable(placed, "9c 4h");
        // Cards are drawn from the end of the set, so Kd must come into the hand and 2c stays in
        // the deck.
        state->getHandById(VADHandClass::deckId)->cardSets[0] = cardsFromText("2c Kd");
        const int16_t card = cardsFromText("4h")[0]->id;
        state->processCardMoveAction(ChaadarCardMoveAction({}, {card}, {}, 5, VADHandClass::boardId, {1}, {c.position}),
                                     true);
        ASSERT_EQ(state->scoreHands.size(), c.scoreHands);
        for (const auto& line : state->scoreHands)
            EXPECT_EQ(line->id, 5);
        state->addPreviousScoreToPlayerHand();
        const auto hand = std::static_pointer_cast<ChaadarHand>(state->getHandById(5));
        EXPECT_EQ(hand->scores[0], c.total);
        // The new card takes the place of the played one.
        EXPECT_EQ(hand->getCardAtPosition(1)->id, cardsFromText("Kd")[0]->id);
        EXPECT_EQ(hand->getNumCards(0), 2);
    }
}

TEST(ChaadarGameState, IsReadAsItWasSentDuringAGame) {
    ChaadarTable table(4);
    // Eight turns are run to their end and a ninth card is played without running on, so the state
    // is sent in the middle of a turn. Four cards at the start and nine played ones make 13 on the
    // board. The four hands are full again with 16 cards, which leaves 23 in the deck.
    for (int i = 0; i < 8; ++i) {
        table.play();
        table.rig.runTo(*table.room, ChaadarPhase::turn);
    }
    table.play();
    ChaadarGameState read(0, 0, 0, 0, 0);
    sendAndRead<FBSChaadarGameState>(*table.state(), read);
    EXPECT_EQ(read.boardRows, 5);
    EXPECT_EQ(read.boardColumns, 8);
    const auto board = std::static_pointer_cast<ChaadarHand>(read.getHandById(VADHandClass::boardId));
    EXPECT_EQ(board->positions, table.board().positions);
    EXPECT_EQ(board->positions.size(), 13u);
    EXPECT_EQ(read.getHandById(VADHandClass::deckId)->getNumCards(0), 52 - 13 - 16);

    // A message without any fields must overwrite the 5 and 8 that were read before with the
    // defaults, 8 rows and 5 columns. These are not the sizes that the room plays with.
    flatbuffers::FlatBufferBuilder empty;
    empty.Finish(CreateFBSChaadarGameState(empty));
    read.deserializeFromFlatBuffer(&readBody<FBSChaadarGameState>(finishedBody(empty).data()));
    EXPECT_EQ(read.boardRows, 8);
    EXPECT_EQ(read.boardColumns, 5);
}

TEST(ChaadarCardMoveAction, ChecksItsFieldsAndIsReadAsItWasSent) {
    constexpr int64_t board = VADHandClass::boardId;
    // A valid move needs a cell to go to, a real player and a known target hand, but
    // `fromPositions` may be empty. The invalid moves are sent as well, because writing and
    // reading must not depend on `isValid`.
    struct {
        ChaadarCardMoveAction move;
        bool isValid;
    } const cases[] = {
        {{{}, {4}, {}, 5, board, {}, {12}}, true},
        {{{}, {4}, {}, 5, board, {}, {}}, false},
        {{{}, {4}, {}, 5, -1, {}, {12}}, false},
        {{{}, {4}, {}, 0, board, {}, {12}}, false},
        {{{}, {4, 5}, {7}, 5, board, {1, 2}, {12, 13}}, true},
        {{}, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.move.isValid(), c.isValid);
        flatbuffers::FlatBufferBuilder builder;
        c.move.serializeToFlatBuffer(builder);
        ASSERT_TRUE(isValidBody<FBSChaadarCardMoveAction>(finishedBody(builder)));
        ChaadarCardMoveAction read;
        read.deserializeFromFlatBuffer(&readBody<FBSChaadarCardMoveAction>(finishedBody(builder).data()));
        EXPECT_EQ(read.cards, c.move.cards);
        EXPECT_EQ(read.targets, c.move.targets);
        EXPECT_EQ(read.fromHandId, c.move.fromHandId);
        EXPECT_EQ(read.toHandId, c.move.toHandId);
        EXPECT_EQ(read.fromPositions, c.move.fromPositions);
        EXPECT_EQ(read.toPositions, c.move.toPositions);
    }
}

TEST(ChaadarBot, MoveQualityDependsOnItsLevel) {
    RoomRig rig("chaadar");
    const State state = makeTable(opening, "9s 4h Qc 8h");
    // Touching includes diagonals: the empty cells around the two by two block are the twelve in
    // rows 0 to 3 and columns 1 to 4.
    EXPECT_EQ(ChaadarBot::getAllCardTouchingPositions(state, 5),
              (std::vector<int8_t>{1, 2, 3, 4, 9, 12, 17, 20, 25, 26, 27, 28}));

    // The bot must expect the points that the move really earns.
    const auto [best, points] = ChaadarBot::getBestMove(state, 5, 91);
    // The target cell isn't checked, since 4h completes the three fours on cell 9 as well as on
    // cell 12.
    EXPECT_EQ(best.cards, std::vector<int16_t>{cardsFromText("4h")[0]->id});
    EXPECT_EQ(best.fromPositions, std::vector<int8_t>{1});
    EXPECT_EQ(points, 100);
    EXPECT_EQ(ChaadarBot::getBestMove(state, 5, 20).second, 0);
    // The four best moves are 4h on 9 or 12 for 100, and 8h on 17 or 20 for 60. A hundred tries
    // make it very unlikely that one of the two values never turns up.
    std::set<int64_t> seen;
    for (int i = 0; i < 100; ++i)
        seen.insert(ChaadarBot::getBestMove(state, 5, 50).second);
    EXPECT_EQ(seen, (std::set<int64_t>{60, 100})) << "at level 50, the bot must choose among the four best moves";

    EXPECT_TRUE(ChaadarBot::getBestMove(makeTable(opening, ""), 5, 91).first.cards.empty());
    EXPECT_TRUE(ChaadarBot::getBestMove(state, 6, 91).first.cards.empty());
}

// The quick calculation must return the same points as the one that also finds the lines to show.
TEST(ChaadarScoreCalculator, QuickPointsEqualTheFullCalculation) {
    ChaadarTable table(4);
    // Each move takes a card from the 32 that are left in the deck at the start, so 30 moves don't
    // exhaust it.
    for (int move = 0; move < 30; ++move) {
        const auto board = std::static_pointer_cast<ChaadarHand>(table.state()->getHandById(VADHandClass::boardId));
        const ChaadarBoard cells(*board, 5, 8);
        for (const auto& card : table.hand(0).cardSets[0]) {
            // Occupied cells are included, so both calculations must agree there too.
            for (int8_t position = 0; position < 40; ++position) {
                int64_t sum = 0;
                for (const auto& line : ChaadarScoreCalculator::getScoreForPosition(board, 5, 8, position, card))
                    sum += line->getScore(0);
                ASSERT_EQ(ChaadarScoreCalculator::getPointsForPosition(cells, position, card->id), sum);
            }
        }
        table.play();
        table.rig.runTo(*table.room, ChaadarPhase::turn);
    }
}

/*
 * Holds the rules of the table: dealing, placing cards, adding points and computing the prize,
 * plus the conversion to and from messages. A move leaves its lines in scoreHands, and
 * addPreviousScoreToPlayerHand later adds them to the totals, so the two must alternate. The room
 * checks moves and phases before it calls these methods.
 */
#include "Classes/rooms/ChaadarGameState.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/ChaadarScoreCalculator.h"
#include "Classes/cards/TableMessage.h"
#include "Classes/cards/TableTime.h"
#include "Classes/rooms/CardMoveAction.h"
#include "engine/core/Core.h"

namespace {

using HandPtr = std::shared_ptr<VADHandClass>;

// The positions of the opening cards.
constexpr int8_t openingPositions[] = {10, 11, 18, 19};

// The cast isn't checked at run time. It relies on addHand and addScoreHand making only
// ChaadarHands.
std::shared_ptr<ChaadarHand> asChaadar(const HandPtr& hand) {
    return std::static_pointer_cast<ChaadarHand>(hand);
}

} // namespace

ChaadarGameState::ChaadarGameState(int seats, int64_t blind, int64_t minimumBuyIn, int64_t maximumBuyIn,
                                   int64_t turnTimeout)
    : VADGameStateClass(seats, blind, minimumBuyIn, maximumBuyIn, turnTimeout) {
    gameId = EGameId::CHAADAR;
}

bool ChaadarGameState::shouldHeighlightTurn() const {
    return phase == ChaadarPhase::turn;
}

HandPtr ChaadarGameState::addHand(int64_t id, bool isBot) {
    return hands.emplace_back(std::make_shared<ChaadarHand>(id, isBot));
}

HandPtr ChaadarGameState::addScoreHand(int64_t id) {
    return scoreHands.emplace_back(std::make_shared<ChaadarHand>(id, false));
}

// Ids below 1 aren't players, so of those hands only the board gets cards. openingPositions has
// four entries, so cardsPerHand must not exceed 4. The deck must hold enough cards, since the
// result of removeTopCard is used without a check.
void ChaadarGameState::distribute4Each() {
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (const HandPtr& hand : hands) {
        const bool isBoard = hand->id == VADHandClass::boardId;
        if (!isBoard && hand->id < 1)
            continue;
        for (int8_t i = 0; i < cardsPerHand; ++i) {
            const int8_t position = isBoard ? openingPositions[i] : i;
            asChaadar(hand)->addCardAtPosition(deck->removeTopCard(0)->id, 0, position)->setFaceUpPublic(isBoard);
        }
    }
}

void ChaadarGameState::placeInitialBetsAndSetTurn() {
    getHandById(VADHandClass::potId)->balance = 0;
    currentBet = 0;
    const HandList players = getPlayerHandList();
    for (const HandPtr& hand : players)
        hand->turnStartTime = tableMillis();
    // The remainder picks the player: a random 7 among three players gives index 1. Without
    // players the turn stays as it was.
    if (!players.empty())
        turnHandId = players[static_cast<size_t>(engine::random31()) % players.size()]->id;
}

void ChaadarGameState::processCardMoveAction(const CardMoveAction& move, bool score) {
    const auto mover = asChaadar(getHandById(move.fromHandId));
    const auto board = asChaadar(getHandById(move.toHandId));
    if (!mover || !board)
        return;
    const HandPtr deck = getHandById(VADHandClass::deckId);
    for (size_t i = 0; i < std::min(move.cards.size(), move.toPositions.size()); ++i) {
        const int16_t cardId = move.cards[i];
        // The place must be read before the card is removed, so that the new card can fill the
        // same gap.
        const int8_t place = mover->getPositionForCard(cardId);
        mover->removeCard(cardId, 0);
        const auto card = board->addCardAtPosition(cardId, 0, move.toPositions[i]);
        card->setFaceUpPublic(true);

        // Clears the lines of the previous move even if `score` is false, so they can't be counted
        // twice.
        scoreHands.clear();
        if (score) {
            for (auto& line : ChaadarScoreCalculator::getScoreForPosition(board, boardRows, boardColumns,
                                                                          move.toPositions[i], card)) {
                // The id tells addPreviousScoreToPlayerHand whose total gets the points.
                line->id = mover->id;
                scoreHands.push_back(std::move(line));
            }
        }
        // Once the deck is empty the hand shrinks, which in the end lets canDeclareGameOver see
        // that the cards are out.
        if (deck && deck->getNumCards(0) > 0)
            mover->addCardAtPosition(deck->removeTopCard(0)->id, 0, place);
    }
}

// Lines of 10 and 15 points add 25 to the total. The lines stay in scoreHands, so a second call
// for the same move would add them again. If the player has left, the points lapse.
void ChaadarGameState::addPreviousScoreToPlayerHand() {
    for (const HandPtr& line : scoreHands) {
        if (const HandPtr hand = getHandById(line->id))
            hand->scores[0] += line->scores[0];
    }
}

bool ChaadarGameState::isTableFull() const {
    const HandPtr board = getHandById(VADHandClass::boardId);
    return board && board->getNumCards(0) == boardRows * boardColumns;
}

int64_t ChaadarGameState::getPrizeAmountForRank(int32_t rank) const {
    // With two players, the winner also gets their own stake back.
    const int32_t stakes = numberOfSeats - 1 < 2 ? numberOfSeats : numberOfSeats - 1;
    // With four seats and a buy-in of 1000, the winner gets 3000; with two seats, 2000. The buy-in
    // is capped before the multiplication so that the product can't overflow.
    return rank == 1 ? std::min(minBuyIn, std::numeric_limits<int64_t>::max() / stakes) * stakes : 0;
}

flatbuffers::Offset<FBSChaadarGameState>
ChaadarGameState::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // FlatBuffers doesn't allow nested tables to be built at the same time, so the hands must be
    // written before the table that refers to them.
    const auto handTables = serializeHands<ChaadarHand>(builder, hands);
    const auto scoreHandTables = serializeHands<ChaadarHand>(builder, scoreHands);
    return CreateFBSChaadarGameState(builder, static_cast<int32_t>(gameId), phase,
                                     static_cast<int32_t>(dealerTableIndex), turnHandId, turnSetIndex, numberOfSeats,
                                     currentBet, smallBlindOrBoot, handTables, scoreHandTables, betTimeout, minBuyIn,
                                     maxBuyIn, boardRows, boardColumns, cardsPerHand);
}

void ChaadarGameState::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) {
    builder.Finish(serializeToFlatBuffer(builder));
}

void ChaadarGameState::deserializeFromFlatBuffer(const FBSChaadarGameState* table) {
    readCommonFields<ChaadarHand>(*this, *table);
    // Must follow readCommonFields, because the remaining cards are known only after the hands
    // have been read.
    addRemainingCardsToDeck();
    currentBet = table->currentBet();
    boardRows = table->boardRows();
    boardColumns = table->boardColumns();
    cardsPerHand = table->cardsPerHand();
}

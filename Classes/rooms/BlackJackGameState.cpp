/*
 * Holds the blackjack rules that can be read from the state, and converts the state to and from
 * FlatBuffers. The turn is given by a hand and a set index, and the checks for doubling and
 * blackjack look at that position. Hands are created here as BlackJackHand, which the casts and
 * the serialization depend on.
 */
#include "Classes/rooms/BlackJackGameState.h"

#include "Classes/cards/TableMessage.h"
#include "Classes/rooms/BlackJackHand.h"
#include "Classes/server/schemas/BlackJackGameState_generated.h"

using HandPtr = std::shared_ptr<VADHandClass>;

BlackJackGameState::BlackJackGameState(int seats, int64_t minimumBet, int64_t minimumBuyIn, int64_t maximumBuyIn,
                                       int64_t turnTimeout)
    : VADGameStateClass(seats, minimumBet, minimumBuyIn, maximumBuyIn, turnTimeout) {
    gameId = EGameId::BLACKJACK;
}

bool BlackJackGameState::shouldHeighlightTurn() const {
    return phase == BlackJackPhase::betting || phase == BlackJackPhase::turn;
}

HandPtr BlackJackGameState::addHand(int64_t id, bool isBot) {
    return hands.emplace_back(std::make_shared<BlackJackHand>(id, isBot));
}

HandPtr BlackJackGameState::addScoreHand(int64_t id) {
    return scoreHands.emplace_back(std::make_shared<BlackJackHand>(id, false));
}

void BlackJackGameState::collectAllToDeckAndFlush() {
    takeCardsBackAndShuffle();
}

// Allows doubling only for a hand with a single set of two cards, so not after a split or a third
// card. The balance must cover the bet once more: with a bet of 200, a balance of 200 is enough
// and 199 isn't.
bool BlackJackGameState::isDoubleDownEnabledforCurrentHand() const {
    const HandPtr hand = phase == BlackJackPhase::turn ? getHandById(turnHandId) : nullptr;
    return hand && hand->cardSets.size() == 1 && hand->cardSets[0].size() == 2 &&
           hand->balance >= hand->getBetAmount(turnSetIndex);
}

// Depends on the dealer's cards alone. Without a dealer the list is empty, and the size is checked
// before the first card is read.
bool BlackJackGameState::isInsuranceAvailableForCurrentHand() const {
    const HandPtr dealer = getHandById(VADHandClass::dealerId);
    const auto cards = dealer ? dealer->getCardList(0) : VADHandClass::CardSet();
    return cards.size() == 2 && VadCardClass::getRankFromId(cards[0]->id) == 14;
}

bool BlackJackGameState::hasBlackjackAtTurn() const {
    const HandPtr hand = getHandById(turnHandId);
    return hand && static_cast<const BlackJackHand&>(*hand).isBlackjackAtSetIndex(turnSetIndex);
}

// Moves the turn past hands with a blackjack. If the first two of three hands have one, the turn
// goes from the first to the third and the result is true. If the hand at turn has none, nothing
// changes and the result is false.
bool BlackJackGameState::rotateTurnIfCurrentPlayerHasBlackjack() {
    if (!hasBlackjackAtTurn())
        return false;
    const int64_t first = turnHandId;
    do {
        rotateTurn(false);
        // The turn has come back to the first hand, so all hands have a blackjack and nobody has to act.
        if (turnHandId == first) {
            phase = BlackJackPhase::dealerPlays;
            break;
        }
    } while (hasBlackjackAtTurn());
    return true;
}

flatbuffers::Offset<FBSBlackJackGameState>
BlackJackGameState::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // Both lists must be written before the state's own table is started, since FlatBuffers
    // doesn't allow one table to be built inside another.
    const auto handTables = serializeHands<BlackJackHand>(builder, hands);
    const auto scoreHandTables = serializeHands<BlackJackHand>(builder, scoreHands);
    return CreateFBSBlackJackGameState(builder, static_cast<int32_t>(gameId), phase,
                                       static_cast<int32_t>(dealerTableIndex), turnHandId, turnSetIndex, numberOfSeats,
                                       smallBlindOrBoot, handTables, scoreHandTables, betTimeout, minBuyIn, maxBuyIn);
}

// Makes the state the root of the buffer. Nothing more can be added to the builder until it's
// cleared.
void BlackJackGameState::serializeToFlatBufferFinal(flatbuffers::FlatBufferBuilder& builder) {
    builder.Finish(serializeToFlatBuffer(builder));
}

void BlackJackGameState::deserializeFromFlatBuffer(const FBSBlackJackGameState* table) {
    readCommonFields<BlackJackHand>(*this, *table);
}

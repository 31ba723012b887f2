#include "Classes/server/StateForClient.h"

#include "Classes/cards/ChaadarHand.h"
#include "Classes/cards/VADGameStateClass.h"

namespace {

// The dealer sits behind the last player.
int seatOf(const VADGameStateClass& state, const VADHandClass& hand) {
    return hand.id == VADHandClass::dealerId ? state.numberOfSeats : static_cast<int>(hand.tableIndex);
}

void closeCards(const VADGameStateClass& state, VADHandClass& hand, int64_t sid) {
    auto* laidOut = dynamic_cast<ChaadarHand*>(&hand);
    for (const auto& set : hand.cardSets) {
        for (size_t i = 0; i < set.size(); ++i) {
            VadCardClass& card = *set[i];
            if (state.isCardOpenTo(sid, hand, card))
                continue;
            // A card that was drawn lies where the one before it lay, though it is the last of the list.
            const int8_t place = laidOut ? laidOut->getPositionForCard(card.id) : static_cast<int8_t>(i);
            const int standIn = VadCardClass::getStandIn(seatOf(state, hand), place);
            if (laidOut) {
                laidOut->positions.erase(card.id);
                laidOut->positions[standIn] = place;
            }
            card.id = static_cast<int16_t>(standIn);
        }
    }
}

bool hasClosedCards(const VADHandClass& hand) {
    return std::ranges::any_of(hand.cardSets, [](const auto& set) {
        return std::ranges::any_of(set, [](const auto& card) { return VadCardClass::isStandIn(card->id); });
    });
}

void fillDeck(VADGameStateClass& state) {
    const auto deck = state.getHandById(VADHandClass::deckId);
    if (!deck)
        return;
    deck->setNumberOfCardSets(1);
    deck->removeAllCardsInSet(0);
    state.addRemainingCardsToDeck();
    const int end = VadCardClass::getStandIn(state.numberOfSeats + 1, 0);
    for (int id = VadCardClass::firstStandIn; id < end; ++id) {
        if (!state.getHandHavingCard(id))
            deck->addCard(id, 0);
    }
}

// A score is as good as the cards. Nobody but the winner knows his when all others have folded, not even later.
void closeScores(VADGameStateClass& state, int64_t sid) {
    const bool isCalled = state.scoreHands.size() > 1;
    for (auto& result : state.scoreHands) {
        const auto hand = state.getHandById(result->id);
        if (result->id == sid || (hand ? !hasClosedCards(*hand) : isCalled))
            continue;
        result = result->clone();
        result->cardSets = hand ? hand->cardSets : VADHandClass::CardSets(1);
        // Above those who have none.
        std::ranges::fill(result->scores, 1);
    }
    for (const auto& hand : state.getPlayerHandList()) {
        if (hand->id == sid)
            continue;
        const auto result = state.getscoreHand(hand->id);
        std::ranges::fill(hand->scores, result ? result->getScore(0) : 0);
    }
}

} // namespace

std::shared_ptr<VADGameStateClass> getStateForClient(const VADGameStateClass& state, int64_t sid) {
    auto sent = state.clone();
    for (auto& hand : sent->hands) {
        hand = hand->clone();
        if (hand->id != VADHandClass::deckId)
            closeCards(state, *hand, sid);
    }
    fillDeck(*sent);
    // In Chaadar they are points, and the lines that brought them lie open on the board.
    if (state.gameId != EGameId::CHAADAR)
        closeScores(*sent, sid);
    return sent;
}

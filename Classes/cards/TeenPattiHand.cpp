/*
 * Keeps one player's fold, seen cards and blind bets, and converts them to and from a message. A
 * fold has no field of its own: it is read from the bet state of set 0, so overwriting that state
 * also ends the fold.
 */
#include "Classes/cards/TeenPattiHand.h"

#include "Classes/cards/TableMessage.h"
#include "Classes/cards/TeenPattiGameState_generated.h"

bool TeenPattiHand::hasFolded() const {
    const ActionType state = getBetState(0);
    return state == ActionType::PACK || state == ActionType::SIDESHOW_PACK;
}

void TeenPattiHand::markSeenAndFlipCards() {
    // Both flags must change together: this one decides what the player pays, the other what they
    // see.
    cardsSeen = true;
    for (const auto& card : cardSets.at(0))
        card->faceUpOwner = true;
}

flatbuffers::Offset<FBSTeenPattiHand>
TeenPattiHand::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // The deck's cards aren't sent, since players must not know their order.
    const auto sets = serializeCardSets(builder, id != deckId);
    const auto amounts = builder.CreateVector(betAmounts);
    const auto states = serializeBetStates(builder);
    const auto setScores = builder.CreateVector(scores);
    return CreateFBSTeenPattiHand(builder, id, tableIndex, balance, turnStartTime, timeoutCount, isBot, sets, amounts,
                                  states, setScores, static_cast<int32_t>(statusText), cardsSeen, blindCount);
}

void TeenPattiHand::deserializeFromFlatBuffer(const FBSTeenPattiHand* table) {
    // This must come first, because it clears the hand before filling it.
    readCommonFields(*this, *table);
    deserializeScores(table->scores());
    cardsSeen = table->cardsSeen();
    blindCount = table->blindCount();
}

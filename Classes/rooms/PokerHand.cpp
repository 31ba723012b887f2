/*
 * Writes a poker hand to a FlatBuffers table and reads it back. The reader takes the shared fields
 * through readCommonFields() and the poker fields itself, so the two methods must be changed
 * together.
 */
#include "Classes/rooms/PokerHand.h"

#include "Classes/cards/TableMessage.h"
#include "Classes/server/schemas/PokerGameState_generated.h"

flatbuffers::Offset<FBSPokerHand> PokerHand::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // The deck's cards aren't sent, since players must not know their order.
    const auto sets = serializeCardSets(builder, id != deckId);
    const auto amounts = builder.CreateVector(betAmounts);
    const auto states = serializeBetStates(builder);
    const auto setScores = builder.CreateVector(scores);
    return CreateFBSPokerHand(builder, id, tableIndex, balance, turnStartTime, timeoutCount, isBot, sets, amounts,
                              states, setScores, maxWinAmount, static_cast<int32_t>(statusText),
                              static_cast<int32_t>(forwardBetAction), totalBet);
}

// Scores are read last through their own helper, and `totalBet` is restored here because
// sharePot() needs it to award leftover chips.
void PokerHand::deserializeFromFlatBuffer(const FBSPokerHand* table) {
    readCommonFields(*this, *table);
    maxWinAmount = table->maxWinAmount();
    forwardBetAction = static_cast<ActionType>(table->forwardBet());
    totalBet = table->totalBet();
    deserializeScores(table->scores());
}

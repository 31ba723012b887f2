/*
 * Checks the form of a Chaadar move and converts it to and from its FlatBuffers message. Both
 * directions carry the same fields, including the newest turn that the player had seen.
 */
#include "Classes/rooms/ChaadarCardMoveAction.h"

#include "Classes/cards/ChaadarGameState_generated.h"
#include "Classes/cards/VADHandClass.h"

namespace {

template <typename Value>
void append(const flatbuffers::Vector<Value>* sent, std::vector<Value>& values) {
    // An absent vector reads as null and adds nothing.
    if (sent)
        values.insert(values.end(), sent->begin(), sent->end());
}

} // namespace

bool ChaadarCardMoveAction::isValid() const {
    // The old positions and the targets aren't checked. A move without cards passes if its hands
    // are right, since both sizes are 0.
    return toPositions.size() == cards.size() && fromHandId >= 1 && toHandId == VADHandClass::boardId;
}

void ChaadarCardMoveAction::serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const {
    // FlatBuffers can't nest objects under construction, so all vectors must be finished before
    // the table is started.
    const auto cardIds = builder.CreateVector(cards);
    const auto targetIds = builder.CreateVector(targets);
    const auto before = builder.CreateVector(fromPositions);
    const auto after = builder.CreateVector(toPositions);
    builder.Finish(CreateFBSChaadarCardMoveAction(builder, static_cast<int32_t>(moveType), cardIds, targetIds,
                                                  fromHandId, toHandId, before, after, newestTurn));
}

// Expects a new object: the lists are appended to, while the other fields are overwritten.
void ChaadarCardMoveAction::deserializeFromFlatBuffer(const FBSChaadarCardMoveAction* table) {
    moveType = static_cast<MoveType>(table->moveType());
    append(table->cards(), cards);
    append(table->targets(), targets);
    fromHandId = table->fromHandId();
    toHandId = table->toHandId();
    append(table->fromPositions(), fromPositions);
    append(table->toPositions(), toPositions);
    newestTurn = table->newestTurnMs();
}

#pragma once

#include "Classes/rooms/CardMoveAction.h"

// A player's card goes to the Chaadar board.
class ChaadarCardMoveAction : public CardMoveAction {
public:
    using CardMoveAction::CardMoveAction;

    // Whether it has the shape of a move. What the table allows is the room's business.
    bool isValid() const override;
    // Finishes the buffer with the move as its root.
    void serializeToFlatBuffer(flatbuffers::FlatBufferBuilder& builder) const override;
    void deserializeFromFlatBuffer(const FBSChaadarCardMoveAction* table) override;
};
